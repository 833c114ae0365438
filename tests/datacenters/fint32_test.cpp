/*
 * Checks a 32-bit fixed-point number whose raw value is 4096 times the number it stands for.
 * Single operations are compared by raw value, so a change in rounding or overflow shows even in
 * the last bit. Sine and cosine are swept against the standard library, and a last table sets the
 * conversions to whole numbers side by side.
 */
#include "datacenters/fint32.h"

#include <array>
#include <cmath>
#include <gtest/gtest.h>

TEST(FInt32, OperationsGiveTheirExactRawValues)
{
    const auto raw = FInt32::CreateFromRawValue;
    // Conversion rounds to the nearest raw value and ties to the even one: 1.5 and 2.5 both give
    // 2. It stops at the int limits, while arithmetic wraps: 2048 * 2048 needs 2^34, whose low 32
    // bits are 0. Products and quotients are cut towards zero, so -3 times a half gives -1.
    // Division by zero gives 0.
    const struct
    {
        FInt32 Value;
        int Raw;
    } cases[] = {
        {FInt32(0.2), 819},
        {FInt32(0.1f), 410},
        {FInt32(1.5 / 4096), 2},
        {FInt32(2.5 / 4096), 2},
        {FInt32(-1.5 / 4096), -2},
        {FInt32(1e30), INT32_MAX},
        {FInt32(-1e30), INT32_MIN},
        {FInt32(std::nan("")), 0},
        {FInt32(FInt32(-1.5).ToInt()), -4096},
        {raw(-3) * FInt32::Half, -1},
        {raw(1) * raw(1), 0},
        {FInt32(2048) * FInt32(2048), 0},
        {FInt32::MaxValue + raw(1), INT32_MIN},
        {FInt32::MaxValue * 2, -2},
        {-raw(INT32_MIN), INT32_MIN},
        {FInt32::Abs(raw(INT32_MIN)), INT32_MIN},
        {FInt32::One / 0, 0},
        {FInt32::FromDivide(-1, 3), -1365},
        {raw(1 << 30) / FInt32::Half, INT32_MIN},
        {raw(INT32_MIN) % raw(-1), 0},
        {FInt32::Sqrt(2), 5792},
        {FInt32::Sqrt(raw(1)), 64},
        {FInt32::Sqrt(FInt32::MaxValue), 2965820},
        {FInt32::Pow(0, 0), 4096},
        {FInt32::Pow(FInt32(1.1), 2), 4957},
        {FInt32::Pow(2, -1), 2048},
    };
    for (const auto& each : cases)
        EXPECT_EQ(each.Value.RawValue, each.Raw) << "case " << &each - cases;
    EXPECT_THROW(FInt32::Sqrt(-1), std::out_of_range);
}

TEST(FInt32, SineAndCosineAreRightToTheLastBit)
{
    // Covers about 14.6 radians each way, more than two full turns, so angles outside one period
    // are included.
    for (int raw = -60000; raw < 60000; raw += 7) {
        const FInt32 angle = FInt32::CreateFromRawValue(raw);
        // Perfect rounding is off by up to 0.5, so only 0.05 is left for the calculation itself.
        // ASSERT ends the sweep at the first miss instead of reporting thousands.
        ASSERT_NEAR(FInt32::Sin(angle).RawValue, std::sin(angle.ToDouble()) * 4096, 0.55) << raw;
        ASSERT_NEAR(FInt32::Cos(angle).RawValue, std::cos(angle.ToDouble()) * 4096, 0.55) << raw;
    }
}

TEST(FInt32, EachWayOfRoundingHasItsDirection)
{
    // FloorToInt, CeilToInt, the cast and ToByte.
    const std::pair<double, std::array<int, 4>> cases[] = {
        {1.5, {1, 2, 1, 1}}, {-1.5, {-1, -1, -2, 255}}, {-2, {-2, -2, -2, 254}}, {257, {257, 257, 257, 1}}};
    // The names hold for positive numbers. For -1.5, FloorToInt goes towards zero to -1, while
    // CeilToInt and the cast give -2. ToByte keeps the low eight bits of the whole number: -1
    // becomes 255 and 257 becomes 1.
    for (const auto& [number, expected] : cases) {
        const FInt32 value(number);
        EXPECT_EQ((std::array<int, 4>{value.FloorToInt(), value.CeilToInt(), static_cast<int>(value), value.ToByte()}),
                  expected);
    }
}
