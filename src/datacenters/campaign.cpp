#include "datacenters/campaign.h"

#include "coreobjects/records/battle/battles.h"
#include "datacenters/chests/chest_config.h"
#include "datacenters/chests/chest_odds.h"
#include "datacenters/game_config.h"
#include "datacenters/json_text.h"

#include <algorithm>
#include <array>

namespace KSGameTools {

using CoreObjects::Mission;
using KSChestConfigDataCenter::SChestConfig;

static CoreID RewardOfStage(const Mission& stage)
{
    const auto* const battle = ResolveID<CoreObjects::Battle>(stage.Battle().First());
    return battle ? battle->Reward().First() : CoreID::Empty;
}

static bool HasRecord(const JsonText& missionRecords, const Mission& stage)
{
    return missionRecords[std::to_string(stage.SerialNumber())].Exists();
}

// Counts are listed from legendary down; the highest rarity that the best stage has decides.
static bool HasAsManyOfTopRarity(const std::array<int, 4>& stage, const std::array<int, 4>& best)
{
    for (std::size_t i = 0; i < best.size(); ++i) {
        if (best[i] >= 1)
            return stage[i] >= best[i];
    }
    return false;
}

static bool HasBetterReward(const SChestConfig& later, const SChestConfig& best, eGetToppestCampaignType type)
{
    switch (type) {
    case eGetToppestCampaignType::Resource:
        return later.ResourceMin + later.ResourceMax > best.ResourceMin + best.ResourceMax;
    case eGetToppestCampaignType::Stone:
        return later.StoneMin + later.StoneMax > best.StoneMin + best.StoneMax;
    case eGetToppestCampaignType::CardRarity:
        return HasAsManyOfTopRarity({later.Legendary, later.Epic, later.Rare, later.Normal},
                                    {best.Legendary, best.Epic, best.Rare, best.Normal});
    case eGetToppestCampaignType::Chip:
        return HasAsManyOfTopRarity({later.Legendary_NumMax, later.Epic_NumMax, later.Rare_NumMax, later.Normal_NumMax},
                                    {best.Legendary_NumMax, best.Epic_NumMax, best.Rare_NumMax, best.Normal_NumMax});
    case eGetToppestCampaignType::AlienMaterial:
    case eGetToppestCampaignType::WeanponMaterial:
        break;
    }
    return true; // For materials the latest stage is recommended.
}

// Whether its chest holds the material, or a simpler one that it is made of.
static bool HelpsToGet(const Mission& stage, const CoreObjects::Item& material)
{
    const auto* const chest = ResolveID<CoreObjects::ChestConfig>(RewardOfStage(stage));
    return chest && std::ranges::any_of(ChestOdds::Of(*chest).Materials, [&](const ChestOdds::Material& held) {
               return held.Type == material.Type() && held.Rarity <= material.MaterialRarity();
           });
}

CoreID CampaignMissionBeginCID()
{
    return {std::string(Mission::Category), KSGameConfigDataCenter::GConfig().MissionCampaignStartID()};
}

std::vector<Mission*> CampaignStages()
{
    std::vector<Mission*> stages;
    Mission* stage = ResolveID<Mission>(CampaignMissionBeginCID());
    // Stops at a cycle.
    while (stage && RewardOfStage(*stage) != CoreID::Empty && std::ranges::count(stages, stage) == 0) {
        stages.push_back(stage);
        stage = ResolveID<Mission>(stage->NextID().First());
    }
    return stages;
}

int NumberOfPasses(const CoreObjects::Account& account)
{
    const JsonText records(account.MissionRecord());
    return static_cast<int>(
        std::ranges::count_if(CampaignStages(), [&](const Mission* stage) { return HasRecord(records, *stage); }));
}

bool IsUnlockPvp(const CoreObjects::Account& account)
{
    return NumberOfPasses(account) >= KSGameConfigDataCenter::GConfig().PvPLock();
}

CoreID GetProgress(const CoreObjects::Account& account)
{
    const JsonText records(account.MissionRecord());
    CoreID last = CampaignMissionBeginCID();
    for (const Mission* const stage : CampaignStages())
        if (HasRecord(records, *stage))
            last = stage->ID();
    return last;
}

Mission* GetToppestCampaignByType(const CoreObjects::Account& account, eGetToppestCampaignType type, bool onlyCompleted,
                                  const CoreObjects::Item* material)
{
    const std::vector<Mission*> stages = CampaignStages();
    const JsonText records(account.MissionRecord());
    const auto isCleared = [&](std::size_t i) { return HasRecord(records, *stages[i]); };
    const auto reward = [&](std::size_t i) {
        return KSChestConfigDataCenter::GetChestConfig(RewardOfStage(*stages[i]));
    };

    std::optional<std::size_t> best;
    for (std::size_t i = 0; i < stages.size(); ++i) {
        if (i > 0 && !isCleared(i) && (onlyCompleted || !isCleared(i - 1)))
            break;
        if ((!material || HelpsToGet(*stages[i], *material)) &&
            (!best || HasBetterReward(reward(i), reward(*best), type)))
            best = i;
    }
    return best ? stages[*best] : nullptr;
}

} // namespace KSGameTools
