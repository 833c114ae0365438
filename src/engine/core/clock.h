// The engine's time source. All of it comes from one clock that tests replace, so that nothing has to wait.
#pragma once

#include <cstdint>

class Clock
{
public:
    virtual ~Clock() = default;
    virtual double RealTime() const = 0;        // Monotonic seconds.
    virtual std::int64_t UtcMillis() const = 0; // Since 1970, by the device's clock.
};

class SystemClock final : public Clock
{
public:
    double RealTime() const override;
    std::int64_t UtcMillis() const override;
};

class ManualClock final : public Clock
{
public:
    ManualClock() = default;
    explicit ManualClock(std::int64_t utcMillis) : m_UtcStart(utcMillis) {}

    double RealTime() const override { return m_Now; }
    std::int64_t UtcMillis() const override { return m_UtcStart + static_cast<std::int64_t>(m_Now * 1000); }
    void Advance(double seconds) { m_Now += seconds; }

private:
    double m_Now = 0;
    std::int64_t m_UtcStart = 1'767'225'600'000; // The beginning of 2026.
};

// The times of the current frame.
namespace Time {

double Now();      // Game time: follows Scale(). Each frame's delta is capped, so a resumed program doesn't jump.
float Delta();     // The game time that the last frame took.
double Unscaled(); // The same without Scale().
float UnscaledDelta();
double Real();                        // Real time since start-up, independent of frames.
std::int64_t UtcSeconds();            // By the device's clock, until SetUtc() corrects it.
void SetUtc(std::int64_t utcSeconds); // A device may have a wrong date, but what it plays with follows the server's.
std::uint64_t Frame();
float Scale();
void Scale(float scale); // 0 pauses game time.

} // namespace Time
