#include "net/client/matches/match_invitations.h"

#include "net/client/login.h"

namespace WLClient {

namespace {

struct Invitations
{
    CMatchInviteInfo Info;
    Event<> OnInvited;
};

Invitations& GetInvitationsState() { return Session::Current().Get<Invitations>(); }

void SetInviteStatus(EInviteStatus status, ErrorCode code)
{
    MatchInviteInfo().InviteStatus = code == ErrorCode::SUCCEED ? status : EInviteStatus::Error;
}

} // namespace

CMatchInviteInfo& MatchInviteInfo() { return GetInvitationsState().Info; }
Event<>& OnMatchInvited() { return GetInvitationsState().OnInvited; }

NetAsyncOperation MatchInvite(CoreObjects::EGameType gameType, std::int64_t tarID)
{
    ExpectMatch();
    return Ask(NetMatchInvite{ABVersion(), gameType, tarID});
}

NetAsyncOperation MatchInvited()
{
    ExpectMatch();
    return Ask(NetMatchInvited{ABVersion()});
}

void Receive(NetMatchInviteAck&& answer)
{
    CMatchInviteInfo& info = MatchInviteInfo();
    info.GameType = answer.gameType;
    info.AccID = answer.tarID;
    info.PlayerName = answer.playerName;
    info.Status = answer.status;
    info.InviteStatus = EInviteStatus::Invite;
    Finish<NetMatchInvite>(std::move(answer));
}

void Receive(NetMatchInviteCancelAck&& answer)
{
    SetInviteStatus(EInviteStatus::Canceled, answer.errorCode);
    Finish<NetMatchInviteCancel>(std::move(answer));
}

void Receive(NetMatchInvitedAck&& answer)
{
    if (answer.errorCode == ErrorCode::SUCCEED)
        MatchInviteInfo().GameType = answer.gameType;
    SetInviteStatus(EInviteStatus::InviteAccept, answer.errorCode);
    Finish<NetMatchInvited>(std::move(answer));
}

void Receive(NetMatchInvitedCancelAck&& answer)
{
    SetInviteStatus(EInviteStatus::Canceled, answer.errorCode);
    Finish<NetMatchInvitedCancel>(std::move(answer));
}

void Receive(NetMatchInviteNotifyAck&& answer)
{
    MatchInviteInfo() = {answer.gameType, answer.accID, answer.playerName,    answer.status,
                         answer.race,     answer.cards, EInviteStatus::Invite};
    const ErrorCode code = answer.errorCode;
    Finish<NetMatchInviteNotify>(std::move(answer));
    if (code == ErrorCode::SUCCEED)
        OnMatchInvited()();
}

void Receive(NetMatchInviteWaitMatchedCancelAck&& answer)
{
    if (answer.errorCode == ErrorCode::SUCCEED)
        StopExpectingMatch();
    SetInviteStatus(EInviteStatus::Canceled, answer.errorCode);
}

} // namespace WLClient
