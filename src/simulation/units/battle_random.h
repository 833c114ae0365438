// The battle's seeded random generator: Knuth's subtractive method. A copy is independent, so that a preview doesn't
// advance the battle's sequence.
#pragma once

#include "simulation/state_hash.h"

#include <array>
#include <cstdint>
#include <span>
#include <utility>

class KSRandom
{
public:
    explicit KSRandom(int seed);

    int Next();                            // 0 to 2^31 - 2
    int Next(int maxValue);                // below maxValue
    int Range(int minValue, int maxValue); // from minValue to below maxValue
    double NextDouble();                   // 0 to below 1
    FInt32 NextFixed() { return FInt32(NextDouble()); }
    void NextBytes(std::span<std::uint8_t> buffer);

    // A chance in ten-thousandths. A chance of 0 or 100% doesn't advance the generator.
    bool NextProb(int chance) { return chance >= 10000 || (chance > 0 && Range(0, 10000) < chance); }

    // The list must not be empty.
    template <class List> auto& NextItem(List& values) { return values[Next(static_cast<int>(values.size()))]; }

    template <class List> void Shuffle(List& list)
    {
        for (int left = static_cast<int>(list.size()); left > 1; --left)
            std::swap(list[Next(left)], list[left - 1]);
    }

    void AddToHash(StateHash& hash) const { hash.Add(m_Next, m_SeedArray[m_Next]); }

private:
    std::array<std::int32_t, 56> m_SeedArray{}; // from 1 on
    int m_Next = 0;
    int m_NextPartner = 21;
};
