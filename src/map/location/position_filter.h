// Makes a calm walk of what receivers report. Positions wander by some metres even while a receiver stands still, and
// jump between high houses; the speed that it measures doesn't. Of several receivers, one is followed.
#pragma once

#include "map/location/location_service.h"

#include <cmath>

class PositionFilter
{
public:
    static constexpr double Patience = 10; // Seconds without a position after which a receiver is given up.

    struct Reading
    {
        std::string Receiver;
        LatLng Position;
        double Timestamp = 0;             // In seconds. Only differences count.
        double Speed = NAN, Course = NAN; // As measured, in m/s and in degrees from north; NaN if it isn't.
    };

    // The time is in seconds, on any clock.
    void Add(const Reading& reading, double now);

    const std::optional<LocationService::Fix>& Last() const { return m_Fix; }
    bool HasPosition(double now) const { return m_Fix && now < m_LastHeard + Patience; }

private:
    std::optional<LocationService::Fix> m_Fix;
    std::string m_Receiver;
    LatLng m_Reported;  // Unfiltered.
    double m_Speed = 0; // The last one that was measured, in m/s.
    double m_LastHeard = 0, m_SettledAt = 0;
};
