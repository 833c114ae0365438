/*
 * Links the HUD's AR button and panels to KSARManager and the capture world. StartFight decides
 * whether the button shows and whether to go straight into AR; TrySwitchAR makes the switch, then
 * updates the HUD and stores the resulting mode. The next StartFight reads that stored choice.
 */
#include "capture/ar/ar_controls.h"

#include "capture/ar/ar_mode.h"
#include "capture/capture_guide.h"
#include "capture/capture_world.h"
#include "capture/hud/capture_hud.h"
#include "engine/core/input.h"
#include "engine/core/world.h"
#include "engine/services/stored_settings.h"
#include "kit/guide_flags.h"

REGISTER_COMPONENT(ARControls, "ARControls");
REGISTER_COMPONENT(KSARInScan, "ARInScan");

namespace {

void RememberARMode(bool on)
{
    StoredSettings::SetText(KSGlobalDefine::SAVEKEY_CAPTURE_BATTLE_AR, on ? "open" : "close");
}

} // namespace

void ARControls::StartFight()
{
    using namespace KSGlobalDefine;
    // The player may come back from the system settings with the permission granted, which lifts a
    // remembered refusal.
    World::Current().Get<Input>().OnFocus.Add(*this, [](bool inFront) {
        if (inFront)
            KSARManager::CheckResetPermissionDeniedState();
    });
    const bool isAvailable = KSARManager::IsEnabled() && KSARManager::IsSupported();
    SetActive(m_Button, isAvailable && !CaptureGuide::IsOn());
    if (!GuideFlags::IsClosed(SAVEKEY_CAPTURE_GUIDE_REQUEST_PERMISSION))
        return;
    // Passing true checks without prompting. The check comes first because a missing permission
    // stores "close", so AR isn't resumed.
    if (CheckAndRequestPermission(true) && isAvailable && StoredSettings::Text(SAVEKEY_CAPTURE_BATTLE_AR) == "open")
        TrySwitchAR();
}

void ARControls::TrySwitchAR()
{
    KSCaptureWorld& world = *KSCaptureWorld::Instance;
    if (KSCaptureWorld::UI().IsGameOver())
        return;
    // Just entering needs the permission; leaving AR must work without it. If it isn't granted,
    // the player is sent to the settings.
    if (!world.InARMode() && !KSARManager::RequestPermissions())
        return KSARManager::OpenSetting();
    world.OnGUISwitchAR();
    // The mode is read again after the switch, so the icon, the button and the stored choice
    // follow the world's actual state.
    m_Icon->OverrideSprite(world.InARMode() ? m_InARSprite : nullptr);
    SetActive(m_RepositionButton, world.InARMode());
    RememberARMode(world.InARMode());
}

void ARControls::ShowInScanAR(bool show)
{
    KSCaptureWorld::UI().ShowInCapture(!show);
    SetActive(m_ScanPanel, show);
}

void ARControls::Reposition()
{
    if (KSCaptureWorld::Instance->InARMode())
        KSARManager::Instance->Reposition();
}

bool ARControls::CheckAndRequestPermission(bool justCheck)
{
    const bool granted = justCheck ? KSARManager::CheckPermission() : KSARManager::RequestPermissions();
    // Also forgets an earlier "open", so the next encounter starts outside AR.
    if (!granted)
        RememberARMode(false);
    return granted;
}

void ARControls::CheckAndTryEnableARButton()
{
    SetActive(m_Button, KSARManager::IsEnabled() && KSARManager::IsSupported());
}

void ARControls::InvokeARButton()
{
    if (KSARManager::IsEnabled())
        TrySwitchAR();
}

Routine KSARInScan::CoOfferReturn()
{
    constexpr float SHOW_SECS = 3;
    // OnEnable starts this wait for each scan, and OnDisable hides the button again.
    co_await Seconds(SHOW_SECS);
    SetActive(m_Return, true);
}
