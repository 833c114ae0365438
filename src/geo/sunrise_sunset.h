// The sun's times of a day at a position, computed on the device.
#pragma once

#include "geo/lat_lng.h"

#include <array>
#include <cstdint>

// In epoch seconds, never out of order. Near the poles, a twilight or day that never starts collapses to noon, and one
// that never ends spans the 24 hours around it.
struct SunriseSunset
{
    // For the solar day whose noon is nearest to the moment.
    static SunriseSunset At(LatLng position, std::int64_t moment);

    std::int64_t astronomical_twilight_begin = 0, nautical_twilight_begin = 0, civil_twilight_begin = 0;
    std::int64_t sunrise = 0, solar_noon = 0, sunset = 0;
    std::int64_t civil_twilight_end = 0, nautical_twilight_end = 0, astronomical_twilight_end = 0;

    // Where a moment lies among the nine times: 0 up to the first, 3 at sunrise, 4.5 halfway from noon to sunset, 8
    // from the last on.
    float Phase(std::int64_t moment) const;
    bool IsDaytime(std::int64_t moment) const { return moment > sunrise && moment < sunset; }
};
