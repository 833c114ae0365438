// The summary of a match: each side's players and score, then the trophies and rewards of the viewing player.
#pragma once

#include "battle/result/battle_opening.h"
#include "battle/result/battle_reward.h"
#include "engine/audio/sound.h"

class WLBattle;

// One side's score.
class UIBattleResultPlayer final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Scores", &UIBattleResultPlayer::m_Scores);
        type.Field("Mark", &UIBattleResultPlayer::m_MarkPrefab);
        type.Field("Winner", &UIBattleResultPlayer::m_Winner);
    }

    void ResetContent(int goal, int goalFinal, bool win); // A mark for each unit to beat, lit for those that died.

private:
    Ref<SceneObject> m_Scores, m_Winner;
    Asset<Template> m_MarkPrefab; // Its child lights it.
};

class UIBattleResult final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Players", &UIBattleResult::m_Players);
        type.Field("OwnScore", &UIBattleResult::m_OwnScore);
        type.Field("RivalScore", &UIBattleResult::m_RivalScore);
        type.Field("Reward", &UIBattleResult::m_Reward);
        type.Field("Trophies", &UIBattleResult::m_TrophyReward);
        type.Field("Unconfirmed", &UIBattleResult::m_Unconfirmed);
        type.Field("Verdicts", &UIBattleResult::m_Verdicts);
        type.Field("VictoryMusic", &UIBattleResult::m_VictoryClip);
        type.Field("DefeatMusic", &UIBattleResult::m_LoseClip);
        type.Field("DrawMusic", &UIBattleResult::m_DrewClip);
        type.Field("RewardSound", &UIBattleResult::m_RewardClip);
    }

    Routine Show(const WLBattle* battle); // Completes when everything is on the screen.

private:
    void AddRewards(const WLBattle& battle);

    std::vector<Ref<UIBattleOpeningPlayer>> m_Players; // By HUD slot.
    Ref<UIBattleResultPlayer> m_OwnScore, m_RivalScore;
    Ref<UIBattleReward> m_Reward;
    Ref<UIBattleTrohyReward> m_TrophyReward;
    std::vector<Ref<SceneObject>> m_Verdicts; // Won, lost, drawn.
    Ref<SceneObject> m_Unconfirmed;           // Replaces the rewards if the server's result hasn't arrived.
    Asset<Sound> m_VictoryClip, m_LoseClip, m_DrewClip, m_RewardClip;
};
