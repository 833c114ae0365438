#include "map/location/position_filter.h"

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include <algorithm>

namespace {

constexpr double Farthest = 200; // Metres. Beyond, or after a pause, the last position is worth nothing.

// In metres east and north: how far to follow a position that is `way` from the last one.
glm::dvec2 StepTowards(glm::dvec2 way, double seconds, double speed, double course)
{
    constexpr double StandingSpeed = 0.4, StandingRadius = 25; // In m/s, and in metres.
    const double distance = glm::length(way);
    const bool stands = speed < StandingSpeed;
    if (stands && distance < StandingRadius)
        return {};
    if (distance > Farthest || seconds <= 0 || seconds > PositionFilter::Patience)
        return way;

    // Where the measured speed leads, and a part of what is missing. That never looks like driving.
    constexpr double Share = 0.15;         // For each second.
    const double fastest = stands ? 1 : 4; // In m/s.
    const double heading = glm::radians(course);
    const bool isMeasured = !stands && std::isfinite(speed) && std::isfinite(course);
    const glm::dvec2 walked =
        isMeasured ? glm::dvec2(std::sin(heading), std::cos(heading)) * speed * seconds : glm::dvec2();
    const glm::dvec2 missing = way - walked;
    return walked + missing * std::min({1.0, Share * seconds, fastest * seconds / glm::length(missing)});
}

} // namespace

void PositionFilter::Add(const Reading& reading, double now)
{
    const bool isOther = reading.Receiver != m_Receiver;
    if (isOther ? HasPosition(now) : m_Fix && reading.Timestamp == m_Fix->Timestamp) // Messages repeat a position.
        return;
    m_Receiver = reading.Receiver;
    m_LastHeard = now;
    const double seconds = m_Fix && !isOther ? reading.Timestamp - m_Fix->Timestamp : 0;
    if (!m_Fix)
        m_Fix = {reading.Position};
    m_Fix->Timestamp = reading.Timestamp;
    const Geo::LocalFrame frame(m_Fix->Position);
    const glm::dvec2 way = frame.ToLocal(reading.Position);
    const bool goesOn = seconds > 0 && seconds <= Patience;
    // Where the receiver measures no speed, gpsd makes one up from the positions, also from wild ones.
    constexpr double Acceleration = 5; // In m/s²; more than a vehicle's.
    const double speed = goesOn ? std::min(reading.Speed, m_Speed + Acceleration * seconds) : reading.Speed;
    // Farther off than it can have come: it has lost its way, unless it stays there.
    const double reach = Farthest + (std::isfinite(speed) ? speed : 0) * seconds;
    const bool isStray = goesOn && glm::length(way) > reach;
    if (!isStray || Geo::Distance(reading.Position, m_Reported) > reach)
        m_SettledAt = now;
    m_Reported = reading.Position;
    if (isStray && now < m_SettledAt + Patience)
        return;
    if (std::isfinite(speed))
        m_Speed = speed;
    const glm::dvec2 step = StepTowards(way, seconds, speed, reading.Course);
    if (step != glm::dvec2())
        m_Fix->Position = frame.FromLocal(step);
}
