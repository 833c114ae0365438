// Small integer vectors, and their arithmetic, which grid cells share. Results wrap in the components' type, and a
// division by zero gives zero. The shipped game doesn't use them.
#pragma once

#include "base/format.h"
#include "simulation/byte2.h"

#include <concepts>
#include <functional>

struct Vector2i
{
    std::int32_t x = 0, y = 0;

    bool operator==(const Vector2i&) const = default;
};

struct Vector3i
{
    std::int32_t x = 0, y = 0, z = 0;

    bool operator==(const Vector3i&) const = default;
};

template <class V>
concept IntVector = std::same_as<V, Byte2> || std::same_as<V, Vector2i> || std::same_as<V, Vector3i>;

// Computes in 64 bits, where nothing overflows, and keeps the low bits.
template <IntVector V, class Operation> constexpr V ComponentWise(V a, V b, Operation operation)
{
    const auto apply = [&](auto& left, std::int64_t right) {
        left = static_cast<decltype(V::x)>(operation(std::int64_t{left}, right));
    };
    apply(a.x, b.x);
    apply(a.y, b.y);
    if constexpr (std::same_as<V, Vector3i>)
        apply(a.z, b.z);
    return a;
}

// The vector with that value in every component.
template <IntVector V> constexpr V Splat(int value)
{
    return ComponentWise(V{}, V{}, [=](std::int64_t, std::int64_t) { return value; });
}

template <IntVector V> constexpr V operator+(V a, V b) { return ComponentWise(a, b, std::plus()); }
template <IntVector V> constexpr V operator-(V a, V b) { return ComponentWise(a, b, std::minus()); }
template <IntVector V> constexpr V operator+(V v, int s) { return v + Splat<V>(s); }
template <IntVector V> constexpr V operator-(V v, int s) { return v - Splat<V>(s); }
template <IntVector V> constexpr V operator*(V v, int s) { return ComponentWise(v, Splat<V>(s), std::multiplies()); }
template <IntVector V> constexpr V operator/(V v, int s)
{
    return ComponentWise(v, Splat<V>(s), [](std::int64_t a, std::int64_t b) { return b == 0 ? 0 : a / b; });
}

template <IntVector V> constexpr float DistanceSqu(V a, V b)
{
    float sum = 0;
    ComponentWise(a, b, [&](std::int64_t from, std::int64_t to) {
        sum += static_cast<float>(to - from) * static_cast<float>(to - from);
        return 0;
    });
    return sum;
}

inline std::string ToString(Byte2 v) { return Format("Byte2({0}, {1})", int{v.x}, int{v.y}); }
inline std::string ToString(Vector2i v) { return Format("Vector2i({0}, {1})", v.x, v.y); }
inline std::string ToString(Vector3i v) { return Format("Vector3i({0}, {1}, {2})", v.x, v.y, v.z); }
