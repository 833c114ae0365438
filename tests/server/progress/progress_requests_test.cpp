#include "coreobjects/records/chests.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/achievements.h"
#include "datacenters/data_center.h"
#include "server/economy/progress.h"
#include "server/progress/inviter.h"
#include "tests/server/served_test.h"

#include <set>

using CoreObjects::AchievementEntity;
using CoreObjects::MissionEntity;
using namespace WLClient;

namespace {

struct ProgressRequests : ServedTest
{
    std::vector<MissionEntity*> Missions()
    {
        return Server->Records.AllIn<MissionEntity>(Player().Account.MissionAssignBackpack());
    }
    AchievementEntity& Own(std::int64_t row)
    {
        return *Server->Records.FindByTemplate<AchievementEntity>(Player().Account.Achievements(), row);
    }

    static constexpr std::int64_t Guide = 130000000, Victor = 130000010, Fan = 130000100;
};

TEST_F(ProgressRequests, DifferentMissionsAreDrawnOnlyWhenDue)
{
    EXPECT_EQ(Client.Ask(NetMissionRefresh{}).updates.size(), 1u);
    std::set<std::int64_t> rows;
    for (const MissionEntity* const mission : Missions())
        rows.insert(mission->Template());
    EXPECT_EQ(rows.size(), 3u);

    const CoreIDs first = Player().Account.MissionAssignBackpack();
    Player().Account.MissionAssignReplaceCount(2);
    PassTime(Day - 1);
    EXPECT_TRUE(Client.Ask(NetMissionRefresh{}).updates.empty());
    PassTime(1);
    EXPECT_EQ(Client.Ask(NetMissionRefresh{}).updates.size(), 1u);
    EXPECT_EQ(Missions().size(), 3u);
    EXPECT_EQ(Player().Account.MissionAssignBackpack()[0], first[0]); // The tutorial's alien stays until it is caught.
    EXPECT_EQ(CodeOf(NetMissionReceive{first[1]}), ErrorCode::ERROR_MISSION_NOT_FOUND_IN_BACKPACK);
    EXPECT_EQ(Client.Account().MissionAssignReplaceCount(), 0);

    for (int day = 0; day < 10; ++day) {
        const std::int64_t yesterdays = Missions()[1]->Template();
        PassTime(Day);
        Client.Ask(NetMissionRefresh{});
        for (const MissionEntity* const mission : Missions())
            EXPECT_NE(mission->Template(), yesterdays);
    }

    for (MissionEntity* const mission : Missions())
        mission->Count(99);
    PassTime(Day);
    EXPECT_TRUE(Client.Ask(NetMissionRefresh{}).updates.empty()) << "The finished ones take all the room.";
}

TEST_F(ProgressRequests, EveryMissionCanBeFinishedAndPaysOnce)
{
    Client.Ask(NetMissionRefresh{});
    Missions()[0]->Template(320030); // Two supplies.
    const CoreID id = Missions()[0]->ID();
    CountProgress(Player(), Progress::Supply);
    EXPECT_EQ(CodeOf(NetMissionReceive{id}), ErrorCode::ERROR_MISSION_COUNT_NOT_ENOUGH);
    CountProgress(Player(), Progress::Supply);
    EXPECT_EQ(CodeOf(NetMissionReceive{id}), ErrorCode::SUCCEED);
    EXPECT_EQ(CodeOf(NetMissionReceive{id}), ErrorCode::ERROR_MISSION_NOT_FOUND_IN_BACKPACK);
    EXPECT_EQ(Client.Rewards.size(), 1u);

    for (const auto* const row : SheetRows<CoreObjects::Mission>()) {
        if (row->Type() != CoreObjects::EMissionType::Assign)
            continue;
        EXPECT_NE(row->getAttribute("Task").ToString().empty(), row->Battle().empty()) << row->SerialNumber();
        EXPECT_FALSE(row->Reward().empty()) << row->SerialNumber();
    }
}

TEST_F(ProgressRequests, WhatIsFinishedWaitsForItsClaimAndThenMakesRoomForTodays)
{
    Client.Ask(NetMissionRefresh{});
    const CoreID id = Missions()[1]->ID();
    Missions()[1]->Template(320030);
    CountProgress(Player(), Progress::Supply, 2);
    CountProgress(Player(), Progress::Capture, 2);
    for (int day = 0; day < 2; ++day) {
        PassTime(Day);
        Client.Ask(NetMissionRefresh{});
    }
    CountProgress(Player(), Progress::Capture, 2);
    for (const ErrorCode code : {ErrorCode::SUCCEED, ErrorCode::ERROR_MISSION_COUNT_NOT_ENOUGH})
        EXPECT_EQ(CodeOf(NetMissionReceive{id}), code);
    EXPECT_EQ(Missions().size(), 3u);

    const NetAchievementReceiveReward capture{Own(130001020).SerialNumber()};
    for (const ErrorCode code : {ErrorCode::SUCCEED, ErrorCode::SUCCEED, ErrorCode::ERROR_ACHIEVEMENT_REWARD_NOT_FOUND})
        EXPECT_EQ(CodeOf(capture), code);
}

TEST_F(ProgressRequests, ReplacementsNeedALevelAndCostMoreEachTime)
{
    Client.Ask(NetMissionRefresh{});
    MissionEntity& mission = *Missions()[0];
    const NetMissionReplace request{mission.ID()};
    EXPECT_EQ(CodeOf(request), ErrorCode::ERROR_MISSION_PLAYER_LV_NOT_ENOUGH);

    Player().Account.Level(3);
    Player().Account.Diamond(16);
    for (const int stonesLeft : {16, 11, 1}) {
        const std::int64_t before = mission.Template();
        mission.Count(1);
        ASSERT_EQ(CodeOf(request), ErrorCode::SUCCEED);
        EXPECT_NE(mission.Template(), before);
        EXPECT_EQ(mission.Count(), 0);
        EXPECT_EQ(Client.Account().Diamond(), stonesLeft);
    }
    EXPECT_EQ(CodeOf(request), ErrorCode::ERROR_MISSION_COST_NOT_ENOUGH);
}

TEST_F(ProgressRequests, AnAchievementPaysEachReachedLevelOnce)
{
    const NetAchievementReceiveReward claim{Own(Victor).SerialNumber()};
    EXPECT_EQ(CodeOf(NetAchievementReceiveReward{-999999}), ErrorCode::ERROR_ACHIEVEMENT_NOT_FOUND);
    EXPECT_EQ(CodeOf(claim), ErrorCode::ERROR_ACHIEVEMENT_REWARD_NOT_FOUND);
    for (const auto& [wins, claims] : {std::pair(25, 2u), std::pair(1000, 5u)}) {
        CountProgress(Player(), Progress::Win, wins);
        for (int i = 0; i < 6; ++i)
            CodeOf(claim);
        EXPECT_EQ(Client.Rewards.size(), claims);
    }
    EXPECT_TRUE(Own(Victor).Done());
    EXPECT_EQ(Own(Victor).Level(), 5);
}

TEST_F(ProgressRequests, EveryAchievementHasItsChestsInEveryArena)
{
    for (const int trophies : {0, 500, 1000, 100000}) {
        Player().Account.Trophy(trophies);
        for (const auto* const row : SheetRows<CoreObjects::Achievement>())
            for (int level = 1; level <= row->Total(); ++level)
                EXPECT_TRUE(CoreObjects::ChestConfig::Resolve(Achievements::RewardChest(Player().Account, *row, level)))
                    << row->SerialNumber() << " with " << trophies;
    }
}

TEST_F(ProgressRequests, OnlySocialAchievementsCanBeReportedAndPayOnce)
{
    EXPECT_EQ(CodeOf(NetFinishAchievement{Own(Victor).SerialNumber()}), ErrorCode::ERROR_ACHIEVEMENT_NOT_MATCH);
    const std::int64_t fan = Own(Fan).SerialNumber();
    for (const ErrorCode claim : {ErrorCode::SUCCEED, ErrorCode::ERROR_ACHIEVEMENT_REWARD_NOT_FOUND}) {
        EXPECT_EQ(CodeOf(NetFinishAchievement{fan}), ErrorCode::SUCCEED);
        EXPECT_EQ(CodeOf(NetAchievementReceiveReward{fan}), claim);
    }
}

TEST_F(ProgressRequests, AnInvitedPlayerCountsOnceFromTheSecondArena)
{
    TestClient invited(Server);
    invited.LogIn();
    ServerPlayer& guest = *Server->Accounts.Find(invited.ID);
    guest.Account.Recommend({Player().Account.ID()});
    for (const auto& [trophies, count] : {std::pair(0, 0), std::pair(1000, 1), std::pair(1030, 1)}) {
        guest.Account.Trophy(trophies);
        Server->Transactions.Run([&] { CreditInviter(guest); });
        EXPECT_EQ(Own(Guide).Value(), count);
    }
}

} // namespace
