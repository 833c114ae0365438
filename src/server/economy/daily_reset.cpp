/*
 * Runs the registered steps when a player's stored reset date has passed or can't be right, and
 * stores the next midnight. BringBackDates is itself such a step, so it corrects the player's
 * records on the same occasion.
 */
#include "server/economy/daily_reset.h"

#include "base/dates.h"
#include "coreobjects/records/chests.h"
#include "server/game_server.h"
#include "server/hooks.h"

namespace {

struct NextDailyReset
{
    static constexpr std::string_view Kind = "next daily reset";
    int Date;
};

// What the player did while the machine's date was wrong would keep him waiting until that date.
void BringBackDates(ServerPlayer& player)
{
    using CoreObjects::ChestConfig, CoreObjects::ChestEntity;
    CoreObjects::Account& account = player.Account;
    const int now = player.Server.UtcSeconds();
    // Both dates lie in the past when the clock is right, so the minimum then changes nothing.
    account.ActionPointRefreshDate(std::min(account.ActionPointRefreshDate(), now));
    account.ChestDailyFreeStartDate(std::min(account.ChestDailyFreeStartDate(), now));
    for (const char* const date : {"BattleRewardValidTimesRefresh", "GuildDonateRefresh", "GuildDonateRequestRefresh",
                                   "MissionAssignRefresh", "MissionBountyResetRefresh", "MissionPermanentResetRefresh"})
        account.setAttribute(date, std::min(account.getAttribute(date).ToInt32(), NextMidnight(player.Server)));
    // No unlock can end later than its full duration from now. A chest whose row is missing keeps
    // its date.
    for (ChestEntity* const chest : player.Server.Records.AllIn<ChestEntity>(account.ChestList()))
        if (const ChestConfig* const row = ChestConfig::Resolve(chest->Template()))
            chest->UnlockDate(std::min(chest->UnlockDate(), now + row->UnlockSecs()));
}
ON_NEW_DAY(BringBackDates);

} // namespace

int NextMidnight(const GameServer& server) { return static_cast<int>(Dates::NextMidnight(server.UtcSeconds())); }

void ResetIfNewDay(ServerPlayer& player)
{
    GameServer& server = player.Server;
    const auto next = server.State.Find<NextDailyReset>(player.ID());
    // The extra day tolerates a clock set back slightly: after a reset at 00:01, a clock put back
    // to 23:59 makes the stored date one day later than the next midnight, and it still counts.
    const bool isPlausible = next && next->Date <= NextMidnight(server) + Dates::SecondsPerDay; // Else a wrong clock's.
    if (isPlausible && server.UtcSeconds() < next->Date)
        return;
    // Set first: a step may re-enter this function.
    server.State.Put(player.ID(), NextDailyReset{NextMidnight(server)});
    ServerHooks::All().NewDay.Run(player);
}
