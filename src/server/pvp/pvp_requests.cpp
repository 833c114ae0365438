// A battle against another player's deck. The client simulates it locally, and notifies the server before and after.
#include "coreobjects/records/cards.h"
#include "coreobjects/records/player/guilds.h"
#include "datacenters/campaign.h"
#include "net/protocol/messages/pvp.h"
#include "server/daily_limit.h"
#include "server/matches/match_players.h"
#include "server/matches/match_rewards.h"
#include "server/matches/trophies.h"
#include "server/pvp/house_accounts.h"
#include "server/requests.h"

namespace {

using WLClient::ErrorCode;

// The battle that a player started last, until its result arrives.
struct OpenChallenge
{
    static constexpr std::string_view Kind = "open challenge";
    std::int64_t Opponent = 0;
};

// The results come from clients, so in a day no account can gain much, nor cost another one much. Returns the change of
// the challenger's trophies.
int MoveStake(ServerPlayer& challenger, ServerPlayer& defender, bool hasWon)
{
    constexpr int MaxBetweenTwo = 90, MaxLost = 150;
    constexpr int MaxGained = 600; // Twenty more victories than defeats.
    GameServer& server = challenger.Server;
    const int mine = challenger.Account.Trophy(), theirs = defender.Account.Trophy();
    const int stake = UseToday(server, {"stakes", defender.ID(), challenger.ID()},
                               hasWon ? TrophiesAtStake(mine, theirs) : TrophiesAtStake(theirs, mine), MaxBetweenTwo);
    const auto limitGain = [&server](const ServerPlayer& player, int trophies) {
        return UseToday(server, {"trophies gained", player.ID()}, trophies, MaxGained);
    };
    const int gain = MoveTrophies(challenger, hasWon ? limitGain(challenger, stake) : -stake);
    if (gain < 0) // A defeat that costs nothing, as it does at the bottom, makes no room for more victories.
        limitGain(challenger, gain);
    if (!HouseAccounts::Contains(defender)) // They keep their rung, which their deck is made for.
        MoveTrophies(defender, gain < 0 ? limitGain(defender, -gain)
                                        : -UseToday(server, {"trophies lost", defender.ID()}, gain, MaxLost));
    return gain;
}

ServerPlayer& FindOpponent(ServerPlayer& player, std::int64_t id)
{
    ServerPlayer* const opponent = player.Server.Accounts.Find(id);
    RefuseUnless(opponent && opponent != &player, ErrorCode::ERROR_PVP_OPPONENT_NOT_FOUND);
    return *opponent;
}

// The page shows the players around the caller. It may be some battles old.
bool IsNeighbour(ServerPlayer& player, const ServerPlayer& opponent)
{
    constexpr std::size_t Reach = 15;
    const std::size_t own = player.Server.Records.PlaceOf(player.Account, "Trophy");
    const std::size_t other = player.Server.Records.PlaceOf(opponent.Account, "Trophy");
    return std::max(own, other) - std::min(own, other) <= Reach;
}

// Only the challenger needs the page unlocked.
const ServerPlayer& OpponentToChallenge(ServerPlayer& player, std::int64_t id)
{
    RefuseUnless(KSGameTools::IsUnlockPvp(player.Account), ErrorCode::ERROR_NOT_QUALIFIED);
    const ServerPlayer& opponent = FindOpponent(player, id);
    RefuseUnless(IsNeighbour(player, opponent), ErrorCode::ERROR_PVP_OPPONENT_NOT_FOUND);
    RefuseUnless(HasCompleteDeck(opponent), ErrorCode::ERROR_PVP_CARD_LIST_EXCEPTION);
    return opponent;
}

WLClient::NetPVPPreBattleAck ServePVPPreBattle(ServerPlayer& player, const WLClient::NetPVPPreBattle& request)
{
    const CoreObjects::CardDeck& deck = *DeckInUse(OpponentToChallenge(player, request.opponentAccID));
    WLClient::NetPVPPreBattleAck answer{};
    answer.opponentCardDeck = deck.ID();
    answer.records.Add(deck);
    for (const auto* const card : player.Server.Records.AllIn<CoreObjects::CardEntity>(deck.CardList()))
        answer.records.Add(*card);
    return answer;
}
SERVE(ServePVPPreBattle);

// Costs nothing, so a retry after a lost connection is safe.
WLClient::NetPVPRequestAck ServePVPRequest(ServerPlayer& player, const WLClient::NetPVPRequest& request)
{
    const ServerPlayer& opponent = OpponentToChallenge(player, request.opponentAccID);
    RefuseUnless(HasCompleteDeck(player), ErrorCode::ERROR_PVP_DECK_EXCEPTION);
    player.Server.State.Put(player.ID(), OpenChallenge{opponent.ID()});

    const CoreObjects::Account& account = opponent.Account;
    WLClient::NetPVPRequestAck answer{};
    CoreObjects::PVPPlayerView& view = *answer.pvpPlayerDetail;
    view.PlayerID(opponent.ID());
    view.PlayerName(account.PlayerName());
    view.PlayerLv(account.Level());
    view.Trophy(account.Trophy());
    view.Gender(account.Gender());
    if (const auto* const guild = player.Server.Records.getCoreObject<CoreObjects::Guild>(account.BelongGuild()[0])) {
        view.GuildName(guild->Name());
        view.GuildIcon(guild->Icon());
        view.GuildIconBackground(guild->IconBackground());
    }
    return answer;
}
SERVE(ServePVPRequest);

WLClient::NetPVPResultAck ServePVPResult(ServerPlayer& player, const WLClient::NetPVPResult& request)
{
    const auto challenge = player.Server.State.Find<OpenChallenge>(player.ID());
    RefuseUnless(challenge && challenge->Opponent == request.opponentAccID, ErrorCode::ERROR_PVP_OPPONENT_NOT_JOIN);
    player.Server.State.Erase<OpenChallenge>(player.ID());

    ServerPlayer& opponent = FindOpponent(player, request.opponentAccID);
    CoreObjects::Account& defender = opponent.Account;
    const bool hasWon = request.result == CoreObjects::EBattleResult::Success;
    CountBattle(player, hasWon);
    const int change = MoveStake(player, opponent, hasWon);

    defender.DefenseCount(defender.DefenseCount() + 1);
    defender.DefenseWins(defender.DefenseWins() + (hasWon ? 0 : 1));
    return {ErrorCode::SUCCEED, {}, {change}};
}
SERVE(ServePVPResult);

} // namespace
