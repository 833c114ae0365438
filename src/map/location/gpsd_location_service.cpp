#include "map/location/location_service.h"

#include <gps.h>

#include <cmath>
#include <utility>

namespace {

class GpsdLocationService final : public LocationService
{
public:
    explicit GpsdLocationService(std::string port) : m_Port(std::move(port)) { Connect(); }
    ~GpsdLocationService() override { Disconnect(); }

    // The daemon lists its receivers right after a watch has begun.
    bool HasReceiver()
    {
        constexpr int TimeoutMicroseconds = 300'000;
        for (int messages = 0; messages < 3 && m_IsOpen && gps_waiting(&m_Data, TimeoutMicroseconds); ++messages) {
            Read();
            if (m_Data.set & DEVICELIST_SET)
                return m_Data.devices.ndevices > 0;
        }
        return false;
    }

    void Start(float, float updateDistance) override
    {
        m_UpdateDistance = updateDistance;
        if (!m_IsOpen)
            Connect();
    }

    Status Poll() override
    {
        while (m_IsOpen && gps_waiting(&m_Data, 0))
            Read();
        return !m_IsOpen ? Status::Failed : m_Fix ? Status::Running : Status::Initializing;
    }

    Fix LastFix() const override { return m_Fix.value_or(Fix{}); }

    // A plain receiver has no compass, but reports its course.
    std::optional<float> TrueHeading() const override
    {
        return m_Fix && std::isfinite(m_Data.fix.track) ? std::optional<float>(m_Data.fix.track) : std::nullopt;
    }

private:
    void Connect()
    {
        m_IsOpen = gps_open("localhost", m_Port.c_str(), &m_Data) == 0;
        if (m_IsOpen)
            gps_stream(&m_Data, WATCH_ENABLE | WATCH_JSON, nullptr);
    }

    void Disconnect()
    {
        if (std::exchange(m_IsOpen, false))
            gps_close(&m_Data);
    }

    void Read()
    {
        if (gps_read(&m_Data, nullptr, 0) < 0)
            return Disconnect();
        const gps_fix_t& fix = m_Data.fix;
        const LatLng position{fix.latitude, fix.longitude};
        if (fix.mode >= MODE_2D && position.IsValid() &&
            (!m_Fix || Geo::Distance(position, m_Fix->Position) >= m_UpdateDistance))
            m_Fix = Fix{position, static_cast<double>(fix.time.tv_sec) + static_cast<double>(fix.time.tv_nsec) / 1e9};
    }

    const std::string m_Port;
    gps_data_t m_Data{};
    bool m_IsOpen = false;
    float m_UpdateDistance = 0;
    std::optional<Fix> m_Fix;
};

} // namespace

std::unique_ptr<LocationService> OpenGpsd(const std::string& port)
{
    auto service = std::make_unique<GpsdLocationService>(port);
    return service->HasReceiver() ? std::move(service) : nullptr;
}
