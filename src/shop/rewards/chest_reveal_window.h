// The chest reveal: a chest opens, and each tap draws one reward from it. What a task or a battle pays is shown at
// once, in a summary. Open it through lobby/chest_reveal.h.
#pragma once

#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/audio/sound.h"
#include "lobby/chest_reveal.h"
#include "lobby/goods/card_view.h"
#include "shop/rewards/reward.h"

class UIOpenChest final : public UIGenericWindow, public IChestRevealWindow
{
public:
    static void Describe(auto& type)
    {
        UIGenericWindow::Describe(type);
        type.Field("Animator", &UIOpenChest::m_PlayAnimator);
        type.Field("ChestRoot", &UIOpenChest::m_ChestRoot);
        type.Field("RaceBackdrops", &UIOpenChest::m_RaceBackdrops);
        type.Field("Total", &UIOpenChest::m_TotalText);
        type.Field("Card", &UIOpenChest::m_Card);
        type.Field("Goods", &UIOpenChest::m_Goods);
        type.Field("Name", &UIOpenChest::m_Name);
        type.Field("Rare", &UIOpenChest::m_Rare);
        type.Field("Num", &UIOpenChest::m_Num);
        type.Field("New", &UIOpenChest::m_NewMark);
        type.Field("Held", &UIOpenChest::m_HeldBar);
        type.Field("LevelUp", &UIOpenChest::m_IndicatorObj);
        type.Field("Ability", &UIOpenChest::m_SP_EvoObj);
        type.Field("Tinted", &UIOpenChest::m_Tinted);
        type.Field("ResultRoot", &UIOpenChest::m_ResultRoot);
        type.Field("ResultCell", &UIOpenChest::m_ResultCell);
        type.Field("TapToContinue", &UIOpenChest::m_TapToContinue);
        type.Field("TapToContinueDelay", &UIOpenChest::m_TapToContinueDelaySecs);
        type.Field("OpenSound", &UIOpenChest::m_OpenClip);
        type.Field("DrawSound", &UIOpenChest::m_DrawClip);
        type.Field("SuspenseSound", &UIOpenChest::m_SuspenseClip);
        type.Field("MiscSounds", &UIOpenChest::m_MiscAudioClip);
        type.Field("CardSounds", &UIOpenChest::m_CardAudioClip);
        type.Method("OnGUIShowChest", &UIOpenChest::OnGUIShowChest);
        type.Method("OnFaceUp", &UIOpenChest::OnFaceUp);
        type.Method("OnSeen", &UIOpenChest::OnSeen);
    }

    void Assign(const WLClient::SOpenChestResult& result, ChestReveal::Source source) override;

    // A tap: advances to the next reward, and closes the window after the last. It never skips a reward unseen.
    void OnGUIShowChest();

    int Total() const { return m_Total; } // Rewards still in the chest.
    bool CanCloseSummary() const { return m_Phase == Phase::SummaryReady; }

private:
    enum class Phase
    {
        Opening,
        Coming, // A reward is on its way out of the chest, or has just turned up.
        Seen,
        Summary,
        SummaryReady
    };

    const UIReward::Data& Current() const
    {
        return m_Rewards[m_Rewards.size() - 1 - static_cast<std::size_t>(m_Total)];
    }
    std::int64_t HeldBefore(const UIReward::Data& reward) const;
    bool IsNewKind(const UIReward::Data& reward) const;
    Routine CoOpen();
    void Perform();
    // Events of the reward's clip. A tap on the back of a card comes after it has turned: it must not mean "next".
    void OnFaceUp();
    void OnSeen();
    void CountUp();
    Asset<Sound> SoundOf(const UIReward::Data& reward) const;
    Routine CoSummary();

    Ref<Animator> m_PlayAnimator;
    Ref<SceneObject> m_ChestRoot;
    std::vector<Ref<SceneObject>> m_RaceBackdrops; // For the chest types from 12 on.
    Ref<Label> m_TotalText, m_Name, m_Rare, m_Num;
    Ref<UICardInfoVisual> m_Card;
    Ref<UIGoodsIcon> m_Goods; // Everything but cards.
    Ref<UIHeldBar> m_HeldBar;
    Ref<SceneObject> m_NewMark, m_IndicatorObj, m_SP_EvoObj;
    std::vector<Ref<SceneObject>> m_Tinted; // Images and particles that take the rarity's colour.
    Ref<SceneObject> m_ResultRoot;
    Asset<Template> m_ResultCell;
    Ref<Group> m_TapToContinue;
    float m_TapToContinueDelaySecs = 1;
    Asset<Sound> m_OpenClip, m_DrawClip, m_SuspenseClip;
    std::vector<Asset<Sound>> m_MiscAudioClip; // Currencies, materials, chips.
    std::vector<Asset<Sound>> m_CardAudioClip; // By rarity; higher ones use the last.

    std::vector<UIReward::Data> m_Rewards;
    std::vector<UIReward::Data> m_Later; // What the next reveals will show.
    int m_Total = 0;
    Phase m_Phase = Phase::Opening;
    ChestReveal::Source m_Source = ChestReveal::Source::Chest;
    Ref<Animator> m_Chest;
    Tweening m_Count;
};
