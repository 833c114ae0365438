#include "server/people/invitations.h"

#include "base/dates.h"
#include "base/strings.h"
#include "datacenters/arenas.h"
#include "datacenters/game_config.h"
#include "server/economy/daily_reset.h"
#include "server/economy/goods.h"
#include "server/people/friends.h"
#include "server/people/mailbox.h"
#include "server/people/player_views.h"
#include "server/pvp/house_accounts.h"
#include "server/requests.h"

using namespace WLClient;
using CoreObjects::Account;
using KSGameConfigDataCenter::GConfig;

namespace {

constexpr int CrownsForReward = 10;

struct PlayerInvitation // By the inviter and the invited player.
{
    static constexpr std::string_view Kind = "player invitation";
    std::int64_t Inviter = 0, Invited = 0;
    std::int32_t Date = 0;
    std::int32_t Crowns = 0;
    bool HasPaidInviter = false, HasPaidInvited = false;

    bool TakesPlace() const { return HasPaidInviter; }
    std::int64_t OtherThan(const ServerPlayer& player) const { return player.ID() == Inviter ? Invited : Inviter; }
    bool& HasPaid(const ServerPlayer& player) { return player.ID() == Inviter ? HasPaidInviter : HasPaidInvited; }
};

struct SeenInvitations // By the player.
{
    static constexpr std::string_view Kind = "seen invitations";
    std::int32_t Date;
};

void Store(const ServerPlayer& player, const PlayerInvitation& invitation)
{
    player.Server.State.Put({invitation.Inviter, invitation.Invited}, invitation);
}

// Between the player and the one who has invited them.
std::optional<PlayerInvitation> FindOwnInvitation(const ServerPlayer& player)
{
    const CoreIDs inviter = player.Account.Recommend();
    return inviter.empty() ? std::nullopt
                           : player.Server.State.Find<PlayerInvitation>({inviter.First().ID, player.ID()});
}

// The player's inviter, then as many of those whom the player has invited as there are places: first those who have
// one, then those who have won the most, as anybody can make accounts.
std::vector<PlayerInvitation> InvitationsAround(const ServerPlayer& player)
{
    std::vector<PlayerInvitation> all = player.Server.State.All<PlayerInvitation>(player.ID());
    std::ranges::sort(all, std::greater{}, [](const PlayerInvitation& invitation) {
        return std::tuple(invitation.TakesPlace(), invitation.Crowns, invitation.Date);
    });
    all.resize(std::min(all.size(), static_cast<std::size_t>(GConfig().RecommendMax())));
    if (const auto own = FindOwnInvitation(player))
        all.insert(all.begin(), *own);
    return all;
}

// More, the higher the arena that the other player has reached.
int TicketsOf(ServerPlayer& player, const PlayerInvitation& invitation)
{
    const ServerPlayer* const other = player.Server.Accounts.Find(invitation.OtherThan(player));
    if (!other)
        return 0;
    const int reached = std::max(1, KSArenaConfigDataCenter::GetArena(other->Account.Trophy()));
    const auto* const arena = CoreObjects::ArenaConfig::OfArena(reached);
    if (!arena)
        return 0;
    return arena->Friend() + (player.ID() == invitation.Inviter ? arena->Recommender() : arena->Recommended());
}

bool CanCollect(const ServerPlayer& player, PlayerInvitation invitation)
{
    return invitation.Crowns >= CrownsForReward && !invitation.HasPaid(player);
}

FriendsQueryFilter MethodFromName(std::string_view name)
{
    constexpr std::string_view names[] = {"manual", "facebook", "line", "wechat"};
    const auto found = std::ranges::find(names, Strings::ToLower(name));
    return found == std::end(names) ? FriendsQueryFilter::Manual
                                    : static_cast<FriendsQueryFilter>(found - std::begin(names));
}

bool CanBeInvitedBy(const ServerPlayer& player, const ServerPlayer& inviter)
{
    constexpr int FirstWeek = 7 * Dates::SecondsPerDay;
    ServerState& state = player.Server.State;
    return player.Account.Recommend().empty() && &inviter != &player && !HouseAccounts::Contains(inviter) &&
           player.Server.UtcSeconds() - player.Account.CreateDate() < FirstWeek &&
           !state.Find<PlayerInvitation>({player.ID(), inviter.ID()}) &&
           std::ranges::count_if(state.All<PlayerInvitation>(inviter.ID()), &PlayerInvitation::TakesPlace) <
               GConfig().RecommendMax() &&
           HasRoomForFriend(player) && HasRoomForFriend(inviter);
}

void SendFriendMail(ServerPlayer& to, const ServerPlayer& newFriend)
{
    constexpr const char* text = "1600061004";
    // In quotes: a name of digits alone would be taken for the id of a text.
    SendMail(to, {.Title = "“" + newFriend.Account.PlayerName() + "”",
                  .Message = text,
                  .Type = EMailType::EMT_INVITE_CODE_ENTERED});
}

// An invitation without effect isn't the player's fault, so the answer is never an error.
NetRecommendSetAck AcceptInvitation(ServerPlayer& player, const NetRecommendSet& request)
{
    ServerPlayer* const inviter = player.Server.Accounts.Find(request.accID);
    if (!inviter || !CanBeInvitedBy(player, *inviter))
        return {};
    player.Account.Recommend({inviter->Account.ID()});
    Store(player, {.Inviter = inviter->ID(), .Invited = player.ID(), .Date = player.Server.UtcSeconds()});
    SendFriendMail(player, *inviter);
    if (MakeFriends(player, *inviter, MethodFromName(request.info)))
        SendFriendMail(*inviter, player);
    return {};
}
SERVE(AcceptInvitation);

NetRecommendInfoAck ServeRecommendInfo(ServerPlayer& player, const NetRecommendInfo&)
{
    const auto seen = player.Server.State.Find<SeenInvitations>(player.ID());
    NetRecommendInfoAck answer{};
    for (const PlayerInvitation& invitation : InvitationsAround(player)) {
        answer.newCount += !seen || invitation.Date > seen->Date;
        answer.rewardCount += CanCollect(player, invitation);
        answer.totalCount += invitation.Inviter == player.ID();
    }
    return answer;
}
SERVE(ServeRecommendInfo);

NetRecommendsGetAck ServeRecommendsGet(ServerPlayer& player, const NetRecommendsGet& request)
{
    constexpr int LongestPage = 100; // Fits into a frame.
    RefuseUnless(request.start >= 0 && request.count >= 0, ErrorCode::ERROR_INVALID_PARAM);
    const std::vector<PlayerInvitation> all = InvitationsAround(player);
    const std::size_t start = std::min<std::size_t>(request.start, all.size());
    const std::size_t end = std::min<std::size_t>(start + std::min(request.count, LongestPage), all.size());
    NetRecommendsGetAck answer{};
    for (const PlayerInvitation& invitation : std::span(all).subspan(start, end - start)) {
        const bool isOwn = invitation.Inviter == player.ID();
        if (const ServerPlayer* const other = player.Server.Accounts.Find(invitation.OtherThan(player)))
            answer.recommends.push_back(
                MakeRecommendView(*other, isOwn ? RecommendKind::Invited : RecommendKind::InvitedBy));
    }
    player.Server.State.Put(player.ID(), SeenInvitations{player.Server.UtcSeconds()});
    return answer;
}
SERVE(ServeRecommendsGet);

NetRecommendStatusQueryAck ServeRecommendStatus(ServerPlayer& player, const NetRecommendStatusQuery& request)
{
    NetRecommendStatusQueryAck answer{};
    for (PlayerInvitation invitation : InvitationsAround(player)) {
        const std::int64_t other = invitation.OtherThan(player);
        if (std::ranges::count(request.accIDs, other) == 0)
            continue;
        const int reward = invitation.HasPaid(player)       ? 0
                           : CanCollect(player, invitation) ? TicketsOf(player, invitation)
                                                            : -1;
        answer.accID2Info[other] = {std::min<int>(invitation.Crowns, CrownsForReward), reward};
    }
    return answer;
}
SERVE(ServeRecommendStatus);

// Of one player, or of all: 0.
NetRecommendReceiveAck CollectInvitationTickets(ServerPlayer& player, const NetRecommendReceive& request)
{
    std::int64_t tickets = 0;
    for (PlayerInvitation invitation : InvitationsAround(player)) {
        const bool isMeant = request.target == 0 || request.target == invitation.OtherThan(player);
        if (!isMeant || !CanCollect(player, invitation))
            continue;
        tickets += TicketsOf(player, invitation);
        invitation.HasPaid(player) = true;
        Store(player, invitation);
    }
    RefuseUnless(tickets > 0, ErrorCode::ERROR_RECOMMEND_REWARD_NOT_FOUND);
    Grant(player, {.Tickets = tickets});
    if (const ServerPlayer* const other = player.Server.Accounts.Find(request.target)) // Not with "Collect all".
        Welcome(player, *other);
    return {};
}
SERVE(CollectInvitationTickets);

// Makes room: only players who have been away for long can be removed, and a few a day.
NetRecommendDelAck RemoveInvitedPlayer(ServerPlayer& player, const NetRecommendDel& request)
{
    GameServer& server = player.Server;
    Account& account = player.Account;
    const ServerPlayer* const other = server.Accounts.Find(request.accID);
    const auto around = InvitationsAround(player);
    const auto found = std::ranges::find_if(
        around, [&](const PlayerInvitation& invitation) { return invitation.OtherThan(player) == request.accID; });
    RefuseUnless(other && found != around.end(), ErrorCode::ERROR_RECOMMEND_ENTITY_NOT_FOUND);
    const std::int64_t away = other->Client ? 0 : server.UtcSeconds() - other->Account.LastLoginDate();
    RefuseUnless(away > GConfig().FriendDelDays() * Dates::SecondsPerDay,
                 ErrorCode::ERROR_RECOMMEND_DAYS_REACHED_NOT_YET);
    if (server.UtcSeconds() >= account.FriendDelRefresh()) {
        account.FriendDelCount(0);
        account.FriendDelRefresh(NextMidnight(server));
    }
    RefuseUnless(account.FriendDelCount() < GConfig().FriendDelMax(), ErrorCode::ERROR_RECOMMEND_LIMIT_REACHED);
    account.FriendDelCount(account.FriendDelCount() + 1);
    server.State.Erase<PlayerInvitation>({found->Inviter, found->Invited});
    EndFriendship(player, *other);
    return {};
}
SERVE(RemoveInvitedPlayer);

} // namespace

void CountInvitedCrown(ServerPlayer& player)
{
    auto invitation = FindOwnInvitation(player);
    if (!invitation || invitation->Crowns >= CrownsForReward)
        return;
    ++invitation->Crowns;
    Store(player, *invitation);
}
