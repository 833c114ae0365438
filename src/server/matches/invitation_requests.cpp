// Invitations of friends and guild members to a friendly match, or to be partners in a match of four. They last while
// the inviter is in the lobby.
//
// An invitation opens a window on the other player's screen. So one that follows soon on another of the same sender is
// shown later, and all strangers count as one; the inviter just waits a little longer for the answer.
#include "server/guilds/friendly_rooms.h"
#include "server/guilds/guild_members.h"
#include "server/hooks.h"
#include "server/matches/match_entry.h"
#include "server/people/friends.h"
#include "server/people/strangers.h"
#include "server/rate_limit.h"

using namespace WLClient;

namespace {

bool IsInLobby(const ServerPlayer& player) { return player.Client && player.Client->MatchID == 0; }

struct Invitation
{
    ServerPlayer* From;
    ServerPlayer* To;
    CoreObjects::EGameType Type;
    bool IsShown = false;
};

NetMatchInviteNotifyAck NoticeOf(const Invitation& invitation);

// A player has sent at most one, and is shown at most one.
class OpenInvitations
{
public:
    explicit OpenInvitations(GameServer& server) : m_Server(server) {}

    std::optional<Invitation> From(const ServerPlayer& player)
    {
        return Find([&](const Invitation& open) { return open.From == &player; });
    }
    std::optional<Invitation> ShownTo(const ServerPlayer& player)
    {
        return Find([&](const Invitation& open) { return open.To == &player && open.IsShown; });
    }
    void Add(const Invitation& invitation)
    {
        m_Open.push_back(invitation);
        ShowNext();
    }
    void Remove(const Invitation& invitation)
    {
        std::erase_if(m_Open, [&](const Invitation& open) { return open.From == invitation.From; });
    }

    void ShowNext()
    {
        EndAbandoned();
        for (Invitation& next : m_Open) {
            if (next.IsShown || !IsInLobby(*next.To) || IsBusy(*next.To) || !MayShow(next))
                continue;
            next.IsShown = true;
            next.To->Send(NoticeOf(next));
        }
    }
    // The receiver wants to play with the sender.
    void EndPause(const Invitation& invitation) { m_Pauses.erase(SenderAndReceiver(invitation)); }
    void ShowFirst(const Invitation& invitation)
    {
        std::stable_partition(m_Open.begin(), m_Open.end(),
                              [&](const Invitation& open) { return open.From == invitation.From; });
        EndPause(invitation);
        ShowNext();
    }

private:
    struct Pause
    {
        RateLimit Limit;
        int Ignored = 0; // Refused, withdrawn or still open.
    };

    static std::pair<std::int64_t, std::int64_t> SenderAndReceiver(const Invitation& invitation)
    {
        return {SenderTo(*invitation.To, *invitation.From), invitation.To->ID()};
    }

    // With another invitation, of the guild's chat too, or a match that he waits for or plays.
    bool IsBusy(const ServerPlayer& player) const
    {
        return m_Server.Matches.IsWaiting(player) || m_Server.Matches.FindFor(player) ||
               FriendlyRooms::HasOne(player) || std::ranges::any_of(m_Open, [&player](const Invitation& open) {
                   return open.From == &player || (open.To == &player && open.IsShown);
               });
    }

    // Those of inviters who have left, so that nobody answers them in vain.
    void EndAbandoned()
    {
        std::erase_if(m_Open, [](const Invitation& open) {
            const bool isAbandoned = !IsInLobby(*open.From);
            if (isAbandoned && open.IsShown && IsInLobby(*open.To))
                open.To->Send(NetMatchInviteCancelAck{});
            return isAbandoned;
        });
    }

    template <class Condition> std::optional<Invitation> Find(Condition isMeant)
    {
        EndAbandoned();
        const auto found = std::ranges::find_if(m_Open, isMeant);
        return found == m_Open.end() ? std::nullopt : std::optional(*found);
    }

    // Doubles the pause each time.
    bool MayShow(const Invitation& invitation)
    {
        constexpr double FirstPause = 5, Forgotten = 600; // In seconds.
        constexpr int MaxDoublings = 6;
        const double now = m_Server.Now();
        std::erase_if(m_Pauses, [&](const auto& pause) { return pause.second.Limit.Allows(now - Forgotten); });
        Pause& pause = m_Pauses[SenderAndReceiver(invitation)];
        if (!pause.Limit.Allows(now))
            return false;
        pause.Limit.Count(now, FirstPause * (1 << std::min(pause.Ignored++, MaxDoublings)), 1);
        return true;
    }

    GameServer& m_Server;
    std::vector<Invitation> m_Open;
    std::map<std::pair<std::int64_t, std::int64_t>, Pause> m_Pauses; // By sender and receiver.
};

OpenInvitations& InvitationsOf(const ServerPlayer& player) { return player.Server.Service<OpenInvitations>(); }

void ShowInvitations(GameServer& server) { server.Service<OpenInvitations>().ShowNext(); }
ON_SERVER_STEP(ShowInvitations);

const Invitation& OrRefuse(const std::optional<Invitation>& invitation)
{
    RefuseUnless(invitation, ErrorCode::ERROR_MATCH_INVITE_NOT_FOUND);
    return *invitation;
}

// Closes it, and gives the other player the same answer.
template <class Answer> Answer CloseInvitation(const Invitation& invitation, const ServerPlayer& by, Answer answer)
{
    InvitationsOf(by).Remove(invitation);
    ServerPlayer& other = &by == invitation.From ? *invitation.To : *invitation.From;
    if (invitation.IsShown && IsInLobby(other))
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
    RefuseUnless(isInOwnGuild || HasFriend(*invited, player), ErrorCode::ERROR_MATCH_INVITE_WAITING);
    RefuseUnlessFreeToPlay(player);

    OpenInvitations& open = InvitationsOf(player);
    if (const std::optional<Invitation> theirs = open.From(*invited); theirs && theirs->To == &player) {
        Welcome(player, *invited);
        open.ShowFirst(*theirs); // It takes the place of a second one.
        return {ErrorCode::ERROR_MATCH_INVITE_WAITING, request.gameType, request.tarID, {}, {}};
    }
    const std::optional<Invitation> rival = open.ShownTo(*invited);
    const bool isInTheWay = // A stranger's window keeps nobody from being next.
        rival && rival->From != &player && HasWelcomed(*invited, *rival->From);
    RefuseUnless(!isInTheWay && !open.From(*invited), ErrorCode::ERROR_MATCH_INVITE_WAITING);
    if (const std::optional<Invitation> received = open.ShownTo(player)) // This declines it.
        CloseInvitation(*received, player, NetMatchInvitedCancelAck{});
    const std::optional<Invitation> earlier = open.From(player);
    const bool isRepeated = earlier && earlier->To == invited && earlier->Type == request.gameType;
    if (earlier && !isRepeated)
        CloseInvitation(*earlier, player, NetMatchInviteCancelAck{});
    if (!isRepeated) // Otherwise the answer was lost.
        open.Add({&player, invited, request.gameType});
    Welcome(player, *invited);
    return {invited->Client ? ErrorCode::SUCCEED : ErrorCode::ERROR_MATCH_INVITE_OFFLINE, request.gameType,
            request.tarID, invited->Account.PlayerName(), invited->Account.Status()};
}
SERVE(ServeMatchInvite);

NetMatchInviteNotifyAck ServeMatchInviteNotify(ServerPlayer& player, const NetMatchInviteNotify&)
{
    const std::optional<Invitation> invitation = InvitationsOf(player).ShownTo(player);
    RefuseUnless(invitation, ErrorCode::ERROR_DATA_NOT_FOUND);
    return NoticeOf(*invitation);
}
SERVE(ServeMatchInviteNotify);

NetMatchInviteCancelAck ServeMatchInviteCancel(ServerPlayer& player, const NetMatchInviteCancel&)
{
    RefuseUnless(!player.Server.Matches.IsWaiting(player) && !player.Server.Matches.FindFor(player),
                 ErrorCode::ERROR_MATCH_ALREADY_EXISTS); // It has been accepted.
    return CloseInvitation(OrRefuse(InvitationsOf(player).From(player)), player, NetMatchInviteCancelAck{});
}
SERVE(ServeMatchInviteCancel);

NetMatchInvitedCancelAck ServeMatchInvitedCancel(ServerPlayer& player, const NetMatchInvitedCancel&)
{
    return CloseInvitation(OrRefuse(InvitationsOf(player).ShownTo(player)), player, NetMatchInvitedCancelAck{});
}
SERVE(ServeMatchInvitedCancel);

NetMatchInvitedAck ServeMatchInvited(ServerPlayer& player, const NetMatchInvited& request)
{
    RefuseVersionMismatch(request.abVersion);
    const Invitation invitation = OrRefuse(InvitationsOf(player).ShownTo(player));
    RefuseUnlessFreeToPlay(player);
    RefuseUnlessFreeToPlay(*invitation.From);
    InvitationsOf(player).EndPause(invitation);
    Welcome(player, *invitation.From);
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
