#include "coreobjects/records/player/player_entities.h"
#include "datacenters/data_center.h"
#include "datacenters/lures.h"
#include "datacenters/mission_lookups.h"
#include "geo/place_json.h"
#include "geo/spawn_drawing.h"
#include "geo/tile_id.h"
#include "server/map/player_places.h"
#include "server/requests.h"
#include "tests/server/map/served_map_test.h"

using namespace WLClient;

namespace {

struct PlaceUse
{
    static constexpr std::string_view Kind = "place use";
};

struct PlaceUseEnd
{
    static constexpr std::string_view Kind = "place use end";
};

struct MapRequests : ServedMapTest
{
    static NetSupplyReceive PickUp(const CPlace& place)
    {
        return {place.Point.Lat, place.Point.Lng, place.CellID, place.ID};
    }
};

} // namespace

TEST_F(MapRequests, TwoPlayersSeeTheSameAliensAndOneIsAlwaysNearTheStart)
{
    TestClient other(Server);
    other.LogIn();
    const std::vector<CPlace> mine = PlacesAround(Client, Start), theirs = PlacesAround(other, Start);
    ASSERT_EQ(PlaceJson::WriteCell(mine), PlaceJson::WriteCell(theirs));
    for (int minute = 0; minute < 24 * 60; minute += 47, PassTime(47 * 60)) {
        int present = 0;
        for (const CPlace& place : mine) {
            if (place.PlayableLocationsType != EPlayableLocationsType::Alien || Geo::Distance(place.Point, Start) > 130)
                continue;
            const CPlace drawn = Drawn(Client, place);
            ASSERT_EQ(drawn.Alien->CoreIDs, Drawn(other, place).Alien->CoreIDs);
            ASSERT_EQ(drawn.Alien->CoreIDs, FindPlace(Player(), place.ID).Alien->CoreIDs);
            present += IsPresent(drawn);
        }
        EXPECT_GT(present, 0) << "minute " << minute;
    }
}

TEST_F(MapRequests, RefusesInvalidPositionsCellsAndPlaces)
{
    EXPECT_EQ(CodeOf(NetEnterMaps{91, 0}), ErrorCode::ERROR_MAP_DATA_EXCEPTION);
    EXPECT_EQ(CodeOf(NetEnterMaps{0, std::nan("")}), ErrorCode::ERROR_MAP_DATA_EXCEPTION);
    EXPECT_EQ(PlaceJson::ReadCell(7, Client.Ask(NetGetCells{{7}}).cellID2Info.at(7)).Status, PlaceJson::NonexistenKey);
    CPlace unknown;
    EXPECT_EQ(PlaceJson::ReadSlots(unknown, Client.Ask(NetGetPlaces{{{7, {"x"}}}}).placeID2Info.at("x")),
              PlaceJson::NonexistenKey);
}

TEST_F(MapRequests, ASupplyPaysOnceUntilItHasRecovered)
{
    const CPlace supply = Nearest(EPlayableLocationsType::Supply);
    NetSupplyReceive unknown = PickUp(supply), fromAfar = PickUp(supply);
    unknown.placeID += "x";
    fromAfar.latitude += 0.002;
    EXPECT_EQ(CodeOf(unknown), ErrorCode::ERROR_MAP_DATA_RELOAD);
    EXPECT_EQ(CodeOf(fromAfar), ErrorCode::ERROR_MAP_DISTANCE_EXCEED);
    EXPECT_EQ(CodeOf(PickUp(Nearest(EPlayableLocationsType::Branch))), ErrorCode::ERROR_MAP_DATA_EXCEPTION);

    PassTime(Day - 100); // The recovery lasts past midnight and across a restart.
    const int before = Client.Account().ActionPoint();
    EXPECT_EQ(CodeOf(PickUp(supply)), ErrorCode::SUCCEED);
    EXPECT_EQ(Client.Account().ActionPoint(), before + 10);
    EXPECT_EQ(Drawn(Client, supply).Reward->Custom.IntValue, Server->UtcSeconds() + 300);
    PassTime(200);
    Restart();
    EXPECT_EQ(CodeOf(PickUp(supply)), ErrorCode::ERROR_SUPPLY_RECEIVED);

    TestClient other(Server);
    other.LogIn();
    EXPECT_EQ(other.Ask(PickUp(supply)).errorCode, ErrorCode::SUCCEED);
    PassTime(100);
    EXPECT_EQ(CodeOf(PickUp(supply)), ErrorCode::SUCCEED);
    EXPECT_EQ(Server->State.Count<PlaceUse>(), 2u);
    Server->State.Erase<PlaceUseEnd>({}); // As in the database of an earlier version.
    Restart();
    PassTime(300);
    Server.Step();
    EXPECT_EQ(Server->State.Count<PlaceUse>(), 0u) << "where a player was is forgotten";
}

TEST_F(MapRequests, WhatAPlayerHasUsedLastsUntilItsSlotIsDue)
{
    CPlace branch = FindPlace(Player(), Nearest(EPlayableLocationsType::Branch).ID);
    EXPECT_THROW(OfferedSlot(Player(), branch, {"Mission", 310010}), Refusal);
    const CoreID bounty = branch.Bounty->CoreIDs.at(1);
    OfferedSlot(Player(), branch, bounty).Custom.CIDs.push_back(bounty);
    SavePlace(Player(), branch);
    EXPECT_EQ(Drawn(Client, branch).Bounty->Custom.CIDs, std::vector{bounty});
    PassTime(Day);
    EXPECT_TRUE(Drawn(Client, branch).Bounty->Custom.CIDs.empty());
}

TEST_F(MapRequests, EachLureBringsItsGuaranteedRarityAndOnlyThoseThatItNames)
{
    for (const auto* const lure : SheetRows<CoreObjects::Lure>()) {
        const auto promised = Lures::RowsByRarity(*lure);
        for (int use = 0; use < 200; ++use) {
            Player().Account.LureSpawns({});
            Grant(Player(), {.Things = {{lure->ID(), 1}}});
            const auto& owned = *Server->Records.FindByTemplate<CoreObjects::LureEntity>(
                Player().Account.LureBackpack(), lure->SerialNumber());
            ASSERT_EQ(CodeOf(NetUseLure{owned.SerialNumber()}), ErrorCode::SUCCEED);
            int highest = 0;
            for (const CoreID& spawn : Player().Account.LureSpawns()) {
                const CoreID mission = MissionLookups::GetMission(spawn)->ID();
                const int rarity = MissionLookups::DisplayAlien(mission)->Rarity();
                EXPECT_TRUE(promised.contains(rarity)) << lure->SerialNumber();
                highest = std::max(highest, rarity);
            }
            ASSERT_GE(highest, lure->Rarity()) << lure->SerialNumber() << ", use " << use;
        }
    }
}

TEST_F(MapRequests, ALureBringsAnAlienForEachIntervalAndReplacesTheOneBefore)
{
    const CoreID common{"Lure", 570010}; // 900 s, an alien every 180.
    Grant(Player(), {.Things = {{common, 2}}});
    const std::int64_t owned = Player().Account.LureBackpack().First().ID;
    EXPECT_EQ(CodeOf(NetUseLure{owned - 1}), ErrorCode::ERROR_MISSION_LURE_ENTITY_NOT_FOUND);
    EXPECT_EQ(CodeOf(NetUseLure{owned}), ErrorCode::SUCCEED);
    EXPECT_EQ(Client.Account().LureCurrentExpire(), Server->UtcSeconds() + 900);
    ASSERT_EQ(Client.Account().LureSpawns().size(), 6u);
    for (const CoreID& spawn : Player().Account.LureSpawns())
        EXPECT_EQ(MissionLookups::GetMission(spawn)->Type(), CoreObjects::EMissionType::Lure);

    PassTime(200);
    EXPECT_EQ(CodeOf(NetUseLure{owned}), ErrorCode::SUCCEED);
    EXPECT_EQ(Client.Account().LureSpawns().size(), 7u) << "the alien that is there stays";
    EXPECT_EQ(CodeOf(NetUseLure{owned}), ErrorCode::ERROR_MISSION_LURE_ENTITY_NOT_FOUND);
}
