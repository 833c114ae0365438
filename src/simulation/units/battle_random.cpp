/*
 * Produces a repeatable sequence of numbers from one seed: the constructor fills slots 1 to 55,
 * and Next() then replaces one slot per draw with the difference of two. The other draws are built
 * on Next(), so the number and order of calls decide all later results.
 */
#include "simulation/units/battle_random.h"

#include <cstdlib>

namespace {

constexpr std::int32_t MBIG = INT32_MAX;
constexpr std::int32_t MSEED = 161803398;

// Large seeds make the difference overflow.
std::int32_t WrappedDifference(std::int32_t a, std::int32_t b)
{
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(a) - static_cast<std::uint32_t>(b));
}

std::int32_t WrapNegative(std::int32_t value) { return value < 0 ? value + MBIG : value; }

} // namespace

KSRandom::KSRandom(int seed)
{
    // std::abs would overflow on INT32_MIN. A seed and its negative give the same sequence.
    std::int32_t previous = MSEED - (seed == INT32_MIN ? MBIG : std::abs(seed));
    m_SeedArray[55] = previous;
    std::int32_t current = 1;
    for (int i = 1; i < 55; ++i) {
        // 21 and 55 share no factor, so the 54 steps reach slots 1 to 54 once each: 21, 42, 8 and
        // so on.
        m_SeedArray[21 * i % 55] = current;
        previous = std::exchange(current, WrapNegative(WrappedDifference(previous, current)));
    }
    for (int pass = 0; pass < 4; ++pass) {
        for (int i = 1; i <= 55; ++i)
            m_SeedArray[i] = WrapNegative(WrappedDifference(m_SeedArray[i], m_SeedArray[1 + (i + 30) % 55]));
    }
}

int KSRandom::Next()
{
    m_Next = m_Next % 55 + 1;
    m_NextPartner = m_NextPartner % 55 + 1;
    const std::int32_t sample = WrappedDifference(m_SeedArray[m_Next], m_SeedArray[m_NextPartner]);
    return m_SeedArray[m_Next] = sample == MBIG ? MBIG - 1 : WrapNegative(sample);
}

double KSRandom::NextDouble() { return Next() * (1.0 / MBIG); }

int KSRandom::Next(int maxValue) { return static_cast<int>(NextDouble() * maxValue); }

int KSRandom::Range(int minValue, int maxValue)
{
    const std::int64_t span = std::int64_t{maxValue} - minValue;
    double sample = 0;
    if (span <= MBIG) {
        sample = NextDouble();
    } else {
        // A wide span takes two draws, one for the size and one for the sign. The sum runs from 0
        // to 4294967292, so sample stays below 1.
        const int magnitude = Next();
        sample = ((Next() % 2 == 0 ? -magnitude : magnitude) + 2147483646.0) / 4294967293.0;
    }
    return static_cast<int>(minValue + static_cast<std::int64_t>(sample * static_cast<double>(span)));
}

void KSRandom::NextBytes(std::span<std::uint8_t> buffer)
{
    for (std::uint8_t& byte : buffer)
        byte = static_cast<std::uint8_t>(Next());
}
