/*
 * Converts FInt32 from and to text and floating point, and computes powers, roots, sines and
 * cosines. Sin() and Cos() widen the angle to 30 fraction bits and share FineSin(), which uses
 * integers alone. Conversions from floating point end in TruncateToInt(), which clamps before it
 * casts.
 */
#include "datacenters/fint32.h"

#include "base/numbers.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace {

// Angles with 30 fraction bits, so that only the last step rounds.
constexpr int FineBits = 30;
constexpr std::int64_t FineOne = std::int64_t{1} << FineBits;
constexpr std::int64_t FinePi = 3373259426;

FInt32 FineSin(std::int64_t angle)
{
    angle %= 2 * FinePi;
    // Being negative and being beyond half a turn cancel out: the sine of -3/2 pi is positive. The
    // folding into 0 to pi / 2 below also keeps angle * angle within 64 bits.
    const bool negative = (angle < 0) != (std::abs(angle) > FinePi);
    angle = std::abs(angle) % FinePi;
    angle = std::min(angle, FinePi - angle);

    // The Taylor series up to the ninth power, in Horner's form.
    const std::int64_t square = angle * angle / FineOne;
    std::int64_t sum = FineOne;
    for (const int divisor : {8 * 9, 6 * 7, 4 * 5, 2 * 3})
        sum = FineOne - sum * square / FineOne / divisor;
    constexpr std::int64_t Step = FineOne / FInt32::OneI;
    // Half a step is added to the magnitude before the sign returns, so Sin(-x) is exactly
    // -Sin(x).
    const auto raw = static_cast<std::int32_t>((angle * sum / FineOne + Step / 2) / Step);
    return FInt32::CreateFromRawValue(negative ? -raw : raw);
}

std::int64_t Fine(FInt32 angle) { return std::int64_t{angle.RawValue} << (FineBits - FInt32::FRACTIONAL_BIT); }

} // namespace

int TruncateToInt(double value)
{
    return std::isnan(value) ? 0 : static_cast<int>(std::clamp<double>(value, INT32_MIN, INT32_MAX));
}

int RoundToInt(double value) { return TruncateToInt(std::nearbyint(value)); }

FInt32::FInt32(double value) : RawValue(RoundToInt(value * OneI)) {}

FInt32 FInt32::Parse(std::string_view text)
{
    const auto value = Numbers::ParseReal(text);
    if (!value)
        throw std::invalid_argument("'" + std::string(text) + "' is no number");
    // The detail beyond a float's 24 significant bits is lost here, before the rounding to 1/4096.
    return FInt32(static_cast<float>(*value));
}

std::string FInt32::ToString() const { return Numbers::ToText(ToFloat()); }

FInt32 FInt32::Pow(FInt32 base, int exponent)
{
    if (exponent < 0)
        return One / base;
    FInt32 power = One;
    for (; exponent > 0; --exponent)
        power = power * base;
    return power;
}

FInt32 FInt32::Sqrt(FInt32 x)
{
    if (x < 0)
        throw std::out_of_range("Negative value passed to Sqrt");
    // The square root is correctly rounded everywhere, and with 43 bits it can't round up to the next integer.
    return CreateFromRawValue(static_cast<std::int32_t>(std::sqrt(static_cast<double>(x.RawValue) * OneI)));
}

FInt32 FInt32::Sin(FInt32 angle) { return FineSin(Fine(angle)); }

FInt32 FInt32::Cos(FInt32 angle) { return FineSin(Fine(angle) + FinePi / 2); }
