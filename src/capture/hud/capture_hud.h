// The HUD of an encounter, and its course from the start of the fight to the win, the loss or the exit.
#pragma once

#include "capture/actors/weak_spot.h"
#include "capture/hud/health_bar.h"
#include "coreobjects/records/battle/battles.h"
#include "engine/animation/animator.h"
#include "engine/audio/sound.h"
#include "engine/core/assets/templates.h"
#include "engine/ui/controls/button.h"
#include "kit/coroutines.h"

class KSCaptureUI final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("AlienHealthBar", &KSCaptureUI::AlienHealthBar);
        type.Field("AlienActionBar", &KSCaptureUI::AlienActionBar);
        type.Field("AgentHealthBar", &KSCaptureUI::AgentHealthBar);
        type.Field("AgentAmmoBar", &KSCaptureUI::AgentAmmoBar);
        type.Field("AlienProperty", &KSCaptureUI::m_AlienProperty);
        type.Field("AgentProperty", &KSCaptureUI::m_AgentProperty);
        type.Field("Rarity", &KSCaptureUI::m_Rarity);
        type.Field("AlienName", &KSCaptureUI::m_AlienName);
        type.Field("AmmoText", &KSCaptureUI::m_AmmoText);
        type.Field("AgentAmmoRoot", &KSCaptureUI::m_AgentAmmoRoot);
        type.Field("AgentHealthRoot", &KSCaptureUI::m_AgentHealthRoot);
        type.Field("LowAmmo", &KSCaptureUI::m_LowAmmo);
        type.Field("WatchYourAmmo", &KSCaptureUI::m_WatchYourAmmoNotice);
        type.Field("Hurt", &KSCaptureUI::m_Hurt);
        type.Field("HitPopups", &KSCaptureUI::m_HitPopups);
        type.Field("HitPopupRoot", &KSCaptureUI::m_HitPopupRoot);
        type.Field("AttackPopup", &KSCaptureUI::m_AttackPopup);
        type.Field("AttackPopupRoot", &KSCaptureUI::m_AttackPopupRoot);
        type.Field("Fire", &KSCaptureUI::m_Fire);
        type.Field("InCapture", &KSCaptureUI::m_InCapture);
        type.Field("ExitButton", &KSCaptureUI::m_ExitButton);
        type.Field("QuitQuestion", &KSCaptureUI::m_QuitQuestion);
        type.Field("ContinueButton", &KSCaptureUI::m_ContinueButton);
        type.Field("CaughtEffect", &KSCaptureUI::m_CaughtEffect);
        type.Field("LoseTip", &KSCaptureUI::m_LoseTip);
        type.Field("BlackMask", &KSCaptureUI::m_BlackMask);
        type.Field("DebugButton", &KSCaptureUI::m_DebugButton);
        type.Method("StatusYouWin", &KSCaptureUI::StatusYouWin);
        type.Method("EnterUIYouWinResult", &KSCaptureUI::EnterUIYouWinResult);
        type.Method("AskToExit", &KSCaptureUI::AskToExit);
        type.Method("Resume", &KSCaptureUI::Resume);
        type.Method("ExitCaptureBattle", &KSCaptureUI::ExitCaptureBattle);
    }

    Ref<KSHealthBar> AlienHealthBar, AlienActionBar, AgentHealthBar, AgentAmmoBar;

    void Show();          // Before there is a target.
    void StatusCapture(); // The fight starts.
    void ShowInCapture(bool show) { SetActive(m_InCapture, show); }

    void PopHitFx(KSWeakness::EType type, int change);
    void PopAlienAttckYou(int change);

    // The first end decides: there is no loss after a win, and no win after a loss.
    void EventAlienDeath();
    bool IsGameOver() const { return m_Result.has_value(); }

    // Reports the end, which is Exit while there is none, and loads the lobby once the server has it.
    void ExitCaptureBattle();

    // With this many shots left, or fewer, the player is warned.
    static int AmmoWarningMark(int ammoTotal);

    void OnUpdate() override;

private:
    void InitAmmon();
    void EVTShoot(int ammo, int capacity);
    void EVTAgentAddHp(int hp);
    Routine CoWatchYourAmmo();
    Routine CoAmmonIsZero();

    void StatusYouWin();
    Routine CoWait2YouWin();
    void EnterUIYouWinResult();
    bool StatusYouLose(int tipText);

    void OnFocus(bool inFront);
    void OnBackKey();
    void ClickOnExitButton();
    void AskToExit();
    void Resume();
    Routine TryExitCaptureBattle();
    void BattleQuit();

    Ref<Image> m_AlienProperty, m_AgentProperty, m_Hurt;
    Ref<Label> m_AlienName, m_AmmoText, m_LoseTip;
    Ref<SceneObject> m_Rarity, m_AgentAmmoRoot, m_AgentHealthRoot, m_LowAmmo;
    Ref<Animator> m_WatchYourAmmoNotice;
    std::vector<Asset<Template>> m_HitPopups; // By KSWeakness::EType.
    Asset<Template> m_AttackPopup, m_CaughtEffect;
    Ref<SceneObject> m_HitPopupRoot, m_AttackPopupRoot;
    Ref<SceneObject> m_Fire, m_InCapture, m_QuitQuestion, m_BlackMask, m_DebugButton;
    Ref<Button> m_ExitButton, m_ContinueButton;

    std::optional<CoreObjects::EBattleResult> m_Result;
    int m_WatchYourAmmo = 0;
    bool m_WatchYourAmmoOnce = false;
    KSObjectCoroutine m_Exit{*this};
};
