/*
 * Pins the integer vector operators at their edges: bytes wrap modulo 256, dividing by zero gives
 * 0, and overflow wraps.
 */
#include "simulation/int_vectors.h"

#include <gtest/gtest.h>

TEST(IntVectors, ArithmeticWrapsAndNeverTraps)
{
    // Compared as text, so one table holds different vector types. 1 << 30 times 4 wraps to 0, and
    // less 1 gives -1.
    const std::pair<std::string, std::string> cases[] = {
        {ToString(Byte2(250, 3) + 10), "Byte2(4, 13)"},
        {ToString(Byte2(1, 9) - Byte2(2, 4)), "Byte2(255, 5)"},
        {ToString(Byte2(200, 9) / 0), "Byte2(0, 0)"},
        {ToString(Vector2i{INT32_MAX, 1} + Vector2i{1, 2}), "Vector2i(-2147483648, 3)"},
        {ToString(Vector2i{INT32_MIN, 7} / -1), "Vector2i(-2147483648, -7)"},
        {ToString(Vector3i{-7, 7, 1} / 2), "Vector3i(-3, 3, 0)"},
        {ToString(Vector3i{1 << 30, 2, 3} * 4 - 1), "Vector3i(-1, 7, 11)"},
    };
    for (const auto& [result, expected] : cases)
        EXPECT_EQ(result, expected);
    EXPECT_EQ(DistanceSqu(Byte2(0, 5), Byte2(3, 1)), 25);
    EXPECT_EQ(DistanceSqu(Vector3i{1, 1, 1}, Vector3i{2, 3, -1}), 9);
}
