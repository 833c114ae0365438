/*
 * Registers the checks and rewards of each mission type at startup for lookup by type, and gives
 * the settling code bounded access to the client's report and to the slot that offered the
 * mission.
 */
#include "server/missions/mission_kinds.h"

#include "datacenters/mission_lookups.h"
#include "geo/place_json.h"
#include "server/map/player_places.h"
#include "server/server_player.h"

namespace {

std::map<CoreObjects::EMissionType, MissionKind>& MissionKinds()
{
    // Built on first use, because registrations in other source files run during static
    // initialization, in no fixed order among files.
    static std::map<CoreObjects::EMissionType, MissionKind> kinds;
    return kinds;
}

} // namespace

bool MissionKind::Register(CoreObjects::EMissionType type, MissionKind kind)
{
    // emplace keeps the first kind, so a second one for the same type is an error at startup.
    if (!MissionKinds().emplace(type, kind).second)
        throw std::logic_error("two kinds serve mission type " + std::to_string(static_cast<int>(type)));
    return true;
}

const MissionKind* MissionKind::Find(CoreObjects::EMissionType type)
{
    const auto found = MissionKinds().find(type);
    return found == MissionKinds().end() ? nullptr : &found->second;
}

int MissionOutcome::Custom(CoreObjects::EMissionCustomKey key, int maximum) const
{
    const auto found = Report.custom.find(key);
    // With a maximum of 3, a reported 7 counts as 3 and a reported -2 as 0.
    return found == Report.custom.end() ? 0 : std::clamp(found->second, 0, maximum);
}

void MissionOutcome::ChangeSlot(ServerPlayer& player, const std::function<void(CCustomData&)>& change) const
{
    std::optional<CPlace> place = Report.placeID.empty() ? std::nullopt : FindPlaceIfAny(player, Report.placeID);
    if (!place)
        return;
    // The due date and the ID must both match, which tells the slot from one rerolled since. Only
    // the first match is changed.
    for (const PlaceJson::SlotKey& key : PlaceJson::Slots)
        if (auto& slot = *place.*key.Slot;
            slot && slot->DueDate == SlotDueDate && std::ranges::count(slot->CoreIDs, ID)) {
            change(slot->Custom);
            SavePlace(player, *place);
            return;
        }
}

std::int64_t ScaledReward(const ServerPlayer& player, const CoreObjects::Mission& mission)
{
    return MissionLookups::ScaledReward(mission, player.Account).ID;
}
