// Schedules: activities, seasons, the guild chest and the calendar of login rewards.
#include "datacenters/account_queries.h"
#include "datacenters/activities.h"
#include "datacenters/chests/guild_chest.h"
#include "datacenters/shop/login_rewards.h"
#include "tests/datacenters/game.h"
#include "tests/expected_errors.h"

#include <gtest/gtest.h>

namespace {

using Schedules = Game;

TEST_F(Schedules, AnActivityRunsFromItsStartToBeforeItsEnd)
{
    // The second activity has no StartDate, which is logged as an error. Announcing it keeps the
    // test from failing on that.
    ExpectError("activity date can't empty");
    const Fields january{{"StartDate", "2027-01-01"}, {"EndDate", "2027-02-01"}};
    Load({{"ChestExtendsActivity", {{1, january}, {2, {{"Type", 1}, {"EndDate", "2028-01-01"}}}}},
          {"Season", {{1, {}}, {2, january}}}});
    using KSChestExtendsActivityDataCenter::InDate;
    // The start belongs to the period and the end doesn't, so two periods can share a date without
    // overlapping.
    EXPECT_FALSE(InDate(0, Utc("2027-01-01") - 1));
    EXPECT_TRUE(InDate(0, Utc("2027-01-01")));
    EXPECT_FALSE(InDate(0, Utc("2027-02-01")));
    // The activity of type 1 is the one without a start, so it doesn't run although its end is
    // still ahead.
    EXPECT_FALSE(InDate(1, Utc("2027-01-01")));
    EXPECT_EQ(TakeLog(), "[ChestExtendsActivity::_Reset] chest extends activity date can't empty, id:2\n");
    // One hour is left until the end on February 1. Outside the seasons the result is -1, and a
    // season without dates is no substitute.
    EXPECT_EQ(KSAccountDataCenter::GetCurrentSeasonRemainSecs(Utc("2027-01-31 23:00")), 3600);
    EXPECT_EQ(KSAccountDataCenter::GetCurrentSeasonRemainSecs(Utc("2027-03-01")), -1);
}

// Dates beyond the last row are mapped back by whole years, so the tables needn't be extended for
// the game to go on.
TEST_F(Schedules, ACalendarThatHasRunOutStartsOver)
{
    const auto period = [](const char* start, const char* end) {
        return Fields{{"StartDate", start}, {"EndDate", end}};
    };
    Load({{"ChestExtendsActivity", {{1, period("2026-12-01", "2027-03-01")}}},
          {"Season", {{1, period("2026-10-01", "2027-10-01")}, {2, period("2027-10-01", "2028-10-01")}}}});
    // The two seasons repeat after two years and the activity after one. 2029-12-24 lies in the
    // fourth season year, which is season 2 again, and 2037-02-28 in the eleventh, which is season
    // 1.
    for (const auto& [date, season, isActive] : {std::tuple("2028-09-30", 2, false),
                                                 {"2028-10-01", 1, false},
                                                 {"2029-12-24", 2, true},
                                                 {"2037-02-28", 1, true}})
    {
        EXPECT_EQ(KSAccountDataCenter::GetCurrentSeason(Utc(date))->SerialNumber(), season) << date;
        EXPECT_EQ(KSChestExtendsActivityDataCenter::InDate(0, Utc(date)), isActive) << date;
    }
    // The remaining time is measured to the end of the repeated season, 2037-10-01, not to the
    // date in the table.
    EXPECT_EQ(KSAccountDataCenter::GetCurrentSeasonRemainSecs(Utc("2037-09-30")), Dates::SecondsPerDay);
}

TEST_F(Schedules, Drops)
{
    const auto drop = [](int notice, const char* start, const char* end, const char* what = "Item:1") {
        return Fields{{"Type", 1}, {"Notice", notice}, {"StartDate", start}, {"EndDate", end}, {"Drop2", what}};
    };
    // Row 2 has no end and row 3 drops nothing, so both must be passed over. Row 5 starts before
    // row 4, so the order of rows can't stand in for the order of dates.
    Load({{"Drop",
           {{1, drop(1, "", "2027-02-01")},
            {2, drop(2, "2027-01-20", "")},
            {3, drop(3, "2027-01-21", "2027-06-01", "")},
            {4, drop(4, "2027-04-01", "2027-06-01")},
            {5, drop(5, "2027-03-01", "2027-06-01")}}}});
    using CoreObjects::EGameType;
    // On January 25 the dates of rows 1 to 3 would all fit. Row 1 is the one that counts: an empty
    // start is allowed, an empty end isn't.
    const auto running = KSDropDataCenter::GetActivityDropInfo(EGameType::ProtectedNormalGame, Utc("2027-01-25"));
    ASSERT_EQ(running.size(), 1);
    EXPECT_EQ(running[0]->Notice, 1);
    EXPECT_TRUE(KSDropDataCenter::GetActivityDropInfo(EGameType::LeagueGame, Utc("2027-01-25")).empty());
    // Rows 2 and 3 would start sooner but don't count, so the next is row 5 on March 1.
    EXPECT_EQ(KSDropDataCenter::GetNextActivityDropInfo(Utc("2027-01-01"))->Notice, 5);
    // Row 4 starts at this very moment and is therefore no longer a next one.
    EXPECT_FALSE(KSDropDataCenter::GetNextActivityDropInfo(Utc("2027-04-01")));
}

TEST_F(Schedules, TheGuildChestsNextPeriod)
{
    using namespace KSGuildChestDataCenter;
    // Day 3 is Wednesday and 0 is Sunday. At ten o'clock, this Wednesday's chest is already
    // running, so its next period is a week later.
    const std::int64_t wednesday = Utc("2027-01-06 10:00");
    // Without a Duration a period lasts one day, and without a Day it runs from StartDate with no
    // end. A chest that has no later start before its EndDate gives "none". The pair is copied
    // because the loop adds to the schedule.
    for (auto [schedule, expected] : std::vector<std::pair<Fields, std::string>>{
             {{{"Day", "3"}}, "2027-01-13 00:00:00 2027-01-14 00:00:00"},
             {{{"Day", "3,5"}, {"Duration", 7200}}, "2027-01-08 00:00:00 2027-01-08 02:00:00"},
             {{{"Day", "0"}, {"StartDate", "2027-02-01"}}, "2027-02-07 00:00:00 2027-02-08 00:00:00"},
             {{{"StartDate", "2027-01-07"}}, "2027-01-07 00:00:00 9999-12-31 23:59:59"},
             {{{"Day", "3"}, {"EndDate", "2027-01-12"}}, "none"},
             {{{"StartDate", "2027-01-01"}}, "none"},
             {{{"Day", "3"}, {"Type", 1}}, "none"}})
    {
        schedule["ReferenceID"] = CoreIDs{{"GuildChest", 2}};
        Load({{"GuildChest", {{1, schedule}}}});
        if (const auto* const next = GetNextGuildChest(wednesday)) {
            const Period period = GetNextStartNEndDate(*next, wednesday);
            EXPECT_EQ(Dates::ToText(period.Start) + " " + Dates::ToText(period.End), expected);
            // The end of a period must lead back to the same start, so that both functions agree
            // on which period is meant.
            EXPECT_EQ(GetCurrentStartDate(*next, period.End), period.Start);
        } else {
            EXPECT_EQ(expected, "none");
            // With no next chest, the date is the earliest that Dates knows.
            EXPECT_EQ(GetNextActivityStartDate(wednesday), Utc(Dates::ToText(Dates::Earliest)));
        }
    }
}

TEST_F(Schedules, TheGuildChestsRunningPeriod)
{
    // A period of 172800 seconds is two days, so Tuesday's chest still runs on Wednesday. With the
    // usual one day it ended at midnight, which gives "none".
    for (auto [schedule, expected] : std::vector<std::pair<Fields, std::string>>{
             {{{"Day", "3"}}, "2027-01-06 00:00:00 2027-01-07 00:00:00"},
             {{{"Day", "0,2"}, {"Duration", 172800}}, "2027-01-05 00:00:00 2027-01-07 00:00:00"},
             {{{"StartDate", "2027-01-01"}}, "2027-01-01 00:00:00 9999-12-31 23:59:59"},
             {{{"Day", "2"}}, "none"},
             {{{"Day", "3"}, {"StartDate", "2027-01-07"}}, "none"},
             {{{"Day", "3"}, {"EndDate", "2027-01-05"}}, "none"}})
    {
        schedule["ReferenceID"] = CoreIDs{{"GuildChest", 2}};
        Load({{"GuildChest", {{1, schedule}}}});
        const auto running = KSGuildChestDataCenter::GetRunningChest(Utc("2027-01-06 10:00"));
        const std::string period = Dates::ToText(running.When.Start) + " " + Dates::ToText(running.When.End);
        // The period has a meaning only if there is a schedule, so that is tested before the text
        // is used.
        EXPECT_EQ(running.Schedule ? period : "none", expected);
    }
}

TEST_F(Schedules, TheGuildChestsMembers)
{
    Load({{"Account", {}}, {"Guild", {}}});
    CoreObjects::Account& account = SignIn();
    // An account without a guild has no reward, and asking is allowed.
    EXPECT_FALSE(KSGuildChestDataCenter::HasReward(account));
    account.BelongGuild({{"Guild", -3}});
    // The record is kept by member: the first number is what GetJoinedInfo() returns, and a second
    // number of 1 marks a waiting reward. The 1 here is another member's, so the account gets
    // nothing.
    Get<CoreObjects::Guild>(-3).ChestRecord(R"({"-8": [2, 1], "-7": [5, 0]})");
    EXPECT_FALSE(KSGuildChestDataCenter::HasReward(account));
    EXPECT_EQ(KSGuildChestDataCenter::GetJoinedInfo(account), (std::map<std::int64_t, int>{{-8, 2}, {-7, 5}}));
    Get<CoreObjects::Guild>(-3).ChestRecord(R"({"-7": [5, 1]})");
    EXPECT_TRUE(KSGuildChestDataCenter::HasReward(account));
}

TEST_F(Schedules, APageOfLoginRewards)
{
    std::map<std::int64_t, Fields> days;
    // Indexing the map is enough to create a row without values, giving the serials 100 to 129.
    for (int day = 0; day < 30; ++day)
        days[100 + day];
    Load({{"Account", {}}, {"LoginRewardItem", days}});
    Load({{"GameConfig", {}}}, {{"LoginRewardRepeat", 100},
                                {"LoginRewardNewbie", 100},
                                {"LoginRewardRepeatCount", 30},
                                {"LoginRewardNewbieCount", 30}});
    CoreObjects::Account& account = SignIn();
    // The page's first day, its length, the index in it, and the next reward.
    const auto page = [&](int taken, bool newbie, bool justDisplayed = false) {
        // The two calendars keep separate counts, so a call changes one and leaves the other as
        // the last call set it.
        newbie ? account.LoginRewardCount_newbie(taken) : account.LoginRewardCount(taken);
        const LoginRewardInfo info = KSLoginRewardDataCenter::GetCurrentInfo(account, 7, newbie, justDisplayed);
        return Format("{0} {1} {2} {3}", info.CurrentCycle.at(0)->SerialNumber(), info.CurrentCycle.size(),
                      info.CurrentIndex, info.NextItem ? info.NextItem->SerialNumber() : 0);
    };
    // Count 9 lies in the second page, which starts at 100 + 7. Its index is 9 - 7 = 2, and the
    // next reward is 110.
    EXPECT_EQ(page(9, false), "107 7 2 110");
    // On the last day of a page the repeating calendar names no next reward, while the one for
    // newcomers goes on to 114.
    EXPECT_EQ(page(13, false), "107 7 6 0");
    EXPECT_EQ(page(13, true), "107 7 6 114");
    // With justDisplayed the index is one lower, so at a count of 0 it is -1 and the first reward
    // is still the next.
    EXPECT_EQ(page(0, false, true), "100 7 -1 100");
    // The last page is short: 30 days leave two for it, 128 and 129.
    EXPECT_EQ(page(30, true, true), "128 2 1 0");
    // Rests on the calls above: the newcomer's count was left at 30 of 30, the repeating one at 0.
    EXPECT_FALSE(KSLoginRewardDataCenter::IsCurrentlyHasNewbieLoginReward(account));
    EXPECT_TRUE(KSLoginRewardDataCenter::IsCurrentlyHasRepeatLoginReward(account));
}

} // namespace
