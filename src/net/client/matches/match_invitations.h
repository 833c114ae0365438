// Match invitations. The server notifies both players, so these answers also arrive as pushes.
#pragma once

#include "engine/core/event.h"
#include "net/client/matches/matchmaking.h"

namespace WLClient {

enum class EInviteStatus
{
    Invite = 0,
    InviteAccept = 1, // By the invited player: both continue with MatchInviteWaitMatched().
    Canceled = 2,
    Error = 3
};

// The last invitation, sent or received.
struct CMatchInviteInfo
{
    CoreObjects::EGameType GameType = CoreObjects::EGameType::None;
    std::int64_t AccID = 0; // The other player.
    std::string PlayerName;
    CoreObjects::EAccountStatus Status = CoreObjects::EAccountStatus::Offline;
    std::int32_t Race = 0; // This and the cards are sent only for the inviting player.
    std::vector<std::int32_t> Cards;
    EInviteStatus InviteStatus = EInviteStatus::Invite;

    bool IsCancelOrError() const
    {
        return InviteStatus == EInviteStatus::Canceled || InviteStatus == EInviteStatus::Error;
    }
};
CMatchInviteInfo& MatchInviteInfo();

// Another player invites this one: MatchInviteInfo() tells who.
Event<>& OnMatchInvited();

NetAsyncOperation MatchInvite(CoreObjects::EGameType gameType, std::int64_t tarID);
inline NetAsyncOperation MatchInviteCancel() { return Ask(NetMatchInviteCancel{}); }

// The invited player accepts or refuses.
NetAsyncOperation MatchInvited();
inline NetAsyncOperation MatchInvitedCancel() { return Ask(NetMatchInvitedCancel{}); }

// Asks for an open invitation to be sent again.
inline NetAsyncOperation MatchInviteNotify() { return Ask(NetMatchInviteNotify{}); }

inline NetAsyncOperation MatchInviteWaitMatched() { return WaitMatched(); }
inline NetAsyncOperation MatchInviteWaitMatchedCancel()
{
    return LeaveMatchWait(Send(NetMatchInviteWaitMatchedCancel{}));
}

void Receive(NetMatchInviteAck&& answer);
void Receive(NetMatchInviteCancelAck&& answer);
void Receive(NetMatchInvitedAck&& answer);
void Receive(NetMatchInvitedCancelAck&& answer);
void Receive(NetMatchInviteNotifyAck&& answer);
void Receive(NetMatchInviteWaitMatchedCancelAck&& answer);

} // namespace WLClient
