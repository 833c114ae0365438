#include "base/dates.h"
#include "geo/plus_code.h"
#include "geo/sunrise_sunset.h"

#include <gtest/gtest.h>

namespace {

std::int64_t Utc(const char* text) { return Dates::ParseUtc(text).value(); }

} // namespace

TEST(SunTimes, MatchTheAlmanac)
{
    const struct
    {
        LatLng Position;
        const char *Moment, *Sunrise, *Sunset;
    } cases[] = {{{51.5074, -0.1278}, "2026-06-21 23:00", "2026-06-21 03:43", "2026-06-21 20:21"},
                 {{-33.8688, 151.2093}, "2026-06-20 22:00", "2026-06-20 21:00", "2026-06-21 06:54"}};
    for (const auto& day : cases) {
        const SunriseSunset sun = SunriseSunset::At(day.Position, Utc(day.Moment));
        EXPECT_NEAR(sun.sunrise, Utc(day.Sunrise), 180);
        EXPECT_NEAR(sun.sunset, Utc(day.Sunset), 180);
        EXPECT_FALSE(sun.IsDaytime(sun.sunrise));
        EXPECT_TRUE(sun.IsDaytime(sun.sunrise + 1));
        EXPECT_NEAR(sun.Phase(sun.sunrise + (sun.solar_noon - sun.sunrise) / 4), 3.25, 1e-3);
    }
}

TEST(SunTimes, PolarDayAndNightLastAroundTheClock)
{
    const LatLng svalbard{78.22, 15.65};
    for (int hour = 0; hour < 24; ++hour) {
        const std::int64_t summer = Utc("2026-06-21") + hour * 3600, winter = Utc("2026-12-21") + hour * 3600;
        EXPECT_TRUE(SunriseSunset::At(svalbard, summer).IsDaytime(summer));
        EXPECT_NEAR(SunriseSunset::At(svalbard, summer).Phase(summer), 4, 1);
        EXPECT_FALSE(SunriseSunset::At(svalbard, winter).IsDaytime(winter));
    }
}

TEST(PlusCodes, MatchThePublishedExamples)
{
    EXPECT_EQ(Geo::PlusCode({47.0000625, 8.0000625}), "8FVC2222+22");
    EXPECT_EQ(Geo::PlusCode({-41.2730625, 174.7859375}), "4VCPPQGP+Q9");
    EXPECT_EQ(Geo::PlusCode({90, 1}), "CFX3X2X2+X2");
}
