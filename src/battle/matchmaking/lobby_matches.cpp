#include "battle/matchmaking/lobby_matches.h"

#include "battle/matchmaking/match_invitations.h"
#include "battle/matchmaking/match_wait_windows.h"
#include "coreobjects/global_string.h"
#include "datacenters/chests/chest_config.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "lobby/lobby_links.h"
#include "net/client/matches/match_invitations.h"
#include "net/protocol/match_rules.h"
#include "ui/windows/message_box.h"

using WLClient::ErrorCode;
using WLClient::MatchType;

REGISTER_COMPONENT(LobbyMatches, "LobbyMatches");
FILL_LINK(LobbyLinks::Match, [](MatchType type) { LobbyMatches::Match(type); });
FILL_LINK(LobbyLinks::Exersise, LobbyMatches::Exersise);

namespace {

constexpr std::string_view WaitWindowOfTwo = "GEN_MATCH_WINDOW", WaitWindowOfFour = "MATCH_WINDOW";

MatchWaitWindow* ShownWaitWindow()
{
    for (const std::string_view name : {WaitWindowOfTwo, WaitWindowOfFour}) {
        if (auto* const window = UIWindowManager::FindWindow<MatchWaitWindow>(name); window && window->isShown())
            return window;
    }
    return nullptr;
}

RoutineOf<Ref<MatchWaitWindow>> ShowWaitWindow(MatchType type, bool isInvited)
{
    const auto load = UIWindowManager::LoadWindowAsync<MatchWaitWindow>(
        LobbyMatches::Is2v2Match(type) ? WaitWindowOfFour : WaitWindowOfTwo);
    co_await KESTOVA::Threadings::Async::WaitForCompletion(load);
    const Ref<MatchWaitWindow> window = load->result();
    if (!window)
        co_await EndTask();
    window->ShowWait(isInvited);
    co_return window;
}

// For a window that isn't in front any more. An invitation may only have covered it, so the player is told.
void EndSearch(MatchWaitWindow& window)
{
    if (UIWindowManager::Instance->IsStacked(window))
        UIMessage::Instance->PopHint(WLLocalization::Get(KSGlobalString::MATCH_FAILURE), 2);
    window.Close();
}

// The AI is ready immediately; the fake search makes it feel like a real opponent. Closing the window ends the task.
Routine SimulateSearch(Ref<MatchWaitWindow> window)
{
    for (const double end = Time::Real() + 3; Time::Real() < end; co_await NextFrame()) {
        if (!window->isShown()) {
            EndSearch(*window);
            co_await EndTask();
        }
    }
}

// The one wait for a match. An assigned match stops it; see OnAssignMatch().
Routine WaitForMatch(MatchType type, bool isInvited)
{
    const Ref<MatchWaitWindow> window = co_await ShowWaitWindow(type, isInvited);
    if (type == MatchType::ProtectedNormalGame)
        co_await SimulateSearch(window);

    WLClient::NetAsyncOperation wait = isInvited ? WLClient::MatchInviteWaitMatched() : WLClient::MatchRequest(type);
    for (; wait.KeepWaiting(); co_await NextFrame()) {
        if (window->CanLeave() && !window->isShown()) {
            wait.Discard();
            EndSearch(*window);
            auto cancel = isInvited ? WLClient::MatchInviteWaitMatchedCancel() : WLClient::CancelMatch();
            co_await cancel;
            co_return;
        }
    }

    const ErrorCode error = wait.error();
    if (error == ErrorCode::SUCCEED)
        co_return;
    if (wait.isLostConnection())
        co_await WLClientAssistant::Reconnect(error);
    if (isInvited)
        Log::Warning(Format("[UILobby::Do_MatchInvite] match error:{0}", ToString(error)));
    window->Close();
    if (isInvited && error == ErrorCode::DISCARD)
        co_return UIMessage::Instance->PopHint(WLLocalization::Get(KSGlobalString::MATCH_WAIT_MATCHED_CANCEL), 2);

    const std::string failure = WLLocalization::Get(KSGlobalString::MATCH_FAILURE);
    co_await UIMessage::Instance->Show(failure, 2.0f, false);
    if (error == ErrorCode::ERROR_ABVERSION_NOT_MATCHED || error == ErrorCode::ERROR_MATCH_ALREADY_REGISTERED)
        co_await WLClientAssistant::GotoModule(WLModuleManager::INITIAL);
}

Routine Do_Exersise(TrainingData training)
{
    co_await RealSeconds(0.5);
    WLModuleManager::Instance->LoadTraining(std::move(training), true);
}

Routine Do_TrainingMatch(TrainingData training)
{
    const Ref<MatchWaitWindow> window = co_await ShowWaitWindow(MatchType::ProtectedNormalGame, false);
    co_await SimulateSearch(window);
    window->StartTask(window->ShowSuccess());
    co_await Do_Exersise(std::move(training));
}

} // namespace

void LobbyMatches::OnCreate()
{
    Instance = *this;
    if (!WLModuleManager::Instance) // The lobby is only being previewed, without a running game.
        return;
    WLClient::MatchHandler() = OnAssignMatch;
    WLClient::OnMatchInvited().Add(*this, MatchInvitations::ShowReceived);
}

void LobbyMatches::OnDestroy()
{
    if (Instance == this)
        Instance = nullptr;
}

bool LobbyMatches::IsMatching() { return ShownWaitWindow() != nullptr; }
bool LobbyMatches::Is2v2Match(MatchType type) { return MatchRules::Of(type).PlayerCount == 4; }

void LobbyMatches::DelaySearch(double seconds)
{
    if (Instance)
        Instance->m_SearchBegins = Time::Real() + seconds;
}

double LobbyMatches::SearchBegins() { return Instance ? Instance->m_SearchBegins : 0; }

void LobbyMatches::Match(MatchType type) { UILobby::Instance->DoWork(Do_Match(type)); }
void LobbyMatches::Match(TrainingData training) { UILobby::Instance->DoWork(Do_TrainingMatch(std::move(training))); }
void LobbyMatches::Exersise(TrainingData training) { UILobby::Instance->PostWork(Do_Exersise(std::move(training))); }

Routine LobbyMatches::Do_Match(MatchType type)
{
    using namespace KSGlobalString;
    if (!WLClient::isMatchAvailable())
        co_return UIMessage::Instance->PopHint(WLLocalization::Get(MATCH_DECK_NOT_COMPLETED), 2);
    if (type != MatchType::LeagueGame && !KSChestConfigDataCenter::CheckChestList(DataCenter::Account())) {
        const std::string question = WLLocalization::Get(MATCH_CHEST_FULL_WARNING), yes = WLLocalization::Get(CONFIRM),
                          no = WLLocalization::Get(CANCEL);
        const Asset<Texture> picture = Instance->m_ChestFullSprite;
        if (co_await UIMessage::Instance->WaitClick2(question, yes, no, picture, false) != UIMessage::BUTTON_1)
            co_return;
    }
    co_await WaitForMatch(type, false);
}

Routine LobbyMatches::Do_MatchInvite(MatchType type) { return WaitForMatch(type, true); }

// The server link loads the battle when this has ended.
Routine LobbyMatches::OnAssignMatch()
{
    if (!Instance)
        co_return;
    UILobby::Instance->CloseSlot();
    Instance->OnMatchSuccess();
    if (MatchWaitWindow* const window = ShownWaitWindow()) {
        AudioManager::PlaySound(Instance->m_SuccessSound);
        co_await window->ShowSuccess();
    }
    UIMessage::Instance->Hide();
}
