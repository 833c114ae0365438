// Accepting a mission and resolving it. What differs between the types of missions: see mission_kinds.h.
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/mission_lookups.h"
#include "server/game_server.h"
#include "server/map/player_places.h"
#include "server/missions/mission_kinds.h"
#include "server/requests.h"

using WLClient::ErrorCode;

namespace {

// Stored under the player's ID, so accepting another mission overwrites it.
struct AcceptedMission
{
    static constexpr std::string_view Kind = "accepted mission";
    CoreID ID;
    // The row's serial, kept so that the mission can be resolved without the entity that stood for
    // it.
    std::int64_t Mission;
    std::string Place;
    std::int64_t SlotDueDate;
    bool IsResolved;
};

// The row behind an id that the client names: a row itself, or one of the player's own entities.
const CoreObjects::Mission& OwnMission(const ServerPlayer& player, const CoreID& id)
{
    const auto listed = [&id](const CoreIDs& list) { return std::ranges::count(list, id) > 0; };
    if (id.Category == CoreObjects::LureSpawnEntity::Category) {
        RefuseUnless(listed(player.Account.LureSpawns()), ErrorCode::ERROR_MISSION_LURE_ENTITY_NOT_FOUND);
    } else if (id.Category == CoreObjects::MissionEntity::Category) {
        RefuseUnless(listed(player.Account.MissionAssignBackpack()), ErrorCode::ERROR_MISSION_NOT_FOUND_IN_BACKPACK);
    } else if (id.Category == CoreObjects::EventEntity::Category) {
        RefuseUnless(listed(player.Account.MissionEventBackpack()), ErrorCode::ERROR_MISSION_EVENT_ENTITY_NOT_FOUND);
    } else {
        // A row belongs to no player, so it only has to exist.
        RefuseUnless(id.Category == CoreObjects::Mission::Category, ErrorCode::ERROR_MISSION_CATEGORY_EXCEPTION);
        RefuseUnless(player.Server.Records.contains(id), ErrorCode::ERROR_MISSION_STATIC_NOT_FOUND);
    }
    const CoreObjects::Mission* const mission = MissionLookups::GetMission(id);
    RefuseUnless(mission, ErrorCode::ERROR_MISSION_STATIC_NOT_FOUND);
    return *mission;
}

// The type must be registered and the mission must have a battle. Accepting and resolving both go
// through this.
const MissionKind& KindOf(const CoreObjects::Mission& mission)
{
    const MissionKind* const kind = MissionKind::Find(mission.Type());
    RefuseUnless(kind && !mission.Battle().empty(), ErrorCode::ERROR_MISSION_TYPE_EXCEPTION);
    return *kind;
}

WLClient::NetMissionAcceptAck AcceptMission(ServerPlayer& player, const WLClient::NetMissionAccept& request)
{
    const CoreObjects::Mission& mission = OwnMission(player, request.CID);
    // Declared outside the block because the slot is obtained from it and is still used after the
    // block.
    CPlace place;
    const CGameData* slot = nullptr;
    if (!request.placeID.empty()) {
        place = ReachPlace(player, {request.latitude, request.longitude}, request.cellID, request.placeID);
        slot = &OfferedSlot(player, place, request.CID);
    }
    // A refusal is thrown before anything is stored, so the mission accepted earlier remains.
    KindOf(mission).Check(player, {request.CID, mission, slot});
    // Without a place, the stored name is empty and the due date 0, and the later report must
    // leave its place empty too.
    player.Server.State.Put(player.ID(), AcceptedMission{request.CID, mission.SerialNumber(), request.placeID,
                                                         slot ? slot->DueDate : 0, false});
    return {ErrorCode::SUCCEED, request.CID};
}
SERVE(AcceptMission);

WLClient::NetMissionResolveAck ResolveMission(ServerPlayer& player, const WLClient::NetMissionResolve& request)
{
    auto accepted = player.Server.State.Find<AcceptedMission>(player.ID());
    // The report must name the same ID and the same place as the accepted request, or it is
    // refused before any reward.
    RefuseUnless(accepted && accepted->ID == request.CID && accepted->Place == request.placeID,
                 ErrorCode::ERROR_MISSION_CACHE_EXCEPTION);
    // exchange returns the old flag: false on the first report, which settles the mission, and
    // true on a repeated one, which goes straight to the answer.
    if (!std::exchange(accepted->IsResolved, true)) {
        const auto* const mission = CoreObjects::Mission::Resolve(accepted->Mission);
        RefuseUnless(mission, ErrorCode::ERROR_MISSION_STATIC_NOT_FOUND); // The tables have changed since.
        KindOf(*mission).Settle(player, {request.CID, *mission, request, accepted->SlotDueDate});
        // The flag has changed only in the local copy so far. If Settle throws, this line isn't
        // reached and the stored mission stays unresolved. Settle gets the due date from the time
        // of accepting, so ChangeSlot can notice a reroll.
        player.Server.State.Put(player.ID(), *accepted);
    }
    return {ErrorCode::SUCCEED, request.CID, {}};
}
SERVE(ResolveMission);

} // namespace
