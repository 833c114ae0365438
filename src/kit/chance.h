// Chance in what the game shows: which picture, which sound. Battles have a generator of their own, which this one never
// touches.
#pragma once

#include <random>

namespace Chance {

inline int Below(int count) // From 0 on.
{
    static std::mt19937 generator{std::random_device{}()};
    return std::uniform_int_distribution(0, count - 1)(generator);
}

} // namespace Chance
