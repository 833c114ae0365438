// The card info window's toolbar: use the card, or level it up.
#pragma once

#include "lobby/goods/price.h"

class UICardInfoUpgradeFrame final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Upgrade", &UICardInfoUpgradeFrame::m_UpgradeButton);
        type.Field("Use", &UICardInfoUpgradeFrame::m_UseButton);
        type.Field("UseLock", &UICardInfoUpgradeFrame::m_UnlockUse);
        type.Method("Upgrade", &UICardInfoUpgradeFrame::OnGUIClickUpgrade);
        type.Method("Use", &UICardInfoUpgradeFrame::OnClick_UseButton);
    }

    void ResetContent(const HeldCard& card);
    void ResetContentRAW(const CoreObjects::Card& card); // A race card, which can only be chosen.

private:
    void OnGUIClickUpgrade();
    void OnClick_UseButton();

    Ref<UIPayButton> m_UpgradeButton;
    Ref<Button> m_UseButton;
    Ref<SceneObject> m_UnlockUse;
    std::int64_t m_Card = 0;
    bool m_IsRAW = false;
};
