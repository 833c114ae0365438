#include "geo/sunrise_sunset.h"

#include <glm/trigonometric.hpp>

#include <algorithm>
#include <cmath>

// The sunrise equation; accurate to a minute or two outside the polar circles.
SunriseSunset SunriseSunset::At(LatLng position, std::int64_t moment)
{
    constexpr double Epoch2000 = 946728000, SecondsPerDay = 86400; // Days count from the first noon of 2000.
    const auto sine = [](double degrees) { return std::sin(glm::radians(degrees)); };

    const double east = position.Lng / 360;
    const double meanNoon = std::round((static_cast<double>(moment) - Epoch2000) / SecondsPerDay + east) - east;
    const double anomaly = 357.5291 + 0.98560028 * meanNoon;
    const double eclipticLongitude =
        anomaly + 1.9148 * sine(anomaly) + 0.02 * sine(2 * anomaly) + 282.9372 + 0.0000471 * meanNoon;
    const double noon = meanNoon + 0.0053 * sine(anomaly) - 0.0069 * sine(2 * eclipticLongitude);
    const double declination = std::asin(sine(eclipticLongitude) * sine(23.4397));

    // When the sun passes an altitude, before noon (side -1) or after it (1).
    const auto passing = [&](double altitude, int side) {
        const double cosine = (sine(altitude) - sine(position.Lat) * std::sin(declination)) /
                              (std::cos(glm::radians(position.Lat)) * std::cos(declination));
        const double hourAngle = glm::degrees(std::acos(std::clamp(cosine, -1.0, 1.0)));
        return std::llround(Epoch2000 + (noon + side * hourAngle / 360) * SecondsPerDay);
    };
    constexpr double Horizon = -0.833, Civil = -6, Nautical = -12, Astronomical = -18;
    return {passing(Astronomical, -1), passing(Nautical, -1), passing(Civil, -1),
            passing(Horizon, -1),      passing(0, 0),         passing(Horizon, 1),
            passing(Civil, 1),         passing(Nautical, 1),  passing(Astronomical, 1)};
}

float SunriseSunset::Phase(std::int64_t moment) const
{
    const std::array times{
        astronomical_twilight_begin, nautical_twilight_begin, civil_twilight_begin,     sunrise, solar_noon, sunset,
        civil_twilight_end,          nautical_twilight_end,   astronomical_twilight_end};
    // Under the midnight sun, consecutive days overlap or leave a gap of a few minutes.
    if (times.back() - times.front() >= 86399)
        moment = std::clamp(moment, times.front(), times.back() - 1);
    const auto next = std::ranges::upper_bound(times, moment);
    if (next == times.begin() || next == times.end())
        return next == times.begin() ? 0 : 8;
    const float part = static_cast<float>(moment - next[-1]) / static_cast<float>(*next - next[-1]);
    return static_cast<float>(next - times.begin() - 1) + part;
}
