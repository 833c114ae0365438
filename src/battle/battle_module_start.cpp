// From the load of the module to the battle's first frame.
#include "app/login_helpers.h"
#include "battle/battle_module.h"
#include "battle/scene/battle_scene.h"
#include "battle/session/turn_collector.h"
#include "coreobjects/global_string.h"
#include "datacenters/arenas.h"
#include "datacenters/game_config.h"
#include "engine/services/stored_settings.h"
#include "engine/ui/pointers.h"
#include "kit/assetbundles/resource_bundle.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "net/client/connection.h"
#include "net/client/matches/battle_link.h"
#include "ui/scene_guide.h"
#include "ui/windows/message_box.h"

namespace {

constexpr std::int64_t ConnectionLostText = 1091050;

// For the lobby, which shows what has changed since.
void RememberMatch(const BattleSession& session)
{
    using namespace KSGlobalDefine;
    StoredSettings::SetInt(SAVEKEY_LASTARENA, KSArenaConfigDataCenter::GetArena(DataCenter::Account().Trophy()));
    StoredSettings::SetInt(SAVEKEY_HAS_MATCHED_BEFORE, 1);
    if (!session.Is2v2())
        StoredSettings::Delete(SAVEKEY_HAS_STREAK_TIP);
    StoredSettings::Save();
}

} // namespace

Routine WLBattle::OnLoad()
{
    World::Current().Get<Pointers>().MultiTouch(false); // The map leaves it on.
    Time::Scale(1);
    if (WLBattleData::Instance().PlayMode == WLBattleData::Mode::Multiple)
        co_await CheckInPlayer();
    if (co_await LoadBattle())
        co_return;

    const std::string text = WLLocalization::Get(1600009001), ok = WLClientAssistant::OKButton();
    co_await UIMessage::Instance->WaitClick(text, ok, false);
    co_await WLClientAssistant::GotoModule(WLModuleManager::LOBBY);
}

void WLBattle::OnLoaded()
{
    StartTask(OnStart());
    UIGuide::RunCurrent();
}

Routine WLBattle::CheckInPlayer()
{
    WLClient::Battle().OnMatchOver.Add(*this, [this] {
        m_IsSettled = true;
        m_IsCancelled |= WLBattleData::Instance().HasError;
        if (m_Runner)
            m_Runner->Turns.SyncActions = false;
    });

    const std::string retry = WLClientAssistant::RetryButton();
    for (int failures = 0;;) {
        auto connection = WLClient::Reconnect(WLBattleData::Instance().ServerInfo);
        co_await connection;
        if (!connection.isError()) {
            TurnCollector early;
            auto checkIn = WLClient::CheckInMatch(WLBattleData::Instance().ServerInfo);
            co_await checkIn;
            if (!checkIn.isError()) {
                m_Session = BattleSession::ForMatch(WLBattleData::Instance());
                m_Session.Turns = std::move(early.Turns);
                break;
            }
            if (!checkIn.isLostConnection()) {
                // A match that the player wanted to watch has ended since.
                const bool isOver = WLBattleData::Instance().PlayAttribute == WLBattleData::Attribute::Watch;
                const std::string refused =
                    WLLocalization::Get(isOver ? KSGlobalString::GUILD_BATTLE_RESULT : 1500100146);
                const std::string button = isOver ? WLClientAssistant::OKButton() : retry;
                co_await UIMessage::Instance->WaitClick(refused, button, false);
                co_await WLClientAssistant::GotoModule(WLModuleManager::INITIAL);
            }
        }
        constexpr int SilentRetries = 2; // A server that was restarted is there again within a second or two.
        if (++failures <= SilentRetries) {
            co_await RealSeconds(1);
        } else {
            const std::string lost = WLLocalization::Get(ConnectionLostText);
            co_await UIMessage::Instance->WaitClick(lost, retry, false);
        }
    }
    if (m_Session.Kind == BattleKind::Live)
        RememberMatch(m_Session);
}

// False when the opponent, the field or the arena is missing.
RoutineOf<bool> WLBattle::LoadBattle()
{
    using KESTOVA::AssetBundles::ResourceBundle;
    m_Tables = std::make_unique<BattleTables>(KSGameConfigDataCenter::GConfig());
    if (!m_Session.IsComplete() || !m_Tables->FindField(m_Session.Setup.StageCenterID))
        co_return false;
    CreateRunner();
    co_await m_Assets.LoadAll(&m_Session.Setup);

    const auto scene = ResourceBundle::Load<Template>("battle/common/BattleScene");
    if (scene)
        m_BattleScene = Instantiate(*scene).Get<BattleScene>();
    if (!m_BattleScene || !m_BattleScene->Load(*this))
        co_return false;

    m_Loop.emplace(*m_Runner, Rules().Turns == BattleKindRules::TurnSource::Server);
    m_ResultScreen = LoadScreen(ResultScreen); // With its music. Loading it at the end would stall a frame.
    m_GUI = ShowScreen(Rules().HUD);
    SetActive(m_GUI, false);
    co_return true;
}

void WLBattle::CreateRunner()
{
    using TurnSource = BattleKindRules::TurnSource;
    const TurnSource source = Rules().Turns;
    m_Runner = std::make_unique<BattleRunner>(
        *m_Tables, m_Session.Setup,
        BattleRunner::Options{
            .Mode = source == TurnSource::Local ? KSLSManager::Mode::Single : KSLSManager::Mode::Multiple,
            .Send = [](const KSLSActionList& words) { WLClient::Send(WLClient::NetSendAction{words}); },
            .RecordEvents = true});
    m_Runner->TakeEvents(m_Events); // The opening sequence replaces the set-up's events.

    KSLSManager& turns = m_Runner->Turns;
    turns.BlockEvents = !Rules().IsPlayed;
    for (const KSLSActionList& turn : m_Session.Turns)
        turns.RecvAction(turn);
    turns.SyncActions = source != TurnSource::Record && !m_IsSettled;
    if (source == TurnSource::Server) {
        // A turn that comes after the end has no frame to run in.
        WLClient::Battle().OnReceiveAction.Add(*this, [&turns](const KSLSActionList& turn) {
            if (turns.SyncActions)
                turns.RecvAction(turn);
        });
        WLClient::Battle().OnReceiveMultiAction.Add(*this, [&turns](const KSMultiLSActionList& several) {
            if (turns.SyncActions)
                turns.RecvMultiAction(several);
        });
    }

    for (const BattleSession::Player& player : m_Session.Players) {
        if (player.AILevels)
            m_Runner->AddOpponent(player.PlayerID, player.AILevels->Min, player.AILevels->Max);
    }
}

Routine WLBattle::OnStart()
{
    UIMessage::Instance->Hide();
    AudioManager::PlayBGM(Scene().bscom().BattleBGM);
    Scene().SkipOpening();
    if (!m_Session.IsInProgress)
        co_await ShowBattleStart();
    Scene().ShowCoreUnit();
    ShowViewBlack();

    if (Rules().Turns == BattleKindRules::TurnSource::Server)
        co_await StartMatch();
    else
        Log::Info("[KSBattle] Start. type = 0");

    const auto remembered = [this](std::string_view key) {
        return static_cast<int>(StoredSettings::Int(SettingOf(key, m_Session.Kind)));
    };
    m_IsAuto = Rules().IsPlayed && remembered(KSGlobalDefine::SAVEKEY_BATTLE_IS_AUTO) == 1;
    if (Rules().CanSpeedUp)
        ApplySpeedStep(remembered(KSGlobalDefine::SAVEKEY_BATTLE_SPEEDUP));
    SetActive(m_GUI, true);
    RectTransform::Ensure(*m_GUI).RebuildNow(); // So that the units' bars find their places before the first picture.
    ChangeState(State::NORMAL);
    // The server has put a player who was disconnected on auto.
    if (m_IsAuto || m_Session.Kind == BattleKind::Live)
        Send(KSLSAction::CreateAuto(m_Session.MainID, m_IsAuto));
    if (!WLModuleManager::Instance->IsInFront()) // The player has gone away while it was loaded or opened.
        OnAway();
    co_await RunBattle();
}

Routine WLBattle::ShowBattleStart()
{
    ShowScreen("BATTLE_OPENING");
    KSCameraManager& camera = Scene().CameraMgr();
    Scene().CreateCoreUnit(0);
    co_await camera.PlayBattleStart1();
    Scene().CreateCoreUnit(1);
    co_await camera.PlayBattleStart2();
}

Routine WLBattle::StartMatch()
{
    std::optional<WaitNotice> waiting(std::in_place, WLLocalization::Get(1500100129), 1.0f);
    auto start = WLClient::MatchStart();
    // A match that has ended meanwhile is never started.
    while (start.KeepWaiting() && !m_IsSettled)
        co_await NextFrame();
    waiting.reset();
    if (!start.isError()) {
        WLBattleData::Instance().WatchCount = start.data().watchCount;
        Log::Info(Format("[KSBattle] Start. type = {0}", static_cast<int>(start.data().type)));
    } else if (!m_IsSettled) {
        const std::string reason = start.isLostConnection() ? WLLocalization::Get(ConnectionLostText)
                                                            : KSGlobalString::SVError(ClientErrors::MatchStart);
        co_await OnError(reason);
    }
}

// Never returns.
Routine WLBattle::OnError(std::string reason)
{
    if (!WLClient::UserKicked()) {
        WLClient::Disconnect();
        const std::string ok = WLClientAssistant::OKButton();
        co_await UIMessage::Instance->WaitClick(reason, ok, false);
    }
    Quit();
    co_await EndTask();
}
