#include "coreobjects/records/player/player_entities.h"
#include "server/map/player_places.h"
#include "tests/server/map/served_map_test.h"

using namespace WLClient;
using CoreObjects::EBattleResult;

namespace {

struct CaptureMissions : ServedMapTest
{
    NetMissionAccept AlienThatIs(bool present)
    {
        for (const CPlace& listed : PlacesAround(Client, Start))
            if (listed.PlayableLocationsType == EPlayableLocationsType::Alien) {
                const CPlace place = FindPlace(Player(), listed.ID);
                if (present ? IsPresent(place) : WindowOf(place).Appear > Server->UtcSeconds() + 300)
                    return {place.Point.Lat, place.Point.Lng, place.CellID, place.ID, place.Alien->CoreIDs.at(0)};
            }
        throw std::logic_error("no such alien");
    }

    static NetMissionResolve End(const NetMissionAccept& alien, EBattleResult result, int shots)
    {
        return {alien.placeID, alien.CID, result, {{CoreObjects::EMissionCustomKey::Ammo, shots}}};
    }

    bool WasRewarded(const CoreID& mission)
    {
        const std::int64_t card = MissionLookups::DisplayAlien(mission)->SerialNumber();
        return Client.Rewards.size() == 1 &&
               Server->Records.FindByTemplate<CoreObjects::CardEntity>(Player().Account.CardBackpack(), card);
    }
};

} // namespace

TEST_F(CaptureMissions, AcceptIsRefusedWithTheReason)
{
    const NetMissionAccept alien = AlienThatIs(true);
    const auto with = [&](auto change) {
        NetMissionAccept request = alien;
        change(request);
        return CodeOf(request);
    };
    EXPECT_EQ(with([](auto& r) { r.placeID += "x"; }), ErrorCode::ERROR_MAP_DATA_RELOAD);
    EXPECT_EQ(with([](auto& r) { r.placeID = ""; }), ErrorCode::ERROR_MISSION_NOT_FOUND_IN_MAP);
    EXPECT_EQ(with([](auto& r) { r.latitude += 0.002; }), ErrorCode::ERROR_MAP_DISTANCE_EXCEED);
    EXPECT_EQ(with([](auto& r) { r.CID.ID = r.CID.ID == 3206320 ? 3201020 : 3206320; }),
              ErrorCode::ERROR_MISSION_NOT_IN_RANDOM);
    EXPECT_EQ(with([](auto& r) { r.CID.ID = 1; }), ErrorCode::ERROR_MISSION_STATIC_NOT_FOUND);
    EXPECT_EQ(with([](auto& r) { r.CID = {"Card", 201020}; }), ErrorCode::ERROR_MISSION_CATEGORY_EXCEPTION);
    EXPECT_EQ(CodeOf(AlienThatIs(false)), ErrorCode::ERROR_MISSION_ALREADY_EXPIRED);
    EXPECT_EQ(CodeOf(End(alien, EBattleResult::Success, 1)), ErrorCode::ERROR_MISSION_CACHE_EXCEPTION);

    Pay(Player(), {.ActionPoints = Player().Account.ActionPoint()}, ErrorCode::ERROR_MISSION_COST_NOT_ENOUGH);
    EXPECT_EQ(CodeOf(alien), ErrorCode::ERROR_MISSION_COST_NOT_ENOUGH);
    PassTime(300);
    EXPECT_EQ(CodeOf(AlienThatIs(true)), ErrorCode::SUCCEED) << "with the point that has regenerated";
}

TEST_F(CaptureMissions, AnAlienWaitsTwoMinutesForThePlayerWhoLooksAtIt)
{
    const NetMissionAccept alien = AlienThatIs(true);
    const std::int64_t end = WindowOf(FindPlace(Player(), alien.placeID)).Disappear;
    Server.Time.Advance(static_cast<double>(end + 120 - Server->UtcSeconds()));
    EXPECT_EQ(CodeOf(alien), ErrorCode::SUCCEED);
    Server.Time.Advance(1);
    EXPECT_EQ(CodeOf(alien), ErrorCode::ERROR_MISSION_ALREADY_EXPIRED) << "It got away.";
}

TEST_F(CaptureMissions, AWinPaysOnceAlsoAcrossARestart)
{
    const NetMissionAccept alien = AlienThatIs(true);
    const int points = Client.Account().ActionPoint();
    ASSERT_EQ(CodeOf(alien), ErrorCode::SUCCEED);
    Restart();
    NetMissionResolve elsewhere = End(alien, EBattleResult::Success, 4);
    elsewhere.placeID = AlienThatIs(false).placeID;
    EXPECT_EQ(CodeOf(elsewhere), ErrorCode::ERROR_MISSION_CACHE_EXCEPTION);
    for (int repeat = 0; repeat < 2; ++repeat) {
        EXPECT_EQ(CodeOf(End(alien, EBattleResult::Success, 4)), ErrorCode::SUCCEED);
        EXPECT_EQ(Client.Account().ActionPoint(), points - 4);
        EXPECT_TRUE(WasRewarded(alien.CID));
    }
    EXPECT_EQ(CodeOf(alien), ErrorCode::ERROR_MISSION_ALIEN_CPATURED);
}

struct MapCell
{
    static constexpr std::string_view Kind = "map cell";
};

TEST_F(CaptureMissions, AWinPaysEvenWhenItsPlaceHasGone)
{
    const NetMissionAccept alien = AlienThatIs(true);
    ASSERT_EQ(CodeOf(alien), ErrorCode::SUCCEED);
    Server->State.Erase<MapCell>("shipped");
    ASSERT_FALSE(FindPlaceIfAny(Player(), alien.placeID));
    EXPECT_EQ(CodeOf(End(alien, EBattleResult::Success, 1)), ErrorCode::SUCCEED);
    EXPECT_TRUE(WasRewarded(alien.CID));
}

TEST_F(CaptureMissions, ALossCostsOnlyTheShotsAndLeavesTheAlien)
{
    const NetMissionAccept alien = AlienThatIs(true);
    const struct
    {
        EBattleResult Result;
        int Shots, Left;
    } rows[] = {{EBattleResult::Defeat, 5, 25}, {EBattleResult::Exit, -9, 25}, {EBattleResult::Defeat, 999, 0}};
    for (const auto& row : rows) {
        ASSERT_EQ(CodeOf(alien), ErrorCode::SUCCEED);
        EXPECT_EQ(CodeOf(End(alien, row.Result, row.Shots)), ErrorCode::SUCCEED);
        EXPECT_EQ(CodeOf(End(alien, EBattleResult::Success, 0)), ErrorCode::SUCCEED);
        EXPECT_EQ(Client.Account().ActionPoint(), row.Left);
        EXPECT_TRUE(Client.Rewards.empty());
    }
}

TEST_F(CaptureMissions, ALuresAlienCanBeCaughtOnlyByItsOwnerOnceBeforeItExpires)
{
    Grant(Player(), {.Things = {{{"Lure", 570010}, 1}}}); // An alien every 180 s.
    ASSERT_EQ(CodeOf(NetUseLure{Player().Account.LureBackpack().First().ID}), ErrorCode::SUCCEED);
    const CoreIDs spawns = Player().Account.LureSpawns();
    const NetMissionAccept first{0, 0, 0, "", spawns[0]};
    const CoreID mission = MissionLookups::GetMission(first.CID)->ID();
    EXPECT_EQ(CodeOf(NetMissionAccept{0, 0, 0, "", spawns[3]}), ErrorCode::ERROR_MISSION_ALREADY_EXPIRED);
    EXPECT_EQ(CodeOf(NetMissionAccept{0, 0, 0, "", mission}), ErrorCode::ERROR_MISSION_LURE_ENTITY_NOT_FOUND);
    TestClient other(Server);
    other.LogIn();
    EXPECT_EQ(other.Ask(first).errorCode, ErrorCode::ERROR_MISSION_LURE_ENTITY_NOT_FOUND);
    PassTime(90);
    EXPECT_EQ(CodeOf(NetMissionAccept{0, 0, 0, "", spawns[1]}), ErrorCode::SUCCEED) << "for a clock that is fast";

    ASSERT_EQ(CodeOf(first), ErrorCode::SUCCEED);
    EXPECT_EQ(CodeOf(End(first, EBattleResult::Success, 3)), ErrorCode::SUCCEED);
    EXPECT_EQ(CodeOf(End(first, EBattleResult::Success, 3)), ErrorCode::SUCCEED);
    EXPECT_TRUE(WasRewarded(mission));
    EXPECT_EQ(CodeOf(first), ErrorCode::ERROR_MISSION_LURE_ENTITY_NOT_FOUND);
}

TEST_F(CaptureMissions, AMissionsAlienIsCaughtOnce)
{
    auto& mission = Server->Records.Make<CoreObjects::MissionEntity>();
    mission.Template(320000);
    Player().Account.MissionAssignBackpack({mission.ID()});
    const NetMissionAccept alien{0, 0, 0, "", mission.ID()};
    ASSERT_EQ(CodeOf(alien), ErrorCode::SUCCEED);
    EXPECT_EQ(CodeOf(End(alien, EBattleResult::Success, 1)), ErrorCode::SUCCEED);
    EXPECT_EQ(CodeOf(alien), ErrorCode::ERROR_MISSION_ALIEN_CPATURED);
}

TEST_F(CaptureMissions, AWinCostsAtLeastOneShot)
{
    const NetMissionAccept alien = AlienThatIs(true);
    const int points = Client.Account().ActionPoint();
    ASSERT_EQ(CodeOf(alien), ErrorCode::SUCCEED);
    EXPECT_EQ(CodeOf(End(alien, EBattleResult::Success, 0)), ErrorCode::SUCCEED);
    EXPECT_EQ(Client.Account().ActionPoint(), points - 1);
}
