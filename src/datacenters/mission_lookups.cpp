/*
 * Follows links between records: from an entity to its static mission, from a mission to its
 * battle, and from there to a card, a level or a reward. GetMission() and DisplayAlien() log the
 * step at which the chain broke. The level and the reward come from the battle as sources, and
 * KSLevelLinearDataCenter then scales them by the account's level.
 */
#include "datacenters/mission_lookups.h"

#include "base/format.h"
#include "base/log.h"
#include "coreobjects/records/battle/battles.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/data_center.h"
#include "datacenters/level_scaling.h"

#include <nlohmann/json.hpp>

namespace {

// Unlike a plain look-up, never creates an entity that the player doesn't have.
template <class Record> const Record* Existing(const CoreID& id)
{
    return CoreObjectManager::Current().contains(id) ? ResolveID<Record>(id) : nullptr;
}

} // namespace

const CoreObjects::Mission* MissionLookups::GetMission(const CoreID& id)
{
    using namespace CoreObjects;
    const auto fail = [&id](std::string_view why) {
        Log::Error(Format("[KSMissionManager::_GetMission] {0}, cid:{1}", why, id.CombinedID()));
        return nullptr;
    };
    CoreID link = id;
    // An event entity only wraps another link, so it is unwrapped before the other categories are
    // tested. This happens once: an event that links to a second event ends in the category error
    // below.
    if (link.Category == EventEntity::Category) {
        const auto* const event = Existing<EventEntity>(link);
        if (!event || event->Mission().empty())
            return fail("event entity not found");
        link = event->Mission().First();
    }
    // For a plain Mission the link's own ID is already the serial. The entity branches replace it
    // with the serial of their static mission.
    std::int64_t serial = link.ID;
    if (link.Category == MissionEntity::Category) {
        const auto* const entity = Existing<MissionEntity>(link);
        if (!entity)
            return fail("mission entity not found");
        serial = entity->Template();
    } else if (link.Category == LureSpawnEntity::Category) {
        const auto* const spawn = Existing<LureSpawnEntity>(link);
        if (!spawn || spawn->Mission().empty())
            return fail("lure spawn entity not found");
        serial = spawn->Mission().First().ID;
    } else if (link.Category != Mission::Category) {
        return fail("mission category exception");
    }
    const Mission* const mission = Mission::Resolve(serial);
    return mission ? mission : fail("mission static not found");
}

const CoreObjects::Card* MissionLookups::DisplayAlien(const CoreID& missionID)
{
    // The trail grows with each step, and the lambda holds it by reference, so an error shows
    // every ID reached up to the gap.
    std::string trail = Format("mission: {0}", missionID.ID);
    const auto fail = [&trail](std::string_view what) {
        Log::Error(Format("[KSMissionManager::_DisplayAlien] {0} not found, {1}", what, trail));
        return nullptr;
    };
    const auto* const mission = Existing<CoreObjects::Mission>(missionID);
    if (!mission)
        return fail("mission");
    const CoreID battleID = mission->Battle().First();
    if (battleID == CoreID::Empty)
        return nullptr;
    trail += Format(", battle: {0}", battleID.ID);
    const auto* const battle = Existing<CoreObjects::Battle>(battleID);
    if (!battle || battle->Display().empty())
        return fail(battle ? "display" : "battle");
    trail += Format(", display: {0}", battle->Display().First().ID);
    const auto* const card = Existing<CoreObjects::Card>(battle->Display().First());
    return card ? card : fail("card");
}

int MissionLookups::GetMissionTargetLevel(const CoreObjects::Mission* mission, const CoreObjects::Account& account)
{
    const auto* const battle = mission ? Existing<CoreObjects::Battle>(mission->Battle().First()) : nullptr;
    // The card and the level are both read from slot 1, so without a card there the level would
    // mean nothing. A null mission also ends here.
    if (!battle || battle->Card(1).empty())
        return -1;
    return KSLevelLinearDataCenter::GetLinearLevel(account.Level(), mission->Type(), battle->CardLv(1));
}

CoreID MissionLookups::ScaledReward(const CoreObjects::Mission& mission, const CoreObjects::Account& account)
{
    const auto* const battle =
        mission.Battle().empty() ? nullptr : ResolveID<CoreObjects::Battle>(mission.Battle().First());
    if (!battle || battle->Reward().empty())
        return CoreID::Empty;
    return KSLevelLinearDataCenter::GetLinearReward(account.Level(), mission.Type(), battle->Reward().First());
}

std::optional<std::vector<int>> MissionLookups::GetMissionRecord(const CoreID& missionID,
                                                                 const CoreObjects::Account& account)
try {
    // The record is a JSON object with mission IDs as keys, so mission 12 is read from "12". Text
    // that doesn't parse, a missing key and a value that isn't a list all throw, and the caller
    // gets nullopt for each. at() is needed for that, since it throws for an absent key.
    return nlohmann::json::parse(account.MissionRecord()).at(std::to_string(missionID.ID)).get<std::vector<int>>();
} catch (const nlohmann::json::exception&) {
    return std::nullopt;
}
