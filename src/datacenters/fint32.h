// The simulation's number: fixed point with 20 integer and 12 fraction bits. Every operation is defined on the raw
// value, so all machines get the same result. Overflow wraps; products and quotients are truncated toward zero.
#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

struct FInt32
{
    static constexpr int FRACTIONAL_BIT = 12;
    static constexpr int OneI = 1 << FRACTIONAL_BIT;

    static const FInt32 Zero, ZeroSqu, One, Half, Quarter, Percent, PrecisionEpsilon, MaxValue, PI, PI_M2;

    std::int32_t RawValue = 0;

    constexpr FInt32() = default;
    constexpr FInt32(int whole) : RawValue(whole << FRACTIONAL_BIT) {}

    // The nearest value, ties to even. Saturates; NaN is 0.
    explicit FInt32(double value);
    explicit FInt32(float value) : FInt32(static_cast<double>(value)) {}

    static constexpr FInt32 CreateFromRawValue(std::int32_t raw)
    {
        FInt32 value;
        value.RawValue = raw;
        return value;
    }
    static constexpr FInt32 FromDivide(int a, int b) { return FInt32(a) / FInt32(b); }
    static FInt32 Parse(std::string_view text); // Throws when the text isn't a number.

    constexpr int ToInt() const { return RawValue / OneI; } // toward zero
    constexpr int FloorToInt() const { return ToInt(); }    // Also toward zero: -1.5 gives -1.
    constexpr int CeilToInt() const { return ToInt() + (RawValue % OneI > 0); }
    constexpr std::uint8_t ToByte() const { return static_cast<std::uint8_t>(ToInt()); }
    explicit constexpr operator int() const { return RawValue >> FRACTIONAL_BIT; } // toward minus infinity
    constexpr float ToFloat() const { return static_cast<float>(RawValue) / OneI; }
    constexpr double ToDouble() const { return static_cast<double>(RawValue) / OneI; }
    std::string ToString() const;

    static constexpr FInt32 Abs(FInt32 a) { return Wrap(a.Magnitude()); }
    static constexpr FInt32 Min(FInt32 a, FInt32 b) { return a <= b ? a : b; }
    static constexpr FInt32 Max(FInt32 a, FInt32 b) { return a <= b ? b : a; }
    static FInt32 Pow(FInt32 base, int exponent); // Any negative exponent gives 1 / base.
    static FInt32 Sqrt(FInt32 x);                 // Throws when x is negative.

    // In radians, in integer arithmetic: the C library's results differ between machines.
    static FInt32 Sin(FInt32 angle);
    static FInt32 Cos(FInt32 angle);

    friend constexpr FInt32 operator+(FInt32 a, FInt32 b) { return Wrap(a.Bits() + b.Bits()); }
    friend constexpr FInt32 operator-(FInt32 a, FInt32 b) { return Wrap(a.Bits() - b.Bits()); }
    friend constexpr FInt32 operator-(FInt32 a) { return Wrap(0u - a.Bits()); }
    friend constexpr FInt32 operator*(FInt32 a, FInt32 b)
    {
        return Wrap(static_cast<std::uint32_t>(std::int64_t{a.RawValue} * b.RawValue / OneI));
    }
    friend constexpr FInt32 operator*(FInt32 a, int n) { return Wrap(a.Bits() * static_cast<std::uint32_t>(n)); }
    friend constexpr FInt32 operator*(int n, FInt32 a) { return a * n; }
    // Division by zero gives zero, its remainder is the dividend.
    friend constexpr FInt32 operator/(FInt32 a, FInt32 b)
    {
        return b.RawValue ? Wrap(static_cast<std::uint32_t>(std::int64_t{a.RawValue} * OneI / b.RawValue)) : FInt32();
    }
    friend constexpr FInt32 operator%(FInt32 a, FInt32 b)
    {
        return b.RawValue ? Wrap(static_cast<std::uint32_t>(std::int64_t{a.RawValue} % b.RawValue)) : a;
    }

    constexpr FInt32& operator+=(FInt32 other) { return *this = *this + other; }
    constexpr FInt32& operator-=(FInt32 other) { return *this = *this - other; }

    friend constexpr auto operator<=>(FInt32, FInt32) = default;

private:
    static constexpr FInt32 Wrap(std::uint32_t bits) { return CreateFromRawValue(static_cast<std::int32_t>(bits)); }
    constexpr std::uint32_t Bits() const { return static_cast<std::uint32_t>(RawValue); }
    constexpr std::uint32_t Magnitude() const { return RawValue < 0 ? 0u - Bits() : Bits(); }
};

inline constexpr FInt32 FInt32::Zero = 0;
inline constexpr FInt32 FInt32::ZeroSqu = CreateFromRawValue(64);
inline constexpr FInt32 FInt32::One = 1;
inline constexpr FInt32 FInt32::Half = FromDivide(1, 2);
inline constexpr FInt32 FInt32::Quarter = FromDivide(1, 4);
inline constexpr FInt32 FInt32::Percent = 100;
inline constexpr FInt32 FInt32::PrecisionEpsilon = CreateFromRawValue(1);
inline constexpr FInt32 FInt32::MaxValue = CreateFromRawValue(INT32_MAX);
inline constexpr FInt32 FInt32::PI = CreateFromRawValue(12868);
inline constexpr FInt32 FInt32::PI_M2 = PI * 2;

// Floating point to int, saturating and with NaN as 0. A plain cast of such values differs between processors.
int TruncateToInt(double value);
int RoundToInt(double value); // ties to even

namespace KSGlobalDefine {

constexpr FInt32 GAME_FRAME_FIXED_SECONDS = FInt32::FromDivide(1, 32);
constexpr FInt32 GAME_UNIT_DESTROY_DELAY = FInt32::FromDivide(1, 5);
constexpr FInt32 OLD_PREDIC_TIME = 2; // A predicted hit that hasn't landed by then expires.

} // namespace KSGlobalDefine
