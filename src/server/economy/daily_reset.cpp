#include "server/economy/daily_reset.h"

#include "base/dates.h"
#include "server/game_server.h"
#include "server/hooks.h"

namespace {

struct NextDailyReset
{
    static constexpr std::string_view Kind = "next daily reset";
    int Date;
};

} // namespace

int NextMidnight(const GameServer& server) { return static_cast<int>(Dates::NextMidnight(server.UtcSeconds())); }

void ResetIfNewDay(ServerPlayer& player)
{
    GameServer& server = player.Server;
    const auto next = server.State.Find<NextDailyReset>(player.ID());
    const bool isPlausible = next && next->Date <= NextMidnight(server) + Dates::SecondsPerDay; // Else a wrong clock's.
    if (isPlausible && server.UtcSeconds() < next->Date)
        return;
    // Set first: a step may re-enter this function.
    server.State.Put(player.ID(), NextDailyReset{NextMidnight(server)});
    ServerHooks::All().NewDay.Run(player);
}
