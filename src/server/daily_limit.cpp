/*
 * Keeps a used total per key in the server state, filed under the coming midnight, so the next day
 * finds no entry and starts from zero.
 */
#include "server/daily_limit.h"

#include "server/economy/daily_reset.h"
#include "server/game_server.h"

namespace {

struct UsedToday // By the day's end and the key.
{
    static constexpr std::string_view Kind = "used today";
    std::int32_t Amount = 0;
};

} // namespace

int UseToday(GameServer& server, const StateKey& key, int amount, int limit)
{
    const int midnight = NextMidnight(server);
    const int used = server.State.Find<UsedToday>({midnight, key}).value_or(UsedToday()).Amount;
    // With a limit of 10 and 8 used, asking for 5 grants 2, while -3 passes whole and lowers the
    // total to 5.
    const int granted = std::min(amount, limit - used);
    server.State.EraseBelow<UsedToday>({}, midnight);
    server.State.Put({midnight, key}, UsedToday{used + granted});
    return granted;
}
