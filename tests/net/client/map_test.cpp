#include "tests/net/client/client.h"

using namespace WLClient;
using CoreObjects::EMissionType;
using Texts = std::map<std::string, std::string>;
using Map = Client;

TEST_F(Map, KeepsTheDataOfARefusedRequest)
{
    int arrivals = 0;
    GetMapUpdates().Arrived.Add(m_World.Root(), [&] { ++arrivals; });

    const auto enter = EnterMaps(1, 2);
    Answer(NetEnterMapsAck{ErrorCode::ERROR_MAP_API_NOT_FOUND, {7}});
    EXPECT_EQ(enter.error(), ErrorCode::ERROR_MAP_API_NOT_FOUND);
    EXPECT_EQ(GetMapUpdates().CellIDs, std::vector<std::uint64_t>{7});

    const auto cells = GetCells({7});
    Answer(NetGetCellsAck{ErrorCode::ERROR_MAP_DATA_EXCEPTION, {{7, "{}"}}});
    EXPECT_EQ(cells.error(), ErrorCode::ERROR_MAP_DATA_EXCEPTION);
    EXPECT_EQ(GetMapUpdates().Cells.at(7), "{}");

    const auto places = GetPlaces({{7, {"a"}}});
    Answer(NetGetPlacesAck{ErrorCode::ERROR_MAP_DATA_EXCEPTION, {{"a", "old"}, {"b", "{}"}}});
    EXPECT_EQ(places.error(), ErrorCode::ERROR_MAP_DATA_EXCEPTION);
    Answer(NetGetPlacesAck{ErrorCode::SUCCEED, {{"a", "new"}}});
    EXPECT_EQ(GetMapUpdates().Places, (Texts{{"a", "new"}, {"b", "{}"}}));
    EXPECT_EQ(arrivals, 4);
}

TEST_F(Map, MayAskForMoreAsSoonAsSomethingArrives)
{
    std::optional<NetAsyncOperation> next;
    GetMapUpdates().Arrived.Add(m_World.Root(), [&] { next = GetPlaces({{7, {"b"}}}); });
    GetPlaces({{7, {"a"}}});
    Answer(NetGetPlacesAck{ErrorCode::SUCCEED, {{"a", "{}"}}});
    EXPECT_EQ(next->error(), ErrorCode::WAITING) << "The first answer isn't that of the second request.";
}

TEST_F(Map, KeepsItsSeedsWhenTheirRequestFails)
{
    const std::map<ERandomSeedType, std::int64_t> seeds{{ERandomSeedType::Boss, 9}};
    Answer(NetGetRandomSeedAck{ErrorCode::SUCCEED, seeds});
    Answer(NetGetRandomSeedAck{ErrorCode::ERROR_UNKNOWN, {}});
    EXPECT_EQ(RandomSeedType2TimeT(), seeds);
}

TEST_F(Map, RefetchesAPlaceThatTheServerHasChanged)
{
    const Texts outdated{{"b", R"({"status":"nonexistentKey"})"}};
    const auto expectReloadOnce = [&](const auto& answer) {
        Answer(answer);
        EXPECT_EQ(std::exchange(GetMapUpdates().Places, {}), outdated);
        Answer(answer);
        EXPECT_TRUE(GetMapUpdates().Places.empty());
    };
    const auto supply = SupplyReceive(1, 2, 7, "b");
    Answer(NetSupplyReceiveAck{ErrorCode::ERROR_SUPPLY_RECEIVED, {}});
    EXPECT_TRUE(GetMapUpdates().Places.empty());
    expectReloadOnce(NetSupplyReceiveAck{ErrorCode::ERROR_MAP_DATA_RELOAD, {}});

    MissionAccept(1, 2, 7, "b", {"Mission", 1});
    expectReloadOnce(NetMissionAcceptAck{ErrorCode::ERROR_MAP_DATA_RELOAD, {"Mission", 1}});

    MissionAccept(0, 0, 0, "", {"Mission", 1});
    Answer(NetMissionAcceptAck{ErrorCode::ERROR_MAP_DATA_RELOAD, {"Mission", 1}});
    EXPECT_TRUE(GetMapUpdates().Places.empty());
}

TEST_F(Map, IsNotifiedOfResetMissions)
{
    Answer(NetMissionResetAck{ErrorCode::ERROR_MISSION_DONT_NEED_RESET, "a", {"Mission", 1}, {}});
    EXPECT_TRUE(GetMapUpdates().ResetMissions.empty());
    Answer(NetMissionResetAck{ErrorCode::SUCCEED, "a", {"Mission", 1}, {}});
    EXPECT_EQ(GetMapUpdates().ResetMissions, (std::vector<std::pair<std::string, CoreID>>{{"a", {"Mission", 1}}}));
}

TEST_F(Map, RemembersWhenMissionsWereAdded)
{
    Answer(NetMissionRefreshAck{ErrorCode::SUCCEED, {EMissionType::Assign, EMissionType::Campaign}, {}});
    EXPECT_EQ(StoredSettings::Int("NewMissionTimestampAssign"), Time::UtcSeconds());
    EXPECT_EQ(StoredSettings::Int("NewMissionTimestampCampaign"), Time::UtcSeconds());
    EXPECT_FALSE(StoredSettings::Has("NewMissionTimestampDaily"));
}

TEST_F(Map, NotesTheReasonOfAReward)
{
    MissionResolve("a", {"Mission", 1}, CoreObjects::EBattleResult::Success, {});
    EXPECT_EQ(mOpenChestInfo().OpenChestType, EOpenChestType::MissionResolve);
    EXPECT_EQ(mOpenChestInfo().ID, "Mission:1");
}
