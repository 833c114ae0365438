// The module's life cycle, the player's switches, and leaving.
#include "battle/battle_module.h"

#include "app/module_manager.h"
#include "battle/hud/hud_part.h"
#include "battle/scene/battle_scene.h"
#include "engine/core/input.h"
#include "engine/core/time_pause.h"
#include "engine/services/stored_settings.h"
#include "kit/assetbundles/resource_bundle.h"
#include "kit/guide_flags.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "net/client/connection.h"
#include "ui/scene_guide.h"
#include "ui/windows/message_box.h"

REGISTER_COMPONENT(WLBattle, "Battle");

namespace {

// Holds the session from Start() until the module is loaded.
struct NextBattle
{
    BattleSession Session;
};

// The first stage can't be given up: the tutorial goes on from its victory.
bool IsFirstVictoryPending() { return !GuideFlags::IsClosed(KSGlobalDefine::SAVEKEY_FIRST_PVE_VICTORY); }

WLBattleData::Mode ModeOf(BattleKind kind)
{
    using enum WLBattleData::Mode;
    return kind == BattleKind::Replay ? Replay : kind == BattleKind::Training ? Training : Single;
}

} // namespace

void WLBattle::Start(BattleSession session)
{
    WLBattleData::Instance().PlayMode = ModeOf(session.Kind);
    WLClient::Session::Current().Get<NextBattle>().Session = std::move(session);
    WLModuleManager::Instance->LoadModule(WLModuleManager::BATTLE);
}

void WLBattle::Prepare(BattleSession session)
{
    WLBattleData::Instance().PlayMode = ModeOf(session.Kind);
    m_Session = std::move(session);
}

void WLBattle::OnCreate()
{
    Instance = *this;
    m_Session = std::exchange(WLClient::Session::Current().Get<NextBattle>().Session, {});

    Input& input = World::Current().Get<Input>();
    input.OnFocus.Add(*this, [this](bool inFront) {
        if (!inFront)
            OnAway();
    });
    input.OnPause.Add(*this, [this](bool paused) {
        if (paused)
            OnAway();
    });
}

Routine WLBattle::OnUnload()
{
    UIGuide::StopCurrent();
    StopTasks();
    m_QuitState.Reset();
    Time::Scale(1);
    // The scene and the screens point into the simulation, so they stop before it is destroyed.
    if (m_BattleScene) {
        m_BattleScene->Object().Active(false);
        Destroy(&m_BattleScene->Object());
    }
    m_Screens->Active(false);
    AudioManager::StopAllSound();
    AudioManager::StopBGM();
    co_return;
}

void WLBattle::OnDestroy()
{
    if (Instance == this)
        Instance = nullptr;
}

void WLBattle::OnUpdate()
{
    for (const KeyInput& key : World::Current().Get<Input>().Keys()) {
        if (key.What == KeyInput::Key::Back)
            OnBackKey();
    }
}

void WLBattle::OnBackKey()
{
    if (UIMessage::Instance->Dismiss() || m_QuitState)
        return;
    for (HudPart* const part : m_Screens->GetInChildren<HudPart>())
        if (part->CloseOpened())
            return;
    NotifyQuit();
}

// Only a battle that waits for the player's answer pauses when the window loses focus.
void WLBattle::OnAway()
{
    if (Rules().Leaving != BattleKindRules::LeaveMode::AskAndForfeit)
        return;
    for (HudPart* const part : m_Screens->GetInChildren<HudPart>())
        part->CloseOpened(); // Otherwise a held card would be played as the finger lets it go.
    NotifyQuit();
}

void WLBattle::ChangeState(State state)
{
    if (std::exchange(m_GameState, state) != state)
        OnStateChanged(state);
}

Asset<Template> WLBattle::LoadScreen(std::string_view name)
{
    return KESTOVA::AssetBundles::ResourceBundle::Load<Template>("resource/battle/" + std::string(name));
}

SceneObject* WLBattle::ShowScreen(std::string_view name)
{
    const Asset<Template> screen = LoadScreen(name);
    return screen ? &Instantiate(*screen, m_Screens.Get()) : nullptr;
}

// Input

void WLBattle::Send(KSLSAction action)
{
    if (TakesInput())
        m_Runner->Turns.AddAction(action);
}

const KSWardlineAI* WLBattle::UnitAwaitingCommand() const
{
    const KSWardlineAI* const unit = Battle().Units.CommandWait();
    const bool awaits = TakesInput() && !m_IsAuto && unit && unit->PlayerID == m_Session.MainID &&
                        unit->State() == StateID::WAITING_ATTACK &&
                        unit->CommandGive == CoreObjects::SKILL_TRIGGER::TRIGGER_NONE;
    return awaits ? unit : nullptr;
}

void WLBattle::BattleAuto()
{
    if (!TakesInput())
        return;
    m_IsAuto = !m_IsAuto;
    Send(KSLSAction::CreateAuto(m_Session.MainID, m_IsAuto));
    StoredSettings::SetInt(SettingOf(KSGlobalDefine::SAVEKEY_BATTLE_IS_AUTO, m_Session.Kind), m_IsAuto);
    StoredSettings::Save();
}

void WLBattle::BattleSpeedUp()
{
    if (m_GameState != State::NORMAL || !Rules().CanSpeedUp)
        return;
    ApplySpeedStep(m_SpeedStep + 1);
    StoredSettings::SetInt(SettingOf(KSGlobalDefine::SAVEKEY_BATTLE_SPEEDUP, m_Session.Kind), m_SpeedStep);
    StoredSettings::Save();
}

void WLBattle::ApplySpeedStep(int step)
{
    m_SpeedStep = step >= 0 && step < std::ssize(m_SpeedupTimeScale) ? step : 0;
    Time::Scale(static_cast<float>(TimeScale()));
}

// Leaving

void WLBattle::NotifyQuit(std::function<void()> quitAction)
{
    if (!IsLoaded() || m_GameState == State::FINISH)
        return;
    switch (Rules().Leaving) {
    case BattleKindRules::LeaveMode::AskAndForfeit:
        if (m_GameState == State::NORMAL && !m_QuitState && !Battle().IsBattleFinish() &&
            (m_Session.Kind == BattleKind::Training || !IsFirstVictoryPending()))
            KESTOVA::Coroutines::CoroutineManager::Start(m_QuitState, OnQuit(std::move(quitAction)));
        break;
    case BattleKindRules::LeaveMode::Immediate:
        if (quitAction)
            quitAction();
        Quit();
        break;
    case BattleKindRules::LeaveMode::Refused:
        UIMessage::Instance->PopHint(WLLocalization::Get(1500100165), 2);
        break;
    }
}

// The battle waits meanwhile, whatever a story does to its own pause, and so do the movements on the screen.
Routine WLBattle::OnQuit(std::function<void()> quitAction)
{
    constexpr int Lose = 1070004, SkipLesson = 1600023504;
    const std::string question = WLLocalization::Get(m_Session.Kind == BattleKind::Training ? SkipLesson : Lose),
                      resume = WLLocalization::Get(1091082), leave = WLLocalization::Get(1091083);
    const TimePause pause;
    const auto answer = co_await UIMessage::Instance->WaitClick2(question, resume, leave, false);
    if (answer != UIMessage::BUTTON_2)
        co_return;
    if (quitAction)
        quitAction();
    m_IsAbort = true;
    ChangeState(State::FINISH);
}

void WLBattle::Quit()
{
    StopTasks();
    Time::Scale(1);
    if (WLClient::UserKicked() || std::exchange(m_IsLeaving, true))
        return;
    // Logging in again also leads back into a match that is still running.
    if (Rules().Turns == BattleKindRules::TurnSource::Server)
        WLModuleManager::Instance->LoadModule(WLModuleManager::INITIAL);
    else
        WLModuleManager::Instance->LoadModuleOrTraining(WLModuleManager::LOBBY);
}

void WLBattle::NotifyExit()
{
    if (!std::exchange(m_IsLeaving, true))
        WLModuleManager::Instance->LoadModuleOrTraining(WLModuleManager::LOBBY);
}
