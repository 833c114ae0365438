/*
 * Sets the stake of a battle from the trophy gap, and applies a change to one player together with
 * the records and counts that depend on it.
 */
#include "server/matches/trophies.h"

#include "server/economy/progress.h"
#include "server/guilds/guild_members.h"
#include "server/progress/inviter.h"
#include "server/server_player.h"

#include <algorithm>

int TrophiesAtStake(int winner, int loser)
{
    constexpr int BaseStake = 30, LeadPerTrophy = 12;
    // Equal players stake 30. A winner with 1000 against 1120 gains 30 + 120 / 12 = 40; the limits
    // are 1 and 59.
    return std::clamp(BaseStake + (loser - winner) / LeadPerTrophy, 1, 2 * BaseStake - 1);
}

int MoveTrophies(ServerPlayer& player, int change)
{
    CoreObjects::Account& account = player.Account;
    const int before = account.Trophy(), after = std::max(0, before + change);
    account.Trophy(after);
    account.HighestTrophy(std::max(account.HighestTrophy(), after));
    account.CurrentSeasonHighestTrophy(std::max(account.CurrentSeasonHighestTrophy(), after));
    CountProgress(player, Progress::Trophy, after);
    CreditInviter(player);
    GuildMembers::CountTrophies(player);
    // From 10 trophies, a change of -30 returns -10.
    return after - before;
}
