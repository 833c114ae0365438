#include "social/guild/friendly_matches.h"

#include "battle/matchmaking/lobby_matches.h"
#include "coreobjects/global_string.h"
#include "kit/localization.h"
#include "lobby/asked_from.h"
#include "lobby/lobby.h"
#include "net/client/matches/game_records.h"
#include "net/client/matches/match_invitations.h"
#include "net/client/social/guild_chat.h"
#include "progression/replays/replays.h"
#include "social/guild/friendly_windows.h"
#include "social/guild/guild.h"
#include "social/guild/guild_chat.h"
#include "social/guild/guild_requests.h"
#include "social/guild/strings.h"
#include "ui/windows/message_box.h"

using CoreObjects::EGameType;
using WLClient::EInviteStatus;
using WLClient::MatchInviteInfo;

REGISTER_COMPONENT(UIGuildFriendlyWindow, "GuildFriendlyWindow");
REGISTER_COMPONENT(UIGuildGameRecordWindow, "GuildGameRecordWindow");

// The windows

void UIGuildFriendlyWindow::Show(FrameStyle style)
{
    for (int i = 0; i < std::ssize(m_Layouts); ++i)
        SetActive(m_Layouts[i], i == style);
    UIAnimatedWindow::Show();
}

void UIGuildFriendlyWindow::OnGUI1v1Battle() { Guilds::GuildMatchInvite(EGameType::NonMatchGame); }
void UIGuildFriendlyWindow::OnGUI2v2Battle() { Guilds::GuildMatchInvite(EGameType::NormalGame2v2); }

void UIGuildGameRecordWindow::Show(ReviewModel record)
{
    const bool isDuel = record.Players.size() == 2;
    SetActive(m_Review1v1, isDuel);
    SetActive(m_Review2v2, !isDuel);
    const Ref<UIReviewItem>& row = isDuel ? m_Review1v1 : m_Review2v2;
    row->ResetContent(record);
    row->ShowShareButton(false);
    UIAnimatedWindow::Show();
}

namespace Guilds {

namespace {

constexpr std::string_view FriendlyWindowName = "GUILD_FRIENDLY_WINDOW";

UIGuildFriendlyWindow* FriendlyWindow()
{
    return UIWindowManager::FindWindow<UIGuildFriendlyWindow>(FriendlyWindowName);
}

bool IsWaitShown() { return FriendlyWindow() && FriendlyWindow()->isShown(); }

Routine ShowFriendlyWindow(UIGuildFriendlyWindow::FrameStyle style)
{
    return ShowWindow<UIGuildFriendlyWindow>(std::string(FriendlyWindowName), style);
}

Routine Do_GuildMatchInviteCancel()
{
    const auto cancelled = co_await RequestAnswer(WLClient::GuildMatchInviteCancel);
    if (cancelled.error() == WLClient::ErrorCode::ERROR_MATCH_ALREADY_EXISTS) {
        MatchInviteInfo().InviteStatus = EInviteStatus::InviteAccept; // Somebody was quicker.
        co_return;
    }
    WLClient::StopExpectingMatch();
    if (!cancelled.isError())
        UIGuild::Instance->ChatUI().RefreshList(cancelled.data().msgs, false);
}

// Ends with the match, or without one. The server withdraws an invitation after a while, and when the host's connection
// is lost.
Routine WaitForOtherPlayer()
{
    while (MatchInviteInfo().InviteStatus == EInviteStatus::Invite && IsWaitShown()) {
        if (!CNetworkManager::Instance().isConnected() || WLClientAssistant::IsLoginPending()) {
            MatchInviteInfo().InviteStatus = EInviteStatus::Canceled;
            co_await WLClientAssistant::Reconnect(WLClient::ErrorCode::DISCONNECTED);
        }
        co_await NextFrame();
    }
    if (UIGuildFriendlyWindow* const window = FriendlyWindow())
        window->Close(); // An invitation, which the server shows after the wait, may only cover it.
    if (MatchInviteInfo().InviteStatus == EInviteStatus::Invite)
        co_await Do_GuildMatchInviteCancel();
    else if (MatchInviteInfo().IsCancelOrError())
        UIMessage::Instance->PopHint(WLLocalization::Get(GuildStrings::NobodyJoined), 2);
    if (MatchInviteInfo().InviteStatus == EInviteStatus::InviteAccept)
        co_await LobbyMatches::Do_MatchInvite(static_cast<WLClient::MatchType>(MatchInviteInfo().GameType));
}

Routine EndIfRefusedWait(WLClient::NetAsyncOperation answer)
{
    if (answer.isError() && IsWaitShown())
        FriendlyWindow()->Close();
    co_await EndIfRefused(answer);
}

Routine Do_GuildMatchInvite(EGameType gameType)
{
    co_await ShowFriendlyWindow(UIGuildFriendlyWindow::INVITE);
    MatchInviteInfo().GameType = gameType;
    MatchInviteInfo().InviteStatus = EInviteStatus::Invite;
    const auto invited = co_await RequestAnswerOnce(WLClient::GuildMatchInvite, gameType);
    co_await EndIfRefusedWait(invited);
    UIGuild::Instance->ChatUI().RefreshList(invited.data().msgs, true);
    co_await WaitForOtherPlayer();
}

Routine Do_GuildMatchInviteJoin(std::int32_t roomID)
{
    co_await ShowFriendlyWindow(UIGuildFriendlyWindow::JOIN);
    MatchInviteInfo().InviteStatus = EInviteStatus::Invite;
    const auto joined = co_await RequestAnswerOnce(WLClient::GuildMatchInviteJoin, roomID);
    co_await EndIfRefusedWait(joined);
    co_await WaitForOtherPlayer();
}

// The match's record, once the server has sent it. Null: it keeps none.
RoutineOf<const CoreObjects::GameRecord*> FetchRecord(std::int32_t matchID)
{
    const AskedFrom place;
    std::vector<std::int64_t> wanted{matchID};
    co_await RequestAnswer(WLClient::SyncGameRecords, std::move(wanted));
    co_await place.EndIfLeft();
    const auto* const record = CoreObjects::GameRecord::Resolve(matchID);
    if (!record)
        UIMessage::Instance->PopHint(WLLocalization::Get(KSGlobalString::MATCH_INVALID_RECORD), 2);
    co_return record;
}

Routine Do_GuildReplay(std::int32_t matchID)
{
    if (const auto* const record = co_await FetchRecord(matchID))
        co_await Replays::Do_Replay(record->SerialNumber());
}

Routine Do_ShowGuildGameRecordWindow(std::int32_t matchID)
{
    const auto* const record = co_await FetchRecord(matchID);
    const auto model =
        record ? ReviewModel::Of(record->ID(), WLClient::GameRecordListType::User) : std::optional<ReviewModel>();
    if (model)
        co_await ShowWindow<UIGuildGameRecordWindow>("GUILD_GAME_RECORD_WINDOW", *model);
}

} // namespace

void ShowGuildFriendlyWindow() { UILobby::Instance->DoWork(ShowFriendlyWindow(UIGuildFriendlyWindow::FRIENDLY)); }

void GuildMatchInvite(EGameType gameType) { UILobby::Instance->DoWork(Do_GuildMatchInvite(gameType)); }
void GuildMatchInviteCancel() { UILobby::Instance->DoWork(Do_GuildMatchInviteCancel()); }
void GuildMatchInviteJoin(std::int32_t roomID) { UILobby::Instance->DoWork(Do_GuildMatchInviteJoin(roomID)); }

void GuildReplay(std::int32_t matchID)
{
    if (matchID != 0)
        UILobby::Instance->DoWork(Do_GuildReplay(matchID));
}

void GuildWatch(std::int32_t matchID) { Replays::Watch(matchID, 0); }

void ShowGuildGameRecordWindow(std::int32_t matchID)
{
    if (matchID != 0)
        UILobby::Instance->DoWork(Do_ShowGuildGameRecordWindow(matchID));
}

} // namespace Guilds
