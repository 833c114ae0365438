// The comparison codes of the tables: 0 less, 1 less or equal, 2 equal, 3 greater or equal, 4 greater.
#pragma once

constexpr bool IsComparison(int code) { return code >= 0 && code <= 4; }

// Any other code means equality.
constexpr bool Compare(int figure, int code, int value)
{
    switch (code) {
    case 0:
        return figure < value;
    case 1:
        return figure <= value;
    case 3:
        return figure >= value;
    case 4:
        return figure > value;
    default:
        return figure == value;
    }
}
