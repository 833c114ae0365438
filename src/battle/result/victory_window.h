// The victory window: the stars of a campaign stage, and what the victory earns.
#pragma once

#include "battle/result/battle_reward.h"
#include "engine/audio/sound.h"

class ResultReport;
namespace CoreObjects {
class Mission;
}

class KSUIBattleResultWin final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Music", &KSUIBattleResultWin::m_BGM);
        type.Field("Stars", &KSUIBattleResultWin::m_Stars);
        type.Field("LitStars", &KSUIBattleResultWin::m_StartAnimations);
        type.Field("StarSound", &KSUIBattleResultWin::m_StarSound);
        type.Field("FirstClearSprites", &KSUIBattleResultWin::m_FirstWinSprites);
        type.Field("Reward", &KSUIBattleResultWin::m_Reward);
        type.Field("Trophies", &KSUIBattleResultWin::m_Trophies);
    }

    void Show(const ResultReport& report, const CoreObjects::Mission* mission);
    Routine ShowStars(int stars);
    UIBattleTrohyReward& Trophies() const { return *m_Trophies; }

private:
    void AddFirstClearReward(const CoreID& chest);

    Asset<Sound> m_BGM, m_StarSound;
    Ref<SceneObject> m_Stars;
    std::vector<Ref<SceneObject>> m_StartAnimations;
    std::vector<Asset<Texture>> m_FirstWinSprites; // Stones, then legendary, epic and rare cards.
    Ref<UIBattleReward> m_Reward;
    Ref<UIBattleTrohyReward> m_Trophies;
};
