/*
 * Checks which date texts become seconds since 1970 in UTC and which give no value at all.
 */
#include "base/dates.h"

#include <gtest/gtest.h>

TEST(Dates, TextsWithoutAZoneAreUtc)
{
    constexpr std::int64_t Noon = 1772366400; // 2026-03-01 12:00 UTC
    // An offset is subtracted: 14:30 at +02:30 and 09:00 at -03:00 are both 12:00 UTC.
    for (const char* const text : {"2026-03-01 12:00", "2026/3/1 12:00:00", "2026-03-01T12:00:00.000Z",
                                   "2026-03-01 14:30:00+02:30", " 2026-03-01T09:00-03:00 "})
        EXPECT_EQ(Dates::ParseUtc(text), Noon) << text;
    EXPECT_EQ(Dates::ParseUtc("2026-03-01"), Noon - 12 * 3600);
    EXPECT_EQ(Dates::ParseUtc("2024-02-29"), 1709164800);
    // The second before 1970 is a valid -1, so a failure can't be told by a special number.
    EXPECT_EQ(Dates::ParseUtc("1969-12-31 23:59:59"), -1);
}

TEST(Dates, InvalidDatesAreRejected)
{
    for (const char* const text : {"", " ", "2026", "2026-03", "2026-02-29", "2026-13-01", "2026-03-01 24:00",
                                   "2026-03-01 12", "2026-03-01 12:00 soon", "01.03.2026", "2026-03-01 12:00+", "Z"})
        EXPECT_EQ(Dates::ParseUtc(text), std::nullopt) << text;
}
