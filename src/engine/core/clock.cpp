/*
 * Reads the steady and the system clock, and answers the Time functions from the current world.
 * Frame times stay as the world last set them, while real time and UTC ask the world's clock at
 * each call and so can advance within a frame.
 */
#include "engine/core/clock.h"

#include "engine/core/world.h"

#include <chrono>

double SystemClock::RealTime() const
{
    // Set by the first call, which therefore returns about 0; later calls count from that moment.
    static const auto start = std::chrono::steady_clock::now();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

std::int64_t SystemClock::UtcMillis() const
{
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
}

namespace Time {

double Now() { return World::Current().Time().Game; }
float Delta() { return World::Current().Time().Delta; }
double Unscaled() { return World::Current().Time().Unscaled; }
float UnscaledDelta() { return World::Current().Time().UnscaledDelta; }
double Real() { return World::Current().GetClock().RealTime() - World::Current().Time().Start; }
std::int64_t UtcSeconds() { return (World::Current().GetClock().UtcMillis() + World::Current().Time().UtcLead) / 1000; }
void SetUtc(std::int64_t utcSeconds)
{
    // Stores only the lead over the clock, so that UTC keeps running: setting 1000 s while the
    // clock reads 990,000 ms gives a lead of 10,000 ms.
    World::Current().Time().UtcLead = utcSeconds * 1000 - World::Current().GetClock().UtcMillis();
}
std::uint64_t Frame() { return World::Current().Time().Frame; }
float Scale() { return World::Current().Time().Scale; }
void Scale(float scale) { World::Current().Time().Scale = scale; }

} // namespace Time
