#include "server/map/player_places.h"

#include "datacenters/game_config.h"
#include "datacenters/mission_lookups.h"
#include "geo/place_finder.h"
#include "geo/place_json.h"
#include "geo/spawn_drawing.h"
#include "server/game_server.h"
#include "server/hooks.h"
#include "server/map/server_cells.h"
#include "server/requests.h"

using WLClient::ErrorCode;

namespace {

struct PlaceUse
{
    static constexpr std::string_view Kind = "place use";
    std::string Place;
    std::string Slots; // As PlaceJson writes them.
    std::int64_t Until;
};

// In the order of time.
struct PlaceUseEnd
{
    static constexpr std::string_view Kind = "place use end";
    std::int64_t Until;
    std::int64_t Player;
    std::string Place;

    StateKey Key() const { return {Until, Player, Place}; }
};

void RememberEnd(ServerPlayer& player, const PlaceUse& use)
{
    const PlaceUseEnd end{use.Until, player.ID(), use.Place};
    player.Server.State.Put(end.Key(), end);
}

// Earlier versions stored uses without their ends.
void AddMissingEnds(GameServer& server)
{
    for (auto& [id, player] : server.Accounts.All())
        for (const PlaceUse& use : server.State.All<PlaceUse>(id))
            RememberEnd(player, use);
}
ON_SERVER_START(AddMissingEnds);

// A supply's cooldown has its own end time, possibly past midnight.
std::int64_t UsedUntil(const CGameData& slot) { return slot.Custom.IntValue ? slot.Custom.IntValue : slot.DueDate; }

struct PlaceUseExpiry
{
    explicit PlaceUseExpiry(GameServer&) {}
    double NextCheck = 0;
};

// Within a second, as they tell where a player was.
void DropEndedPlaceUses(GameServer& server)
{
    constexpr double CheckInterval = 1;
    constexpr std::size_t AtOnce = 100;
    double& nextCheck = server.Service<PlaceUseExpiry>().NextCheck;
    if (server.Now() < nextCheck)
        return;
    nextCheck = server.Now() + CheckInterval;
    for (const PlaceUseEnd& end : server.State.First<PlaceUseEnd>({}, AtOnce)) {
        if (end.Until > server.UtcSeconds())
            return;
        server.State.Erase<PlaceUseEnd>(end.Key());
        const StateKey use{end.Player, end.Place};
        if (const auto found = server.State.Find<PlaceUse>(use); found && found->Until <= end.Until) // Not used again.
            server.State.Erase<PlaceUse>(use);
    }
}
ON_SERVER_STEP(DropEndedPlaceUses);

} // namespace

void DrawPlace(ServerPlayer& player, CPlace& place)
{
    const std::int64_t now = player.Server.UtcSeconds();
    if (const auto use = player.Server.State.Find<PlaceUse>({player.ID(), place.ID}))
        PlaceJson::ReadSlots(place, use->Slots);
    for (const PlaceJson::SlotKey& key : PlaceJson::Slots)
        if (auto& slot = place.*key.Slot; slot && UsedUntil(*slot) <= now)
            slot.reset();
    const SpawnDrawing::SeedTimes seeds = SpawnDrawing::SeedTimesAt(now);
    SpawnDrawing::ResetGameData(place, seeds, now);
    if (place.PlayableLocationsType == EPlayableLocationsType::Branch)
        SpawnDrawing::DrawBosses(place, seeds, now);
}

void SavePlace(ServerPlayer& player, const CPlace& place)
{
    PlaceUse use{place.ID, PlaceJson::WriteSlots(place), 0};
    for (const PlaceJson::SlotKey& key : PlaceJson::Slots)
        if (const auto& slot = place.*key.Slot)
            use.Until = std::max(use.Until, UsedUntil(*slot));
    player.Server.State.Put({player.ID(), place.ID}, use);
    RememberEnd(player, use);
}

std::optional<CPlace> FindPlaceIfAny(ServerPlayer& player, std::string_view placeID)
{
    std::vector<CPlace> places = player.Server.Service<ServerCells>().Places(Geo::CellOfPlace(placeID));
    const auto place = std::ranges::find(places, placeID, &CPlace::ID);
    if (place == places.end())
        return std::nullopt;
    DrawPlace(player, *place);
    return *place;
}

CPlace FindPlace(ServerPlayer& player, std::string_view placeID)
{
    const std::optional<CPlace> place = FindPlaceIfAny(player, placeID);
    RefuseUnless(place.has_value(), ErrorCode::ERROR_MAP_DATA_RELOAD);
    return *place;
}

CPlace ReachPlace(ServerPlayer& player, LatLng position, std::uint64_t cellID, std::string_view placeID)
{
    constexpr double Slack = 30; // Metres. The client measures from the avatar, which trails behind the position.
    RefuseUnless(position.IsValid(), ErrorCode::ERROR_MAP_DATA_EXCEPTION);
    const CPlace place = FindPlace(player, placeID);
    RefuseUnless(place.CellID == cellID, ErrorCode::ERROR_MAP_DATA_RELOAD);
    RefuseUnless(Geo::Distance(position, place.Point) <= KSGameConfigDataCenter::GConfig().AgentCircle() + Slack,
                 ErrorCode::ERROR_MAP_DISTANCE_EXCEED);
    return place;
}

CGameData& OfferedSlot(ServerPlayer& player, CPlace& place, const CoreID& missionID)
{
    const auto offers = [&](const std::optional<CGameData>& slot) {
        return slot && std::ranges::find(slot->CoreIDs, missionID) != slot->CoreIDs.end();
    };
    if (offers(place.Permanent))
        return *place.Permanent;
    if (offers(place.Bounty))
        return *place.Bounty;
    if (offers(place.Alien) && place.PlayableLocationsType == EPlayableLocationsType::Branch)
        return *place.Alien; // A boss stays all day.

    const auto* const card = offers(place.Alien) ? MissionLookups::DisplayAlien(missionID) : nullptr;
    RefuseUnless(card, ErrorCode::ERROR_MISSION_NOT_IN_RANDOM);
    const auto window = SpawnDrawing::AlienWindow::Of(place.Alien->DueDate, card->Appear(), card->Life());
    CheckAlienPresent(player, window.Appear, window.Disappear);
    return *place.Alien;
}

void CheckAlienPresent(const ServerPlayer& player, std::int64_t from, std::int64_t until)
{
    constexpr int Grace = 120; // Seconds: clocks differ, and an alien waits while its engage window is open.
    const std::int64_t now = player.Server.UtcSeconds();
    RefuseUnless(now >= from - Grace && now <= until + Grace, ErrorCode::ERROR_MISSION_ALREADY_EXPIRED);
}
