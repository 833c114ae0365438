// Statements and executions that prepare and steer the guided capture.
#include "capture/ar/ar_controls.h"
#include "capture/ar/ar_mode.h"
#include "capture/capture_guide.h"
#include "capture/capture_utility.h"
#include "capture/capture_world.h"
#include "capture/hud/capture_hud.h"
#include "guide/machine/guide_function.h"
#include "guide/window/guide_window.h"
#include "kit/saved_keys.h"
#include "kit/user_data.h"

namespace Guides {

namespace {

GUIDE_STATEMENT(GuideStatementChangeAgentDamageInCapture, ("newDamage"), CaptureUtility::ChangeAgentDamage);
GUIDE_STATEMENT(GuideStatementChangeAlienDamageInCapture, ("newDamage"), CaptureUtility::ChangeAlienDamage);
// The same function as the statement above, registered a second time so that it can also stand
// where a guide wants an execution.
GUIDE_EXECUTION(GuideExecutionChangeAlienDamageInCapture, ("newDamage"), CaptureUtility::ChangeAlienDamage);
GUIDE_STATEMENT(GuideStatementChangeAlienCrossHairInCapture, ("newCrossHair"), CaptureUtility::ChangeAlienCrossHair);
// The key of the argument is newValue here but newCrossHair in the statement. Data written for one
// doesn't fit the other.
GUIDE_EXECUTION(GuideExecutionChangeAlienCrossHairInCapture, ("newValue"), CaptureUtility::ChangeAlienCrossHair);
GUIDE_STATEMENT(GuideStatementChangeAlienActionSpeedInCapture, ("newActionSpeed"),
                CaptureUtility::ChangeAlienActionSpeed);
GUIDE_STATEMENT(GuideStatementSetHandleAlienCrossHairInCapture, ("newValue"), CaptureUtility::SetHandleAlienCrossHair);
GUIDE_STATEMENT(GuideStatementSetHandleAlienWeaknessInCapture, ("newValue"), CaptureUtility::SetHandleAlienWeakness);
GUIDE_STATEMENT(GuideStatementFillUpAgentWeaponAmmoInCapture, (), CaptureUtility::FillUpWeaponAmmo);
GUIDE_STATEMENT(GuideStatementSetCaptureWeaponAttackable, (), CaptureUtility::SetWeaponAttackable);
GUIDE_STATEMENT(GuideStatementCheckAndTryEnableARButton, (),
                [] { KSCaptureWorld::UI().Object().Get<ARControls>()->CheckAndTryEnableARButton(); });

// Does nothing outside a capture. Shared by the statement below and by the entry into AR mode.
void BeReady()
{
    if (KSCaptureWorld::Instance)
        KSCaptureWorld::Instance->BeReady();
}
GUIDE_STATEMENT(GuideStatementSetCaptureWorldReady, (), []() -> Routine {
    BeReady();
    // Gives the world a frame to act on being ready before the next statement runs.
    co_await NextFrame();
});

// Aiming

enum class AttackCheck
{
    Current,
    Enter, // Being on it at the start doesn't count.
    Leave
};
EnumNames Names(AttackCheck) { return {"Current", "Enter", "Leave"}; }

// Waits for the crosshair to meet the condition, then runs OutState to its end before this
// statement ends. The delay comes first, so whatever the crosshair does during it isn't looked at.
GUIDE_STATEMENT(GuideStatementCaptureAttackResult, ("Check", "Type", "OutState", "WaitBeforeChecking"),
                [](AttackCheck check, KSWeakness::EType type, GuidePart<GuideStatement> then, float delay) -> Routine {
                    // Zero or less skips the delay altogether, without even a frame.
                    if (delay > 0)
                        co_await Seconds(delay);
                    // Captures by value, as do the waits below, so the tests don't depend on this
                    // routine's local variables.
                    const auto isOnIt = [=] {
                        return CaptureUtility::GetAttackWeaknessType() == static_cast<int>(type);
                    };
                    const bool enters = check == AttackCheck::Enter;
                    // Current needs one wait and no change: a crosshair that is in place already
                    // can satisfy it at once.
                    if (check == AttackCheck::Current) {
                        co_await Until([=] { return CaptureUtility::CatchCrosshairOn(type); });
                    } else {
                        // Two waits make an edge. Enter first waits to be off the spot, then on
                        // it; Leave first waits to be on it, then off. A Leave that starts on the
                        // spot passes the first wait at once, while one that starts off it needs
                        // the crosshair to come and go.
                        co_await Until([=] { return isOnIt() != enters; });
                        co_await Until([=] { return isOnIt() == enters; });
                    }
                    co_await RunStatement(then);
                    co_await NextFrame();
                });

// The encounter's rules

// They hold for the next capture: see UIGuideMachine::OnCreate().
struct GuideExecutionSetCaptureBattle : GuideExecution
{
    // A new rule needs three entries: the member, its Field here and its pair in OnStart().
    // Without the Field a guide can't set it, and without the pair it isn't stored.
    static void Describe(auto& type)
    {
        using This = GuideExecutionSetCaptureBattle;
        type.Field("guideMode", &This::guideMode);
        type.Field("alienExtraDamage", &This::alienExtraDamage);
        type.Field("alienHP", &This::alienHP);
        type.Field("agentMaxAmmo", &This::agentMaxAmmo);
        type.Field("agentDamage", &This::agentDamage);
        type.Field("alienActionSpeed", &This::alienActionSpeed);
        type.Field("disableCaptureHPCoefficient", &This::disableCaptureHPCoefficient);
        type.Field("disableAgentAmmo", &This::disableAgentAmmo);
        type.Field("disableAgentHealth", &This::disableAgentHealth);
        type.Field("disableAgentWeapon", &This::disableAgentWeapon);
        type.Field("infinityAgentAmmo", &This::infinityAgentAmmo);
        type.Field("fakeAmmoCost", &This::fakeAmmoCost);
        type.Field("noFailureIfOutOfAmmo", &This::noFailureIfOutOfAmmo);
        type.Field("alienUndead", &This::alienUndead);
        type.Field("agentUndead", &This::agentUndead);
        type.Field("IsUseBlackMask", &This::IsUseBlackMask);
        type.Field("shouldWaitForReady", &This::shouldWaitForReady);
        type.Field("alienIsTough", &This::alienIsTough);
    }

    Routine OnStart() const override
    {
        using namespace KSGlobalDefine;
        // Holds all the rules, including those the guide left at their defaults. A second
        // execution therefore replaces the whole set of the first: if the first set alienUndead
        // and the second doesn't mention it, false is stored.
        const std::pair<std::string_view, CoreValue> values[] = {
            {SAVEKEY_CAPTURE_GUIDE_MODE, guideMode},
            {SAVEKEY_CAPTURE_GUIDE_ALIEN_EXTRA_DAMAGE, alienExtraDamage},
            {SAVEKEY_CAPTURE_GUIDE_ALIEN_HP, alienHP},
            {SAVEKEY_CAPTURE_GUIDE_AGENT_MAX_AMMO, agentMaxAmmo},
            {SAVEKEY_CAPTURE_GUIDE_AGENT_DAMAGE, agentDamage},
            {SAVEKEY_CAPTURE_GUIDE_ALIEN_ACTION_SPEED, static_cast<double>(alienActionSpeed)},
            {SAVEKEY_CAPTURE_GUIDE_DISABLE_CAPTURE_HP_COEFFICIENT, disableCaptureHPCoefficient},
            {SAVEKEY_CAPTURE_GUIDE_DISABLE_AGENT_AMMO, disableAgentAmmo},
            {SAVEKEY_CAPTURE_GUIDE_DISABLE_AGENT_HEALTH, disableAgentHealth},
            {SAVEKEY_CAPTURE_GUIDE_DISABLE_AGENT_WEAPON, disableAgentWeapon},
            {SAVEKEY_CAPTURE_GUIDE_INFINITY_AGENT_AMMO, infinityAgentAmmo},
            {SAVEKEY_CAPTURE_GUIDE_FAKE_AMMO_COST, fakeAmmoCost},
            {SAVEKEY_CAPTURE_GUIDE_NO_FAILURE_IF_OUT_OF_AMMO, noFailureIfOutOfAmmo},
            {SAVEKEY_CAPTURE_GUIDE_ALIEN_UNDEAD, alienUndead},
            {SAVEKEY_CAPTURE_GUIDE_AGENT_UNDEAD, agentUndead},
            {SAVEKEY_CAPTURE_GUIDE_IS_USE_BLACKMASK, IsUseBlackMask},
            {SAVEKEY_CAPTURE_GUIDE_SHOULD_WAIT_READY, shouldWaitForReady},
            {SAVEKEY_CAPTURE_GUIDE_ALIEN_TOUGH, alienIsTough}};
        for (const auto& [key, value] : values)
            KSGameData.SetData(key, value);
        co_return;
    }

    bool guideMode = false;
    // agentDamage and alienActionSpeed start at -1, the other numbers at 0. The defaults are
    // stored like set values, so whoever reads the keys has to deal with them.
    std::int32_t alienExtraDamage = 0, alienHP = 0, agentMaxAmmo = 0, agentDamage = -1;
    float alienActionSpeed = -1;
    bool disableCaptureHPCoefficient = false, disableAgentAmmo = false, disableAgentHealth = false;
    bool disableAgentWeapon = false, infinityAgentAmmo = false, fakeAmmoCost = false, noFailureIfOutOfAmmo = false;
    bool alienUndead = false, agentUndead = false, IsUseBlackMask = false, shouldWaitForReady = false;
    bool alienIsTough = false;
};
GUIDE_CLASS(GuideExecutionSetCaptureBattle);

// The sway of the next aliens' crosshairs.
struct GuideExecutionSetCrosshair : GuideExecution
{
    static void Describe(auto& type) { type.Field("length", &GuideExecutionSetCrosshair::length); }
    Routine OnStart() const override
    {
        // Stored under the key that GuideExecutionResetCrosshair removes; the two have to keep
        // using the same one.
        KSGameData.SetData(CaptureGuide::CrosshairKey, length);
        co_return;
    }
    float length = 1.5f;
};
GUIDE_CLASS(GuideExecutionSetCrosshair);
// Removes the entry instead of storing a default length, so readers find no value at all.
GUIDE_EXECUTION(GuideExecutionResetCrosshair, (), [] { KSGameData.RemoveData(CaptureGuide::CrosshairKey); });

// AR

void AskForCamera()
{
    // The request goes through the capture's UI, so without a capture nobody is asked.
    if (KSCaptureWorld::Instance)
        KSCaptureWorld::UI().Object().Get<ARControls>()->CheckAndRequestPermission(false);
}
GUIDE_EXECUTION(GuideExecutionCameraPermission, (), AskForCamera);

// The order matters: the permission is asked for and the chat hidden first, the world is made
// ready a frame later, and the AR button is pressed a frame after that.
GUIDE_EXECUTION(GuideExecutionTryEnterARMode, (), []() -> Routine {
    if (!KSCaptureWorld::Instance)
        co_return;
    AskForCamera();
    UIGuideWindow::Instance->HideChat();
    co_await NextFrame();
    BeReady();
    co_await NextFrame();
    // Two frames have passed, so the world is tested again. Without the permission at this moment
    // the button isn't pressed, and the execution ends with the world ready but AR not entered.
    if (KSCaptureWorld::Instance && KSARManager::CheckPermission())
        KSCaptureWorld::UI().Object().Get<ARControls>()->InvokeARButton();
});

} // namespace

} // namespace Guides
