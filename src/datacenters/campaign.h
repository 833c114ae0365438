// The stages of the campaign, and which has the best rewards.
#pragma once

#include "coreobjects/records/items.h"
#include "coreobjects/records/missions.h"
#include "coreobjects/records/player/account.h"

#include <vector>

namespace KSGameTools {

CoreID CampaignMissionBeginCID();

// In the order of play, up to the first stage without a reward.
std::vector<CoreObjects::Mission*> CampaignStages();

// How many of them the player has cleared.
int NumberOfPasses(const CoreObjects::Account& account);
CoreID GetProgress(const CoreObjects::Account& account); // The last cleared stage; the first stage when none is.

// Whether they are enough to challenge other players' decks on the PVP page. Live matches are never locked.
bool IsUnlockPvp(const CoreObjects::Account& account);

enum class eGetToppestCampaignType
{
    Resource = 0,
    Stone = 1,
    CardRarity = 2,
    AlienMaterial = 3,
    WeanponMaterial = 4,
    Chip = 5
};

// Among the stages that the player has cleared and, unless onlyCompleted, the next one. With a material, only those
// whose chest helps to get it. Null if there is none.
CoreObjects::Mission* GetToppestCampaignByType(const CoreObjects::Account& account, eGetToppestCampaignType type,
                                               bool onlyCompleted, const CoreObjects::Item* material = nullptr);

} // namespace KSGameTools
