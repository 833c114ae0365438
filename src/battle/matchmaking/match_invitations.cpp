#include "battle/matchmaking/match_invitations.h"

#include "app/module_manager.h"
#include "battle/matchmaking/invite_window.h"
#include "battle/matchmaking/lobby_matches.h"
#include "coreobjects/global_string.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "lobby/lobby_popups.h"
#include "ui/windows/message_box.h"

namespace MatchInvitations {

using WLClient::EInviteStatus;
using WLClient::MatchInviteInfo;

namespace {

constexpr std::string_view InviteWindowName = "INVITE_WINDOW";

bool IsInviteWindowShown()
{
    const UIGenericWindow* const window = UIWindowManager::FindWindow(InviteWindowName);
    return window && window->isShown();
}

Ref<UIInviteWindow> ShowInviteWindow(UIInviteWindow::InveiteType kind)
{
    UIInviteWindow* const window = UIWindowManager::LoadWindow<UIInviteWindow>(InviteWindowName);
    if (window)
        window->Show(kind, MatchInviteInfo());
    return window;
}

Routine WaitForMatchIfAccepted()
{
    if (MatchInviteInfo().InviteStatus == EInviteStatus::InviteAccept)
        co_await LobbyMatches::Do_MatchInvite(static_cast<WLClient::MatchType>(MatchInviteInfo().GameType));
}

void TellWithdrawal()
{
    UIMessage::Instance->PopHint(WLLocalization::Get(KSGlobalString::MATCH_WAIT_MATCHED_CANCEL), 2);
}

Routine SendAndWait(WLClient::NetAsyncOperation (*request)()) { co_await RequestAnswer(request); }

Routine Do_InviteMatch(CoreObjects::EGameType type, std::int64_t accountID)
{
    const auto sent = co_await RequestAnswer(WLClient::MatchInvite, type, accountID);
    if (sent.isError() && sent.error() != WLClient::ErrorCode::ERROR_MATCH_INVITE_OFFLINE) {
        constexpr int RefusedText = 1500420135;
        if (!IsInviteWindowShown()) // With an invitation by the same player, who was quicker.
            UIMessage::Instance->PopHint(WLLocalization::Get(RefusedText), 2);
        co_return;
    }
    bool isLinkLost = false;
    const Ref<UIInviteWindow> window = ShowInviteWindow(UIInviteWindow::InveiteType::Invite);
    while (MatchInviteInfo().InviteStatus == EInviteStatus::Invite && window && window->isShown()) {
        co_await NextFrame();
        if (!KESTOVA::Network::CNetworkManager::Instance().isConnected() || WLClientAssistant::IsLoginPending()) {
            MatchInviteInfo().InviteStatus = EInviteStatus::Canceled; // It ended with the connection.
            isLinkLost = true;
            co_await WLClientAssistant::Reconnect(WLClient::ErrorCode::DISCONNECTED); // May bring another one.
        }
    }

    if (MatchInviteInfo().InviteStatus == EInviteStatus::Invite) {
        auto withdrawal = WLClient::MatchInviteCancel();
        co_await withdrawal;
        // The other player was quicker, and the refusal has overwritten that.
        if (withdrawal.error() == WLClient::ErrorCode::ERROR_MATCH_ALREADY_EXISTS)
            MatchInviteInfo().InviteStatus = EInviteStatus::InviteAccept;
    } else {
        if (window && window->isShown())
            window->Close();
        constexpr int DeclinedText = 1600013021;
        if (isLinkLost)
            TellWithdrawal();
        else if (MatchInviteInfo().IsCancelOrError())
            UIMessage::Instance->PopHint(WLLocalization::Get(DeclinedText), 2);
    }
    co_await WaitForMatchIfAccepted();
}

Routine Do_AcceptMatch(std::int64_t inviter)
{
    if (MatchInviteInfo().AccID != inviter) // Another has invited him since.
        co_return TellWithdrawal();
    co_await SendAndWait(WLClient::MatchInvited);
    if (MatchInviteInfo().IsCancelOrError())
        TellWithdrawal();
    co_await WaitForMatchIfAccepted();
}

// The loading screen and the campaign, to which a player returns from a stage, would cover an invitation, and a lesson
// its buttons.
bool CanBeSeen()
{
    return WLModuleManager::Instance->IsIn(WLModuleManager::LOBBY) &&
           !LobbyPopups::IsRunning(LobbyPopup::CampaignReturn) && !LobbyPopups::IsBeingTaught();
}

// By then it may have been withdrawn, so it is asked for again. After a battle the lobby does that by itself.
Routine Do_ShowLater()
{
    co_await Until([] { return CanBeSeen(); });
    if (!IsInviteWindowShown())
        co_await SendAndWait(WLClient::MatchInviteNotify);
}

} // namespace

void InviteMatch(CoreObjects::EGameType type, std::int64_t accountID)
{
    constexpr int AlreadyInvitingText = 1501900021;
    if (IsInviteWindowShown())
        return UIMessage::Instance->PopHint(WLLocalization::Get(AlreadyInvitingText), 2);
    UILobby::Instance->DoWork(Do_InviteMatch(type, accountID));
}

void InviteCancel() { UILobby::Instance->PostWork(SendAndWait(WLClient::MatchInviteCancel)); }

void ShowReceived()
{
    if (CanBeSeen())
        ShowInviteWindow(UIInviteWindow::InveiteType::Invited);
    else
        ShowLater();
}

void ShowLater()
{
    if (UILobby::Instance)
        UILobby::Instance->StartTask(Do_ShowLater());
}

void AcceptMatch()
{
    if (!LobbyMatches::IsMatching())
        UILobby::Instance->PostWork(Do_AcceptMatch(MatchInviteInfo().AccID));
}

void InvitedCancel()
{
    if (UILobby::Instance)
        UILobby::Instance->StartTask(SendAndWait(WLClient::MatchInvitedCancel));
}

} // namespace MatchInvitations
