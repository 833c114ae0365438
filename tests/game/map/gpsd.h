// A gpsd of the test's own, whose receiver is a pseudo-terminal that the test writes to.
#pragma once

#include "geo/lat_lng.h"
#include "tests/base/temporary_folder.h"

class Gpsd
{
public:
    Gpsd();
    ~Gpsd();

    Gpsd(const Gpsd&) = delete;
    Gpsd& operator=(const Gpsd&) = delete;

    const std::string& Port() const { return m_Port; }
    void Restart();

    // The time is in epoch seconds, the speed in m/s, the course in degrees from north. Without a date, neither of them
    // is reported.
    static constexpr double NoDate = 0;
    void Report(double time, LatLng position, double speed, double course);

private:
    void Start();
    void WaitUntilItListens() const;
    void Stop();

    TemporaryFolder m_Folder;
    int m_Terminal = -1, m_Device = -1;
    std::string m_DeviceName, m_Port;
    int m_Process = -1;
};
