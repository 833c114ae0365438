/*
 * Both functions read one table, s_Levels, which is keyed by player level and mission type and
 * built from the LevelLinear rows. GetLinearReward() uses the level from GetLinearLevel() as an
 * offset from its source.
 */
#include "datacenters/level_scaling.h"

#include "base/log.h"
#include "datacenters/data_center.h"

#include <map>

namespace KSLevelLinearDataCenter {

using CoreObjects::EMissionType;

static SheetIndex s_Levels([] {
    std::map<std::pair<int, EMissionType>, int> levels;
    for (const auto* const row : SheetRows<CoreObjects::LevelLinear>()) {
        levels[{row->PlayerLevel(), EMissionType::Alien}] = row->AlienLevel();
        levels[{row->PlayerLevel(), EMissionType::Bounty}] = row->BountyLevel();
        levels[{row->PlayerLevel(), EMissionType::Lure}] = row->LureLevel();
    }
    return levels;
});

int GetLinearLevel(int playerLevel, EMissionType type, int sourceLevel)
{
    const auto found = s_Levels->find({playerLevel, type});
    return found == s_Levels->end() ? sourceLevel : found->second;
}

CoreID GetLinearReward(int playerLevel, EMissionType type, const CoreID& sourceReward)
{
    if (!s_Levels->contains({playerLevel, type}))
        return sourceReward;
    // The source stands for level 1, hence the minus one: source ID 500 at linear level 7 becomes
    // 506. That row may not exist, so it is checked before it is handed out.
    const CoreID reward{sourceReward.Category, sourceReward.ID + GetLinearLevel(playerLevel, type, 1) - 1};
    if (CoreObjectManager::Current().contains(reward))
        return reward;
    Log::Error("[KSLevelLinearDataCenter::_GetLinearReward] reward core id not found, reward:" + reward.CombinedID());
    return sourceReward;
}

} // namespace KSLevelLinearDataCenter
