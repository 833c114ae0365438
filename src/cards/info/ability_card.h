// The card info of a special ability that is a card itself: its stats at the owner's level, and below them what it
// takes to activate it. The shipped game has no such ability.
#pragma once

#include "cards/info/card_info_description.h"
#include "cards/info/special_ability_panel.h"

class UICardSpecialAbilityDescription final : public UICardInfoDescription
{
public:
    static void Describe(auto& type)
    {
        UICardInfoDescription::Describe(type);
        type.Field("Activity", &UICardSpecialAbilityDescription::m_Activity);
        type.Field("Activated", &UICardSpecialAbilityDescription::m_ActivatedTip);
        type.Field("JustActivated", &UICardSpecialAbilityDescription::m_FirstActivatedTip);
    }

    // Both take the card that has the ability, and change nothing if that is no card.
    void Reset(const HeldCard& card, WLClient::MatchType match) override;
    void ResetRAW(const CoreObjects::Card& card, int level) override;

    void OnCreate() override;
    void OnDisable() override { SetActive(m_FirstActivatedTip, false); }

private:
    void ShowAbility(const CoreObjects::Card& owner, const CoreObjects::Card& ability, int level, bool showGains);
    void ResetActivity(const HeldCard& card, bool isJustActivated);
    void DisableActivity();

    Ref<UICardSpecial> m_Activity;
    Ref<SceneObject> m_ActivatedTip, m_FirstActivatedTip;
    std::int64_t m_Owner = 0;
};
