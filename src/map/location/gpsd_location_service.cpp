#include "engine/core/clock.h"
#include "map/location/position_filter.h"

#include <gps.h>

#include <algorithm>
#include <limits>
#include <utility>

namespace {

class GpsdLocationService final : public LocationService
{
public:
    explicit GpsdLocationService(std::string port) : m_Port(std::move(port)) {}
    ~GpsdLocationService() override { Disconnect(); }

    void Start(float, float) override { m_StartedAt = m_NextConnect = Time::Real(); }

    void Stop() override // Without a client, the daemon switches its receivers off.
    {
        Disconnect();
        m_NextConnect = std::numeric_limits<double>::infinity();
    }

    Status Poll() override
    {
        const double now = Time::Real();
        if (!m_IsOpen && now >= m_NextConnect)
            Connect();
        while (m_IsOpen && gps_waiting(&m_Data, 0))
            Read();
        const bool isResuming = m_Filter.Last() && now < m_StartedAt + PositionFilter::Patience;
        if (isResuming || m_Filter.HasPosition(now))
            return Status::Running;
        return m_MayHaveReceiver ? Status::Initializing : Status::Missing;
    }

    Fix LastFix() const override { return m_Filter.Last().value_or(Fix{}); }

    // A plain receiver has no compass, but reports its course.
    std::optional<float> TrueHeading() const override
    {
        return m_Filter.Last() && std::isfinite(m_Data.fix.track) ? std::optional<float>(m_Data.fix.track)
                                                                  : std::nullopt;
    }

private:
    void Connect()
    {
        constexpr double RetryDelay = 5; // Seconds.
        m_NextConnect = Time::Real() + RetryDelay;
        m_MayHaveReceiver = m_IsOpen = gps_open("localhost", m_Port.c_str(), &m_Data) == 0;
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
        if (gps_read(&m_Data, nullptr, 0) < 0) {
            m_MayHaveReceiver = false;
            return Disconnect();
        }
        // It lists its receivers once it has opened them, which takes seconds for its first client.
        if (m_Data.set & DEVICELIST_SET)
            m_MayHaveReceiver = m_Data.devices.ndevices > 0;
        const gps_fix_t& fix = m_Data.fix;
        const LatLng position{fix.latitude, fix.longitude};
        if (fix.mode < MODE_2D || !position.IsValid())
            return;
        // Some receivers never tell the date, others only after a while. Until then the seconds since the start have to
        // do: they are before any date, so that time never runs backwards. Whole ones, as messages repeat a position.
        const double time = fix.time.tv_sec > 0
                                ? static_cast<double>(fix.time.tv_sec) + static_cast<double>(fix.time.tv_nsec) / 1e9
                                : std::floor(Time::Real());
        m_Filter.Add({m_Data.dev.path, position, time, fix.speed, fix.track}, Time::Real());
    }

    const std::string m_Port;
    gps_data_t m_Data{};
    bool m_IsOpen = false, m_MayHaveReceiver = true;
    double m_StartedAt = 0, m_NextConnect = std::numeric_limits<double>::infinity();
    PositionFilter m_Filter;
};

} // namespace

std::unique_ptr<LocationService> OpenGpsd(const std::string& port)
{
    return std::make_unique<GpsdLocationService>(port);
}
