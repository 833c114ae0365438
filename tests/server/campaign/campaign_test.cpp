#include "datacenters/chests/chest_rules.h"
#include "server/map/player_places.h"
#include "tests/server/map/served_map_test.h"

using namespace WLClient;
using CoreObjects::EBattleResult;

namespace {

struct MissionBattles : ServedMapTest
{
    static NetMissionAccept Stage(int number) { return {0, 0, 0, "", {"Mission", 310000 + 10 * number}}; }

    NetMissionAccept AtBranch(CPlace::Slot slot, std::size_t index = 0)
    {
        const CPlace place = FindPlace(Player(), Nearest(EPlayableLocationsType::Branch).ID);
        return {place.Point.Lat, place.Point.Lng, place.CellID, place.ID, (place.*slot)->CoreIDs.at(index)};
    }

    // Returns how many rewards it gave.
    std::size_t Fight(const NetMissionAccept& mission, EBattleResult result = EBattleResult::Success, int stars = 3)
    {
        Client.Rewards.clear();
        EXPECT_EQ(CodeOf(mission), ErrorCode::SUCCEED);
        const NetMissionResolve report{
            mission.placeID, mission.CID, result, {{CoreObjects::EMissionCustomKey::Star, stars}}};
        EXPECT_EQ(CodeOf(report), ErrorCode::SUCCEED);
        return Client.Rewards.size();
    }

    // Returns its cost in stones.
    int Reset(const NetMissionAccept& mission, ErrorCode expected = ErrorCode::SUCCEED)
    {
        const int before = Player().Account.Diamond();
        EXPECT_EQ(CodeOf(NetMissionReset{mission.placeID, mission.CID}), expected);
        return before - Player().Account.Diamond();
    }
};

} // namespace

TEST_F(MissionBattles, AStagePaysItsFirstRewardOnceAndKeepsItsBestStars)
{
    const struct
    {
        EBattleResult Result;
        int Stars;
        std::size_t Rewards;
        std::string Record;
        int Crowns;
    } fights[] = {{EBattleResult::Defeat, 3, 0, "", 0},
                  {EBattleResult::Success, 2, 2, R"({"310010":[2]})", 1},
                  {EBattleResult::Success, 1, 1, R"({"310010":[2]})", 2},
                  {EBattleResult::Success, 99, 1, R"({"310010":[3]})", 3}};
    for (const auto& fight : fights) {
        EXPECT_EQ(Fight(Stage(1), fight.Result, fight.Stars), fight.Rewards);
        EXPECT_EQ(Client.Account().MissionRecord(), fight.Record);
        EXPECT_EQ(Client.Account().ChestDailyCrownCount(), fight.Crowns);
    }
}

TEST_F(MissionBattles, AStageNeedsItsPredecessorAndRoomInTheStarChest)
{
    for (int stage = 1; stage <= 5; ++stage) {
        EXPECT_EQ(CodeOf(Stage(stage + 1)), ErrorCode::ERROR_MISSION_PASSED_PREVIOUS_NOT_YET);
        Fight(Stage(stage));
    }
    EXPECT_EQ(Client.Account().ChestDailyCrownCount(), ChestRules::CrownsFull);
    EXPECT_EQ(CodeOf(Stage(6)), ErrorCode::ERROR_CHEST_CAN_RECEIVE);
    Player().Account.ChestDailyCrownCount(ChestRules::CrownsClaimed);
    EXPECT_EQ(CodeOf(Stage(6)), ErrorCode::ERROR_MISSION_FAILED_TO_ACCPET);
    PassTime(Day);
    EXPECT_EQ(CodeOf(Stage(6)), ErrorCode::SUCCEED);
}

TEST_F(MissionBattles, ABountyIsWonOnceAndEachResetOfADayCostsMore)
{
    NetMissionAccept bounty = AtBranch(&CPlace::Bounty);
    EXPECT_EQ(CodeOf(NetMissionAccept{0, 0, 0, "", bounty.CID}), ErrorCode::ERROR_MISSION_NOT_FOUND_IN_MAP);
    EXPECT_EQ(Fight(bounty, EBattleResult::Defeat), 0u);
    EXPECT_EQ(Reset(bounty, ErrorCode::ERROR_MISSION_DONT_NEED_RESET), 0);

    Player().Account.Diamond(35);
    for (const int cost : {10, 20}) {
        EXPECT_EQ(Fight(bounty), 1u);
        EXPECT_EQ(CodeOf(bounty), ErrorCode::ERROR_MISSION_BOUNTY_FINISHED);
        EXPECT_EQ(Reset(bounty), cost);
    }
    Fight(bounty);
    EXPECT_EQ(Reset(bounty, ErrorCode::ERROR_MISSION_COST_NOT_ENOUGH), 0);
    EXPECT_EQ(CodeOf(bounty), ErrorCode::ERROR_MISSION_BOUNTY_FINISHED);

    PassTime(Day);
    Player().Account.Diamond(10);
    bounty = AtBranch(&CPlace::Bounty);
    Fight(bounty);
    EXPECT_EQ(Reset(bounty), 10);
}

TEST_F(MissionBattles, ABossIsSentWithItsBranchAndBeatenOnceADay)
{
    const CPlace branch = Nearest(EPlayableLocationsType::Branch);
    NetMissionAccept boss = AtBranch(&CPlace::Alien);
    EXPECT_EQ(Drawn(Client, branch).Alien->CoreIDs, std::vector{boss.CID});
    EXPECT_EQ(Fight(boss, EBattleResult::Defeat), 0u);
    EXPECT_EQ(Fight(boss), 1u);
    EXPECT_EQ(Drawn(Client, branch).Alien->Custom.CIDs, std::vector{boss.CID});
    EXPECT_EQ(Reset(boss, ErrorCode::ERROR_MISSION_TYPE_EXCEPTION), 0);
    EXPECT_EQ(CodeOf(boss), ErrorCode::ERROR_MISSION_BOUNTY_FINISHED);

    boss.CID.ID = boss.CID.ID == 335010 ? 335020 : 335010;
    EXPECT_EQ(CodeOf(boss), ErrorCode::ERROR_MISSION_NOT_IN_RANDOM);
    PassTime(Day);
    EXPECT_EQ(Fight(AtBranch(&CPlace::Alien)), 1u);
}

TEST_F(MissionBattles, APermanentMissionHasThreeFightsAndItsOwnResetPrice)
{
    const NetMissionAccept outpost = AtBranch(&CPlace::Permanent);
    Player().Account.Diamond(100);
    for (int fight = 0; fight < 3; ++fight)
        EXPECT_EQ(Fight(outpost), 1u);
    Restart();
    EXPECT_EQ(CodeOf(outpost), ErrorCode::ERROR_MISSION_PERMANENT_NOT_ENOUGH);
    EXPECT_EQ(Reset(outpost), 10);
    EXPECT_EQ(Reset(outpost, ErrorCode::ERROR_MISSION_DONT_NEED_RESET), 0);
    Fight(outpost);
    EXPECT_EQ(Reset(outpost), 20);
    EXPECT_EQ(Client.Account().MissionBountyResetCount(), 0);
    EXPECT_EQ(Client.Account().ChestDailyCrownCount(), 0);

    EXPECT_EQ(CodeOf(outpost), ErrorCode::SUCCEED);
    PassTime(Day);
    EXPECT_EQ(CodeOf(NetMissionResolve{outpost.placeID, outpost.CID, EBattleResult::Success, {}}), ErrorCode::SUCCEED);
    EXPECT_EQ(Reset(outpost, ErrorCode::ERROR_MISSION_DONT_NEED_RESET), 0); // It counts for the day on which it began.
    Fight(outpost);
    EXPECT_EQ(Reset(outpost), 10);
}
