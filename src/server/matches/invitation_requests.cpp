// Invitations of friends and guild members to a friendly match, or to be partners in a match of four. They last while
// the inviter is in the lobby.
#include "server/guilds/guild_members.h"
#include "server/matches/match_entry.h"
#include "server/people/friends.h"

using namespace WLClient;

namespace {

bool IsInLobby(const ServerPlayer& player) { return player.Client && player.Client->MatchID == 0; }

struct Invitation
{
    ServerPlayer* From;
    ServerPlayer* To;
    CoreObjects::EGameType Type;
};

// A player is in at most one.
class OpenInvitations
{
public:
    explicit OpenInvitations(GameServer&) {}

    std::optional<Invitation> Find(const ServerPlayer& player, ServerPlayer* Invitation::*role)
    {
        std::erase_if(m_Open, [](const Invitation& open) { return !IsInLobby(*open.From); });
        const auto found = std::ranges::find(m_Open, &player, role);
        return found == m_Open.end() ? std::nullopt : std::optional(*found);
    }
    void Add(const Invitation& invitation) { m_Open.push_back(invitation); }
    void Remove(const Invitation& invitation)
    {
        std::erase_if(m_Open, [&](const Invitation& open) { return open.From == invitation.From; });
    }

private:
    std::vector<Invitation> m_Open;
};

OpenInvitations& InvitationsOf(const ServerPlayer& player) { return player.Server.Service<OpenInvitations>(); }

Invitation FindInvitationOrRefuse(const ServerPlayer& player, ServerPlayer* Invitation::*role)
{
    const std::optional<Invitation> invitation = InvitationsOf(player).Find(player, role);
    RefuseUnless(invitation, ErrorCode::ERROR_MATCH_INVITE_NOT_FOUND);
    return *invitation;
}

// Closes it, and gives the other player the same answer.
template <class Answer> Answer CloseInvitation(const Invitation& invitation, const ServerPlayer& by, Answer answer)
{
    InvitationsOf(by).Remove(invitation);
    if (ServerPlayer& other = &by == invitation.From ? *invitation.To : *invitation.From; IsInLobby(other))
        other.Send(answer);
    return answer;
}

NetMatchInviteNotifyAck NoticeOf(const Invitation& invitation)
{
    const WLNetPlayerData inviter =
        MakeMatchPlayers({invitation.From}, static_cast<MatchType>(invitation.Type)).front();
    NetMatchInviteNotifyAck notice{ErrorCode::SUCCEED,
                                   invitation.Type,
                                   inviter.AccID,
                                   inviter.Name,
                                   invitation.From->Account.Status(),
                                   inviter.Race,
                                   {}};
    for (const WLNetCardData& card : inviter.Deck)
        notice.cards.push_back(card.ID);
    return notice;
}

// An offline player gets the invitation at the next login.
NetMatchInviteAck ServeMatchInvite(ServerPlayer& player, const NetMatchInvite& request)
{
    using enum CoreObjects::EGameType;
    RefuseVersionMismatch(request.abVersion);
    ServerPlayer* const invited = player.Server.Accounts.Find(request.tarID);
    RefuseUnless(invited && invited != &player &&
                     (request.gameType == NonMatchGame || request.gameType == NormalGame2v2),
                 ErrorCode::ERROR_INVALID_PARAM);
    const bool isInOwnGuild = GuildOf(player) && GuildOf(player) == GuildOf(*invited);
    RefuseUnless(isInOwnGuild || AreFriends(player, *invited), ErrorCode::ERROR_MATCH_INVITE_WAITING);
    RefuseUnlessFreeToPlay(player);

    OpenInvitations& open = InvitationsOf(player);
    const std::optional<Invitation> rival = open.Find(*invited, &Invitation::To);
    RefuseUnless((!rival || rival->From == &player) && !open.Find(*invited, &Invitation::From),
                 ErrorCode::ERROR_MATCH_INVITE_WAITING);
    if (const std::optional<Invitation> received = open.Find(player, &Invitation::To)) // This declines it.
        CloseInvitation(*received, player, NetMatchInvitedCancelAck{});
    if (const std::optional<Invitation> earlier = open.Find(player, &Invitation::From))
        CloseInvitation(*earlier, player, NetMatchInviteCancelAck{});

    const Invitation invitation{&player, invited, request.gameType};
    open.Add(invitation);
    if (IsInLobby(*invited))
        invited->Send(NoticeOf(invitation));
    return {invited->Client ? ErrorCode::SUCCEED : ErrorCode::ERROR_MATCH_INVITE_OFFLINE, request.gameType,
            request.tarID, invited->Account.PlayerName(), invited->Account.Status()};
}
SERVE(ServeMatchInvite);

NetMatchInviteNotifyAck ServeMatchInviteNotify(ServerPlayer& player, const NetMatchInviteNotify&)
{
    const std::optional<Invitation> invitation = InvitationsOf(player).Find(player, &Invitation::To);
    RefuseUnless(invitation, ErrorCode::ERROR_DATA_NOT_FOUND);
    return NoticeOf(*invitation);
}
SERVE(ServeMatchInviteNotify);

NetMatchInviteCancelAck ServeMatchInviteCancel(ServerPlayer& player, const NetMatchInviteCancel&)
{
    RefuseUnless(!player.Server.Matches.IsWaiting(player) && !player.Server.Matches.FindFor(player),
                 ErrorCode::ERROR_MATCH_ALREADY_EXISTS); // It has been accepted.
    return CloseInvitation(FindInvitationOrRefuse(player, &Invitation::From), player, NetMatchInviteCancelAck{});
}
SERVE(ServeMatchInviteCancel);

NetMatchInvitedCancelAck ServeMatchInvitedCancel(ServerPlayer& player, const NetMatchInvitedCancel&)
{
    return CloseInvitation(FindInvitationOrRefuse(player, &Invitation::To), player, NetMatchInvitedCancelAck{});
}
SERVE(ServeMatchInvitedCancel);

NetMatchInvitedAck ServeMatchInvited(ServerPlayer& player, const NetMatchInvited& request)
{
    RefuseVersionMismatch(request.abVersion);
    const Invitation invitation = FindInvitationOrRefuse(player, &Invitation::To);
    RefuseUnlessFreeToPlay(player);
    RefuseUnlessFreeToPlay(*invitation.From);
    player.Server.Matches.Request({invitation.From, &player}, static_cast<MatchType>(invitation.Type));
    return CloseInvitation(invitation, player, NetMatchInvitedAck{ErrorCode::SUCCEED, invitation.Type});
}
SERVE(ServeMatchInvited);

void ServeInviteWaitCancel(ServerPlayer& player, const NetMatchInviteWaitMatchedCancel&)
{
    player.Server.Matches.Cancel(player);
}
SERVE(ServeInviteWaitCancel);

} // namespace
