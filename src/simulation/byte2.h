// A cell of the battle grid: column x, row y.
#pragma once

#include <cstdint>

struct Byte2
{
    std::uint8_t x = 0;
    std::uint8_t y = 0;

    constexpr Byte2() = default;
    constexpr Byte2(int column, int row) : x(static_cast<std::uint8_t>(column)), y(static_cast<std::uint8_t>(row)) {}

    bool operator==(const Byte2&) const = default;
};
