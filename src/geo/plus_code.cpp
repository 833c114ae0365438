/*
 * Writes a position as an Open Location Code: latitude and longitude are counted in steps of
 * 1/8000 degree from the south-west corner, then written as alternating base 20 digits, lowest
 * pair first.
 */
#include "geo/plus_code.h"

#include <algorithm>
#include <cmath>

std::string Geo::PlusCode(LatLng position)
{
    constexpr std::string_view Digits = "23456789CFGHJMPQRVWX";
    constexpr long long StepsPerDegree = 8000;
    // Rounding to a millionth of a step before cutting keeps 2399.9999999999 from losing a whole
    // step.
    const auto steps = [](double degrees) { return std::llround(degrees * StepsPerDegree * 1e6) / 1'000'000; };
    // The north pole would lie one step past the last row, so it is moved into it.
    long long north = std::clamp(steps(position.Lat + 90), 0ll, 180 * StepsPerDegree - 1);
    long long east = steps(position.Lng + 180) % (360 * StepsPerDegree);
    std::string code;
    for (int pair = 0; pair < 5; ++pair, north /= 20, east /= 20)
        code.insert(0, {Digits[north % 20], Digits[east % 20]});
    return code.insert(8, "+");
}
