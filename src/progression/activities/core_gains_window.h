// ACCOUNT_UPGRADE_WINDOW, a second look for a level-up: what the three races' cores gain. The lobby shows
// KSUIAccountUpgrade instead.
#pragma once

#include "cards/info/card_upgrade_window.h"
#include "ui/windows/animated_window.h"

class UIAccountUpgradeTower final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Picture", &UIAccountUpgradeTower::m_LargeImg);
        type.Field("Name", &UIAccountUpgradeTower::m_Name);
        type.Field("Health", &UIAccountUpgradeTower::m_AttrHP);
        type.Field("Damage", &UIAccountUpgradeTower::m_AttrEffectDamage);
    }

    void Assign(std::int64_t cardID, int level);

private:
    Ref<Image> m_LargeImg;
    Ref<Label> m_Name;
    Ref<UICardUpgradeAttribute> m_AttrHP, m_AttrEffectDamage;
};

class UIAccountUpgrade final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Level", &UIAccountUpgrade::m_Lv);
        type.Field("Animator", &UIAccountUpgrade::m_PlayAnimator);
        type.Field("Sound", &UIAccountUpgrade::m_Sound);
        type.Field("Human", &UIAccountUpgrade::m_Human);
        type.Field("Devil", &UIAccountUpgrade::m_Devil);
        type.Field("Fusion", &UIAccountUpgrade::m_Fusion);
    }

    void Assign(int level); // Once it is shown.

    void OnEnterBackground() override;

private:
    Ref<Label> m_Lv;
    Ref<Animator> m_PlayAnimator;
    Asset<Sound> m_Sound;
    Ref<UIAccountUpgradeTower> m_Human, m_Devil, m_Fusion;
};
