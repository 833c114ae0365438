// The defeat window. After a mission it shows the opponent's cards, so that the player can pick a better deck.
#pragma once

#include "battle/result/battle_reward.h"
#include "engine/audio/sound.h"

struct BattleSession;

class KSUIBattleResultLose final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Sound", &KSUIBattleResultLose::m_Sound);
        type.Field("Music", &KSUIBattleResultLose::m_Music);
        type.Field("Enemy", &KSUIBattleResultLose::m_Enemy);
        type.Field("Cards", &KSUIBattleResultLose::m_Cards);
        type.Field("Card", &KSUIBattleResultLose::m_CardPrefab);
        type.Field("Trophies", &KSUIBattleResultLose::m_Trophies);
    }

    void Show(const BattleSession& session);
    UIBattleTrohyReward& Trophies() const { return *m_Trophies; }

private:
    void SetEnemy(const BattleSession& session);

    Asset<Sound> m_Sound, m_Music;
    Ref<SceneObject> m_Enemy; // The cards with their title.
    Ref<SceneObject> m_Cards;
    Asset<Template> m_CardPrefab;
    Ref<UIBattleTrohyReward> m_Trophies;
};
