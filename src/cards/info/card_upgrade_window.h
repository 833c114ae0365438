// Celebrates a card's new level: the copies it used, and up to four stats that have grown.
#pragma once

#include "datacenters/cards/card_stats.h"
#include "engine/animation/animator.h"
#include "engine/audio/sound.h"
#include "engine/core/assets/templates.h"
#include "lobby/goods/card_view.h"
#include "lobby/goods/goods_look.h"
#include "ui/widgets/number_tween.h"

// One stat in the upgrade window, with its new value and the gain counted up from zero.
// UICardUpgradeWindow creates the rows and chooses which stats get one.
class UICardUpgradeAttribute final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Icon", &UICardUpgradeAttribute::m_Icon);
        type.Field("Name", &UICardUpgradeAttribute::m_NewValueLabel);
        type.Field("Value", &UICardUpgradeAttribute::m_NewValue);
        type.Field("Gain", &UICardUpgradeAttribute::m_IncValue);
    }

    // The level is the new one, and gain is the difference from the level below. The caller picks
    // gainFormat to suit the sign of the gain.
    void Show(const CardStat& row, int rarity, int level, float gain, std::string_view gainFormat);

private:
    Ref<Image> m_Icon;
    Ref<Label> m_NewValueLabel, m_NewValue;
    Ref<UINumberTween> m_IncValue;
};

// Only displays the result: it changes no records itself.
class UICardUpgradeWindow final : public UIGenericWindow
{
public:
    static void Describe(auto& type)
    {
        UIGenericWindow::Describe(type);
        type.Field("Card", &UICardUpgradeWindow::m_Card);
        type.Field("Level", &UICardUpgradeWindow::m_Lv);
        type.Field("Gains", &UICardUpgradeWindow::m_AttrsDummy);
        type.Field("Gain", &UICardUpgradeWindow::m_AttrPrefab);
        type.Field("Sound", &UICardUpgradeWindow::m_Sound);
    }

    void Show(const HeldCard& card); // The card is already at its new level.
    // Follows up in the lobby only if the window was open.
    void Close() override;

private:
    Ref<UICardInfoVisual> m_Card;
    Ref<Label> m_Lv;
    Ref<SceneObject> m_AttrsDummy;
    // Copied under m_AttrsDummy, once for each stat shown.
    Asset<Template> m_AttrPrefab;
    Asset<Sound> m_Sound;
};
