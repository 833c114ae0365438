#include "capture/hud/capture_hud.h"

#include "app/content/content_collection.h"
#include "app/module_manager.h"
#include "app/tools/card_labels.h"
#include "app/tools/models.h"
#include "capture/actors/alien.h"
#include "capture/actors/weapon.h"
#include "capture/ar/ar_controls.h"
#include "capture/capture_guide.h"
#include "capture/capture_world.h"
#include "coreobjects/global_string.h"
#include "engine/core/input.h"
#include "engine/effects/spawn_pool.h"
#include "engine/services/stored_settings.h"
#include "kit/content_names.h"
#include "kit/event_bus.h"
#include "kit/localization.h"
#include "ui/scene_guide.h"
#include "ui/windows/message_box.h"

using CoreObjects::EBattleResult;

REGISTER_COMPONENT(KSCaptureUI, "CaptureUI");

namespace {

constexpr int NoHealthText = 1000202, NoAmmoText = 1000205;

void PopNumber(const Asset<Template>& popup, SceneObject& root, int value)
{
    SceneObject& object = SpawnPool::Current().Spawn(popup, root.WorldPosition(), root.WorldRotation(), &root);
    object.GetInChildren<Label>(true).at(0)->Text(std::to_string(value));
}

} // namespace

void KSCaptureUI::Show()
{
    using namespace KSGlobalDefine;
    Object().Active(true);
    ShowInCapture(false);
    SetActive(m_ExitButton, !CaptureGuide::IsOn());
    SetActive(m_AgentAmmoRoot, !CaptureGuide::Flag(SAVEKEY_CAPTURE_GUIDE_DISABLE_AGENT_AMMO));
    SetActive(m_AgentHealthRoot, !CaptureGuide::Flag(SAVEKEY_CAPTURE_GUIDE_DISABLE_AGENT_HEALTH));
    SetActive(m_BlackMask, CaptureGuide::Flag(SAVEKEY_CAPTURE_GUIDE_IS_USE_BLACKMASK));
    SetActive(m_DebugButton, WLModuleManager::Settings().EnableCaptureDebugger);
    Object().Get<KSPreInstantiateEffect>()->PreCreateFromCache();
    UIGuide::RunCurrent();
    World::Current().Get<Input>().OnFocus.Add(*this, [this](bool inFront) { OnFocus(inFront); });
}

// The fight

void KSCaptureUI::StatusCapture()
{
    KSCaptureWorld& world = *KSCaptureWorld::Instance;
    CaptureAvatar& agent = world.Avatar();
    KSAlien& alien = *world.Target();
    const CoreObjects::Card &card = world.TargetCard(), &weapon = *agent.WeaponCardData;

    ShowInCapture(true);
    Object().Get<Animator>()->Play("InCapture");
    AlienHealthBar->BarColor = KSGameTools::PropertyToColor(card.SubType(), false);
    AgentHealthBar->BarColor = KSGameTools::PropertyToColor(weapon.SubType(), false);
    for (const Ref<KSHealthBar>& bar : {AlienHealthBar, AgentHealthBar, AlienActionBar})
        bar->Init();
    AlienHealthBar->UpdateBar(alien.HPMax(), alien.HPMax(), true);
    AgentHealthBar->UpdateBar(agent.HPMax, agent.HPMax, true);
    AlienActionBar->UpdateBar(0, 1, true);
    InitAmmon();

    SetText(m_AlienName, WLAssets::GetCard(card.SerialNumber()).name());
    KSGameTools::Rarity2Star(card.Rarity(), *m_Rarity);
    SetSprite(m_AlienProperty, KSGameTools::Property2Sprite(card.SubType()));
    SetSprite(m_AgentProperty, KSGameTools::Property2Sprite(weapon.SubType()));
    StoredSettings::SetInt(KSGlobalDefine::SAVEKEY_AMMO_IS_ZERO, 0);

    agent.EventAddHP.Add(*this, [this](int, int, int hp) { EVTAgentAddHp(hp); });
    SetActive(m_Fire, false);
    alien.SimpleBehaviour().EVTStatusChanged.Add(
        *this, [this](auto status) { SetActive(m_Fire, KSSimpleBehaviour::CanFire(status)); });
    Object().Get<ARControls>()->StartFight();
}

int KSCaptureUI::AmmoWarningMark(int ammoTotal) { return static_cast<int>(std::lrint(ammoTotal * 0.5 + 0.5)); }

void KSCaptureUI::InitAmmon()
{
    KSWeapon& gun = *KSCaptureWorld::Instance->Gun();
    const int total = std::max(KSCaptureWorld::Instance->Avatar().AmmonTotal, 1);
    gun.EventShoot.Add(*this, [this](int ammo, int capacity) { EVTShoot(ammo, capacity); });
    m_WatchYourAmmo = AmmoWarningMark(total);
    AgentAmmoBar->InitGradient(static_cast<float>(m_WatchYourAmmo) / static_cast<float>(total) + 0.05f);
    AgentAmmoBar->Init();
    AgentAmmoBar->UpdateBar(gun.CurrentAmmo(), gun.CurrentCapacity(), true);
    SetText(m_AmmoText, gun.CurrentAmmo());
}

void KSCaptureUI::EVTShoot(int ammo, int capacity)
{
    constexpr int LowAmmo = 2;
    SetText(m_AmmoText, ammo);
    AgentAmmoBar->UpdateBar(ammo, capacity, true);
    SetActive(m_LowAmmo, ammo > 0 && ammo <= LowAmmo);
    if (ammo == 0 && !CaptureGuide::Flag(KSGlobalDefine::SAVEKEY_CAPTURE_GUIDE_NO_FAILURE_IF_OUT_OF_AMMO))
        StartTask(CoAmmonIsZero());
    if (ammo > LowAmmo && ammo <= m_WatchYourAmmo) {
        if (std::exchange(m_WatchYourAmmoOnce, true))
            return;
        StartTask(CoWatchYourAmmo());
    }
    KSEventManager::SendEvent(EGameEvent::CAPTURE_AMMO_CHANGED);
}

Routine KSCaptureUI::CoWatchYourAmmo()
{
    SetActive(m_WatchYourAmmoNotice, true);
    co_await Until([this] { return !m_WatchYourAmmoNotice->Playing() || m_LowAmmo->Active(); });
    SetActive(m_WatchYourAmmoNotice, false);
}

// The last shot may still be in flight.
Routine KSCaptureUI::CoAmmonIsZero()
{
    co_await Seconds(1);
    if (StatusYouLose(NoAmmoText))
        StoredSettings::SetInt(KSGlobalDefine::SAVEKEY_AMMO_IS_ZERO, 1);
}

void KSCaptureUI::EVTAgentAddHp(int hp)
{
    if (IsGameOver())
        return;
    m_Hurt->Tint(m_Hurt->Tint().WithAlpha(0));
    Tween(m_Hurt).To("Image.Tint.a", 0.5f, 0.2f, Ease::OutExpo).PingPong();
    AgentHealthBar->UpdateBar(hp, KSCaptureWorld::Instance->Avatar().HPMax, true, [this] {
        if (!KSCaptureWorld::Instance->Avatar().IsAlive())
            StatusYouLose(NoHealthText);
        KSEventManager::SendEvent(EGameEvent::CAPTURE_AGENT_LIFE_CHANGED);
    });
}

void KSCaptureUI::PopHitFx(KSWeakness::EType type, int change)
{
    PopNumber(m_HitPopups.at(static_cast<std::size_t>(type)), *m_HitPopupRoot, change);
}

void KSCaptureUI::PopAlienAttckYou(int change) { PopNumber(m_AttackPopup, *m_AttackPopupRoot, change); }

// Winning and losing

void KSCaptureUI::EventAlienDeath()
{
    if (IsGameOver())
        return;
    m_Result = EBattleResult::Success;
    Object().Get<Animator>()->Play("ToWin");
}

void KSCaptureUI::StatusYouWin()
{
    m_ContinueButton->Interactable(false);
    if (KSCaptureWorld::Instance->Engaged().IsQATools)
        BattleQuit();
    else
        StartTask(CoWait2YouWin());
}

Routine KSCaptureUI::CoWait2YouWin()
{
    KSCaptureWorld& world = *KSCaptureWorld::Instance;
    const std::string popup(KSGlobalDefine::VFX_MAP_POPUP);
    SetActive(m_ContinueButton, false);
    co_await KSGameTools::LoadAlienVFX(popup, world.Target()->Object().Parent());
    world.Stage().PlayEffect(m_CaughtEffect, world.Target()->Object().WorldPosition());
    SetActive(world.Target(), false);
    co_await Seconds(1.5);
    world.DisableCamera(true);
    Object().Get<Animator>()->Play("YouWin");
}

void KSCaptureUI::EnterUIYouWinResult() { KSEventManager::SendEvent(EGameEvent::CAPTURE_ENTER_RESULT); }

bool KSCaptureUI::StatusYouLose(int tipText)
{
    KSCaptureWorld& world = *KSCaptureWorld::Instance;
    if (IsGameOver() || !world.Target()->IsAlive())
        return false;
    m_Result = EBattleResult::Defeat;
    if (world.Engaged().IsQATools) {
        BattleQuit();
        return true;
    }
    SetText(m_LoseTip, WLLocalization::Get(tipText));
    world.DisableCamera(true);
    SetActive(world.Target(), false);
    Object().Get<Animator>()->Play("YouLose");
    return true;
}

// Leaving

void KSCaptureUI::OnUpdate()
{
    for (const KeyInput& key : World::Current().Get<Input>().Keys())
        if (key.What == KeyInput::Key::Back)
            OnBackKey();
}

void KSCaptureUI::OnBackKey()
{
    if (!UIMessage::Instance->isShown())
        m_QuitQuestion->Active() ? Resume() : ClickOnExitButton();
    else if (!UIGuide::IsLeading()) // Its questions need an answer.
        UIMessage::Instance->Dismiss();
}

void KSCaptureUI::OnFocus(bool inFront)
{
    if (!inFront && !IsGameOver())
        ClickOnExitButton();
}

void KSCaptureUI::ClickOnExitButton()
{
    if (!CaptureGuide::IsOn() && Running() && !WLModuleManager::Instance->isLoading())
        AskToExit();
}

void KSCaptureUI::AskToExit()
{
    if (IsGameOver())
        ExitCaptureBattle();
    else
        SetActive(m_QuitQuestion, true);
}

void KSCaptureUI::Resume()
{
    if (!m_Exit)
        SetActive(m_QuitQuestion, false);
}

void KSCaptureUI::ExitCaptureBattle()
{
    if (!m_Exit)
        KESTOVA::Coroutines::CoroutineManager::Start(m_Exit, TryExitCaptureBattle());
}

Routine KSCaptureUI::TryExitCaptureBattle()
{
    KSCaptureWorld& world = *KSCaptureWorld::Instance;
    const bool isKilled = world.Target() && !world.Target()->IsAlive(); // It may still be finishing its attack.
    world.Report(m_Result.value_or(isKilled ? EBattleResult::Success : EBattleResult::Exit));
    const WaitNotice waiting(WLLocalization::Get(KSGlobalString::WAITING), 1);
    co_await Until([&world] { return !world.IsReporting(); });
    if (world.HasResult())
        BattleQuit();
}

void KSCaptureUI::BattleQuit()
{
    UIGuide::StopCurrent();
    Object().Active(false);
    WLModuleManager::Instance->LoadModule(WLModuleManager::LOBBY);
}
