/*
 * Pays out won card battles and edits the account's JSON text of mission entries.
 */
#include "server/campaign/mission_battles.h"

#include "server/economy/open_chest.h"
#include "server/economy/progress.h"
#include "server/requests.h"

void PayMissionWin(ServerPlayer& player, const CoreObjects::Mission& mission)
{
    const Goods experience{.Experience = mission.Exp()};
    // A reward of 0 means there is no chest, and the experience is granted by itself.
    if (const std::int64_t chest = ScaledReward(player, mission))
        OpenChest(player, chest, experience);
    else
        GrantAndShow(player, experience);
    CountProgress(player, Progress::Win);
}

std::string WithMissionEntry(const std::string& byMission, const CoreID& mission, const nlohmann::json& value)
{
    auto entries = byMission.empty() ? nlohmann::json::object() : nlohmann::json::parse(byMission, nullptr, false);
    // Malformed text parses to a discarded value, not an object, so the request is refused before
    // the stored entries can be overwritten.
    RefuseUnless(entries.is_object(), WLClient::ErrorCode::ERROR_MISSION_RECORD_FAILED_TO_PARSE);
    entries[std::to_string(mission.ID)] = value;
    return entries.dump();
}
