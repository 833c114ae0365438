// Map requests: the cells and places around a player, supplies and lures.
#include "coreobjects/records/items.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/game_config.h"
#include "datacenters/lures.h"
#include "geo/place_json.h"
#include "geo/spawn_drawing.h"
#include "server/economy/goods.h"
#include "server/economy/open_chest.h"
#include "server/economy/progress.h"
#include "server/game_server.h"
#include "server/map/player_places.h"
#include "server/map/server_cells.h"
#include "server/requests.h"

using WLClient::ErrorCode;

namespace {

// An answer's byte budget for JSON. A frame holds 64 KB, and a status for each of the rest has to fit too.
constexpr std::size_t AnswerBudget = 44'000;
constexpr std::size_t MaxCellsAsked = 256, MaxPlacesAsked = 256;

WLClient::NetGetRandomSeedAck ServeSeedTimes(ServerPlayer& player, const WLClient::NetGetRandomSeed&)
{
    return {ErrorCode::SUCCEED, SpawnDrawing::SeedTimesAt(player.Server.UtcSeconds())};
}
SERVE(ServeSeedTimes);

WLClient::NetEnterMapsAck EnterMap(ServerPlayer& player, const WLClient::NetEnterMaps& request)
{
    constexpr double Radius = 1000;
    const LatLng position{request.latitude, request.longitude};
    RefuseUnless(position.IsValid(), ErrorCode::ERROR_MAP_DATA_EXCEPTION);
    WLClient::NetEnterMapsAck answer{};
    for (const Geo::TileID cell : Geo::TilesAround(position, Radius, Geo::CellZoom)) {
        answer.cellIDs.push_back(Geo::CellID(cell));
        player.Server.Service<ServerCells>().Load(player, cell); // Prefetch: the client requests it next.
        if (answer.cellIDs.size() == MaxCellsAsked)              // Cells are small near the poles.
            break;
    }
    return answer;
}
SERVE(EnterMap);

WLClient::NetGetCellsAck SendCells(ServerPlayer& player, const WLClient::NetGetCells& request)
{
    RefuseUnless(request.cellIDs.size() <= MaxCellsAsked, ErrorCode::ERROR_MAP_DATA_EXCEPTION);
    WLClient::NetGetCellsAck answer{};
    std::size_t size = 0;
    for (const std::uint64_t id : request.cellIDs) {
        const auto cell = Geo::CellTile(id);
        const auto json = cell ? player.Server.Service<ServerCells>().Load(player, *cell) : std::nullopt;
        if (json && (size += json->size()) <= AnswerBudget)
            answer.cellID2Info[id] = *json;
        else
            answer.cellID2Info[id] = PlaceJson::WriteStatus(cell ? PlaceJson::Waiting : PlaceJson::NonexistenKey);
    }
    return answer;
}
SERVE(SendCells);

WLClient::NetGetPlacesAck SendPlaces(ServerPlayer& player, const WLClient::NetGetPlaces& request)
{
    std::size_t asked = 0;
    for (const auto& [cellID, placeIDs] : request.placeIDs)
        asked += std::max<std::size_t>(placeIDs.size(), 1);
    RefuseUnless(asked <= MaxPlacesAsked, ErrorCode::ERROR_MAP_DATA_EXCEPTION);

    WLClient::NetGetPlacesAck answer{};
    for (const auto& [cellID, placeIDs] : request.placeIDs) {
        std::vector<CPlace> places = player.Server.Service<ServerCells>().Places(cellID);
        for (const std::string& id : placeIDs) {
            const auto place = std::ranges::find(places, id, &CPlace::ID);
            if (place != places.end())
                DrawPlace(player, *place);
            answer.placeID2Info[id] = place != places.end() ? PlaceJson::WriteSlots(*place)
                                                            : PlaceJson::WriteStatus(PlaceJson::NonexistenKey);
        }
    }
    return answer;
}
SERVE(SendPlaces);

WLClient::NetSupplyReceiveAck PickUpSupply(ServerPlayer& player, const WLClient::NetSupplyReceive& request)
{
    CPlace place = ReachPlace(player, {request.latitude, request.longitude}, request.cellID, request.placeID);
    RefuseUnless(place.Reward, ErrorCode::ERROR_MAP_DATA_EXCEPTION);
    const int now = player.Server.UtcSeconds();
    RefuseUnless(place.Reward->Custom.IntValue <= now, ErrorCode::ERROR_SUPPLY_RECEIVED);
    place.Reward->Custom.IntValue = now + KSGameConfigDataCenter::GConfig().SupplyRecover();
    SavePlace(player, place);
    OpenChest(player, place.Reward->CoreIDs.at(0).ID);
    CountProgress(player, Progress::Supply);
    return {};
}
SERVE(PickUpSupply);

// A new lure ends the previous one, but aliens that have already spawned stay until they expire.
void DropLureSpawnsNotPresent(ServerPlayer& player)
{
    const int now = player.Server.UtcSeconds();
    for (const auto* spawn : player.Server.Records.AllIn<CoreObjects::LureSpawnEntity>(player.Account.LureSpawns()))
        if (spawn->Spawn() > now || spawn->Expire() <= now) {
            player.Account.LureSpawns(WithoutID(player.Account.LureSpawns(), spawn->ID()));
            player.Server.Records.Remove(*spawn);
        }
}

WLClient::NetUseLureAck StartLure(ServerPlayer& player, const WLClient::NetUseLure& request)
{
    GameServer& server = player.Server;
    const auto* const owned =
        server.Records.FindIn<CoreObjects::LureEntity>(player.Account.LureBackpack(), request.lureID);
    const auto* const lure = owned ? CoreObjects::Lure::Resolve(owned->Template()) : nullptr;
    RefuseUnless(lure, ErrorCode::ERROR_MISSION_LURE_ENTITY_NOT_FOUND);
    Pay(player, {.Things = {{lure->ID(), 1}}}, ErrorCode::ERROR_MISSION_LURE_ENTITY_NOT_FOUND);

    const int now = server.UtcSeconds(), interval = std::max(lure->Interval(), 1);
    player.Account.LureCurrent({lure->ID()});
    player.Account.LureCurrentExpire(now + lure->Duration());
    DropLureSpawnsNotPresent(player);
    const int last = lure->Duration() / interval, guaranteed = server.Random.Between(0, last);
    const std::vector<CoreID> tooCommon = Lures::BelowGuaranteed(*lure);
    for (int i = 0; i <= last; ++i) {
        const int after = i * interval;
        auto& spawn = server.Records.Make<CoreObjects::LureSpawnEntity>();
        spawn.Mission(SpawnDrawing::Gashapon(static_cast<std::int32_t>(server.Random()), lure->Gashapon() + ",1", false,
                                             i == guaranteed ? tooCommon : std::vector<CoreID>()));
        spawn.Spawn(now + after);
        spawn.Expire(now + after + (lure->Expire() > 0 ? lure->Expire() : interval));
        player.Account.LureSpawns(WithID(player.Account.LureSpawns(), spawn.ID()));
    }
    return {};
}
SERVE(StartLure);

} // namespace
