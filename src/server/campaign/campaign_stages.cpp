// Campaign stages: each requires the previous one and room in the star chest.
#include "coreobjects/records/battle/battles.h"
#include "datacenters/chests/chest_rules.h"
#include "datacenters/data_center.h"
#include "datacenters/mission_lookups.h"
#include "server/campaign/mission_battles.h"
#include "server/chests/crowns.h"
#include "server/economy/open_chest.h"
#include "server/economy/progress.h"
#include "server/game_server.h"
#include "server/requests.h"

using WLClient::ErrorCode;

namespace {

// Both rules are checked before the fight, and the first one that fails decides the error code the
// client gets.
void CheckStage(ServerPlayer& player, const MissionAttempt& attempt)
{
    // A stage without previous ids passes straight through. SettleStage writes a record only on a
    // win, so a lost fight doesn't open the next stage.
    for (const CoreID& previous : attempt.Mission.PreviousID())
        RefuseUnless(MissionLookups::GetMissionRecord(previous, player.Account).has_value(),
                     ErrorCode::ERROR_MISSION_PASSED_PREVIOUS_NOT_YET);
    const ChestRules::CrownState chest = ChestRules::CrownsOf(player.Account, player.Server.UtcSeconds()).State;
    // AddCrown adds nothing to a full or claimed chest, so such a chest blocks the stage, with a
    // separate code for each case.
    RefuseUnless(chest != ChestRules::CrownState::Full, ErrorCode::ERROR_CHEST_CAN_RECEIVE);
    RefuseUnless(chest != ChestRules::CrownState::Claimed, ErrorCode::ERROR_MISSION_FAILED_TO_ACCPET);
}

void SettleStage(ServerPlayer& player, const MissionOutcome& outcome)
{
    constexpr int MaxStars = 3;
    if (!outcome.IsWin())
        return;
    const auto record = MissionLookups::GetMissionRecord(outcome.ID, player.Account);
    // A missing or empty record counts as 1 star, and a replay can't lower the result: with 2
    // stored, a win with 1 star stays at 2.
    const int best = record && !record->empty() ? record->front() : 1;
    const int stars = std::max(best, outcome.Custom(CoreObjects::EMissionCustomKey::Star, MaxStars));
    player.Account.MissionRecord(
        WithMissionEntry(player.Account.MissionRecord(), outcome.ID, nlohmann::json::array({stars})));
    AddCrown(player);

    // The record was looked up before the new entry was written, so it still tells a first win
    // from a replay.
    if (!record) {
        const auto* const battle = ResolveID<CoreObjects::Battle>(outcome.Mission.Battle().First());
        if (battle && !battle->FirstReward().empty())
            OpenChest(player, battle->FirstReward().First().ID);
        CountProgress(player, Progress::Campaign);
    }
    PayMissionWin(player, outcome.Mission);
}
MISSION_KIND(Campaign, CheckStage, SettleStage);

} // namespace
