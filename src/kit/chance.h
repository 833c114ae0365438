// Random numbers for presentation: which picture, which sound. Battles have their own generator, which this one never
// touches.
#pragma once

#include <random>

namespace Chance {

inline std::mt19937& Generator()
{
    static std::mt19937 generator{std::random_device{}()};
    return generator;
}

// A random integer in [0, count).
inline int Below(int count) { return std::uniform_int_distribution(0, count - 1)(Generator()); }
inline float Between(float low, float high) { return std::uniform_real_distribution(low, high)(Generator()); }

} // namespace Chance
