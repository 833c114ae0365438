#include "server/matches/match_rewards.h"

#include "coreobjects/records/chests.h"
#include "datacenters/activities.h"
#include "datacenters/arenas.h"
#include "datacenters/chests/chest_config.h"
#include "datacenters/game_config.h"
#include "net/protocol/match_rules.h"
#include "server/economy/daily_reset.h"
#include "server/economy/goods.h"
#include "server/economy/progress.h"
#include "server/game_server.h"
#include "server/matches/trophies.h"

namespace {

constexpr int StreakCountdownSeconds = 600;

void GrantCycleChest(ServerPlayer& player)
{
    CoreObjects::Account& account = player.Account;
    const CoreObjects::ChestConfig* const chest = KSChestConfigDataCenter::GetCurrentChest(account);
    if (!chest)
        return; // The cycle waits for a free slot.
    Grant(player, {.Things = {{chest->ID(), 1}}});

    std::vector<std::int64_t> cycle;
    for (const CoreObjects::ChestCycle* const step : SheetRows<CoreObjects::ChestCycle>())
        cycle.push_back(step->SerialNumber());
    const auto given = account.ChestIndex() == 0 ? cycle.begin() : std::ranges::find(cycle, account.ChestIndex());
    account.ChestIndex(static_cast<int>(given + 1 == cycle.end() ? cycle.front() : given[1]));
}

void GrantArenaGold(ServerPlayer& player)
{
    CoreObjects::Account& account = player.Account;
    const int now = player.Server.UtcSeconds();
    if (now >= account.BattleRewardValidTimesRefresh()) {
        account.BattleRewardValidTimes(0);
        account.BattleRewardValidTimesRefresh(NextMidnight(player.Server));
    }
    if (const int gold = KSArenaConfigDataCenter::GetResource(account.Trophy(), account, now); gold > 0) {
        Grant(player, {.Gold = gold});
        account.BattleRewardValidTimes(account.BattleRewardValidTimes() + 1);
    }
}

WLClient::KSDropResult GrantDrops(ServerPlayer& player, WLClient::MatchType type)
{
    ServerRandom& random = player.Server.Random;
    WLClient::KSDropResult drops;
    for (const KSDropDataCenter::SDropInfo* const activity :
         KSDropDataCenter::GetActivityDropInfo(static_cast<CoreObjects::EGameType>(type), player.Server.UtcSeconds()))
    {
        for (const KSDropDataCenter::SDropItem& group : activity->Drops) {
            if (group.Records.empty() || !random.Chance(group.Probability))
                continue;
            const int count = group.Numbers.empty() ? 1 : random.Pick(group.Numbers);
            drops.Drop2Num[random.Pick(group.Records)] += count;
        }
    }
    Grant(player, {.Things = {drops.Drop2Num.begin(), drops.Drop2Num.end()}});
    return drops;
}

// StreakWins is the whole streak; ArenaStreakWins is the part of it that hasn't earned a streak chest yet.
void ExtendStreak(CoreObjects::Account& account, int now)
{
    account.StreakWins(account.StreakWins() + 1);
    account.ArenaStreakWins(account.ArenaStreakWins() + 1);
    if (now < account.Streak2Expire()) {
        account.StreakChest(KSGameConfigDataCenter::GConfig().StreakWinChestStart() +
                            KSArenaConfigDataCenter::GetArena(account.Trophy()));
        account.StreakChestCount(account.StreakChestCount() + 1);
        account.Streak2Expire(0);
        account.ArenaStreakWins(0);
    } else if (account.ArenaStreakWins() >= 2) {
        account.Streak2Expire(now + StreakCountdownSeconds);
    }
}

void EndStreak(CoreObjects::Account& account)
{
    account.StreakWins(0);
    account.ArenaStreakWins(0);
    account.Streak2Expire(0);
}

} // namespace

void CountBattle(ServerPlayer& player, bool hasWon)
{
    CoreObjects::Account& account = player.Account;
    account.BattleCount(account.BattleCount() + 1);
    if (hasWon) {
        account.CareerWins(account.CareerWins() + 1);
        CountProgress(player, Progress::Win);
    }
}

WLClient::NetMatchOverAck SettlePlayer(ServerPlayer& player, WLClient::MatchType type, MatchOutcome outcome, int stake)
{
    ResetIfNewDay(player);
    const MatchRules rules = MatchRules::Of(type);
    const bool hasWon = outcome == MatchOutcome::Victory;
    CoreObjects::Account& account = player.Account;
    CountBattle(player, hasWon);

    // Before the trophies change: the client shows the chest and gold of the arena that the match was fought in.
    WLClient::NetMatchOverAck result{};
    if (rules.IsRewarded && hasWon) {
        GrantCycleChest(player);
        GrantArenaGold(player);
        result.dropResult = GrantDrops(player, type);
        ExtendStreak(account, player.Server.UtcSeconds());
    } else if (rules.IsRewarded) {
        EndStreak(account);
    }
    if (rules.MovesTrophies)
        result.iTrophyDiff = MoveTrophies(player, hasWon ? stake : -stake);
    return result;
}
