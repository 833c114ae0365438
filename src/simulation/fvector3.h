// Positions and directions of the simulation. The ground is the x-z plane.
#pragma once

#include "datacenters/fint32.h"

#include <algorithm>

struct FVector3
{
    static const FVector3 Zero, One, Forward, Back, Left, Right, Up, Down;

    FInt32 x, y, z;

    // "1.5,0,-2"; throws for any other text.
    static FVector3 Parse(std::string_view text);
    std::string ToString() const { return x.ToString() + ", " + y.ToString() + ", " + z.ToString(); }

    friend constexpr FVector3 operator+(FVector3 a, FVector3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr FVector3 operator-(FVector3 a, FVector3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr FVector3 operator*(FVector3 v, FInt32 s) { return {v.x * s, v.y * s, v.z * s}; }
    constexpr FVector3& operator+=(FVector3 other) { return *this = *this + other; }
    friend constexpr bool operator==(FVector3, FVector3) = default;

    // Squares saturate instead of wrapping, so that a unit pushed far away can't make a square root fail.
    constexpr FInt32 MagnitudeSqu() const
    {
        const std::int64_t sum = Square(x) + Square(y) + Square(z);
        return FInt32::CreateFromRawValue(static_cast<std::int32_t>(std::min<std::int64_t>(sum, INT32_MAX)));
    }
    FInt32 Magnitude() const { return FInt32::Sqrt(MagnitudeSqu()); }
    FVector3 Normalized() const { return *this * (FInt32::One / Magnitude()); } // Zero stays zero.

    static constexpr FInt32 DistanceSqu(FVector3 a, FVector3 b) { return (b - a).MagnitudeSqu(); }
    static constexpr FInt32 DistanceSquXZ(FVector3 a, FVector3 b)
    {
        return FVector3{b.x - a.x, 0, b.z - a.z}.MagnitudeSqu();
    }
    static FInt32 Distance(FVector3 a, FVector3 b) { return FInt32::Sqrt(DistanceSqu(a, b)); }
    static FInt32 DistanceXZ(FVector3 a, FVector3 b) { return FInt32::Sqrt(DistanceSquXZ(a, b)); }

    // Converts a vector given for side 0 to a side: side 1 is rotated by 180 degrees.
    constexpr FVector3 ForSide(int side) const { return side == 0 ? *this : FVector3{-x, y, -z}; }

private:
    static constexpr std::int64_t Square(FInt32 value)
    {
        return std::int64_t{value.RawValue} * value.RawValue >> FInt32::FRACTIONAL_BIT;
    }
};

inline constexpr FVector3 FVector3::Zero{0, 0, 0};
inline constexpr FVector3 FVector3::One{1, 1, 1};
inline constexpr FVector3 FVector3::Forward{0, 0, 1};
inline constexpr FVector3 FVector3::Back{0, 0, -1};
inline constexpr FVector3 FVector3::Left{-1, 0, 0};
inline constexpr FVector3 FVector3::Right{1, 0, 0};
inline constexpr FVector3 FVector3::Up{0, 1, 0};
inline constexpr FVector3 FVector3::Down{0, -1, 0};
