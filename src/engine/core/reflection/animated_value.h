// A value as up to four floats, for interpolation. Values without channels (a bool, a string, a texture) are discrete.
#pragma once

#include "engine/core/math.h"

#include <array>
#include <cmath>
#include <type_traits>

using AnimatedNumbers = std::array<float, 4>;

// Decided at compile time. bool counts as arithmetic in C++, so it is excluded explicitly; vectors
// and quaternions report their own length.
template <class T> constexpr int ChannelsOf()
{
    if constexpr (std::is_same_v<T, Color>)
        return 4;
    else if constexpr (std::is_arithmetic_v<T>)
        return std::is_same_v<T, bool> ? 0 : 1;
    else if constexpr (requires { T::length(); })
        return T::length();
    else
        return 0;
}

// Restricts FromNumbers to types with channels, since a discrete value can't be rebuilt from
// floats. ToNumbers accepts both kinds.
template <class T>
concept Animated = ChannelsOf<T>()
> 0;

template <class T> AnimatedNumbers ToNumbers([[maybe_unused]] const T& value)
{
    // Channels that the type doesn't use stay 0, and a discrete value gives four zeros.
    AnimatedNumbers numbers{};
    if constexpr (std::is_same_v<T, Color>)
        numbers = {value.R, value.G, value.B, value.A};
    else if constexpr (std::is_arithmetic_v<T>)
        numbers[0] = static_cast<float>(value);
    else if constexpr (Animated<T>)
        for (int i = 0; i < T::length(); ++i)
            numbers[i] = value[i];
    return numbers;
}

template <Animated T> T FromNumbers(const AnimatedNumbers& numbers)
{
    T value;
    // Integers are rounded, not cut off, so an interpolated 2.6 becomes 3 and -2.5 becomes -3.
    // Vectors take as many leading channels as they have components, in the order ToNumbers wrote
    // them.
    if constexpr (std::is_same_v<T, Color>)
        value = {numbers[0], numbers[1], numbers[2], numbers[3]};
    else if constexpr (std::is_integral_v<T>)
        value = static_cast<T>(std::llround(numbers[0]));
    else if constexpr (std::is_floating_point_v<T>)
        value = numbers[0];
    else
        for (int i = 0; i < T::length(); ++i)
            value[i] = numbers[i];
    return value;
}
