#include "server/leagues/house_league.h"

#include "datacenters/leagues.h"
#include "server/game_server.h"
#include "server/leagues/league_standings.h"
#include "server/leagues/leagues.h"
#include "server/pvp/house_accounts.h"

using CoreObjects::League;

namespace {

constexpr const char* Title = "Open Sky League"; // Nobody else can take it while the league is open.

constexpr int DaySeconds = 86400;

constexpr int Donation = 800; // In gold: without it, few of the prizes would be worth the fee.

} // namespace

void HouseLeague::CreateIfNoneRuns(GameServer& server)
{
    const auto last = server.Names.Find("league", Title);
    const League* const running = last ? Leagues::Find(server, *last) : nullptr;
    if (running && !Leagues::HasFinished(server, *running)) // Or begins later, by a clock that was set back.
        return;

    std::vector<ServerPlayer*> accounts = HouseAccounts::All(server);
    std::erase_if(accounts, [](const ServerPlayer* account) { return !LeagueRules::AreOpenTo(account->Account); });
    if (accounts.empty())
        return;
    const std::vector<std::string> groups{"Comets", "Novas", "Pulsars"};
    const auto preparingTime = static_cast<std::uint32_t>(LeagueRules::PreparingTimes().front());
    League& league = Leagues::Create(*accounts.back(), {Title, "Everybody is welcome! · Alle sind willkommen!",
                                                        LeagueRules::ToJson(groups), preparingTime, 0, 0, ""});
    league.TotalPrize(league.TotalPrize() + Donation);
    Leagues::Schedule(server, league, server.UtcSeconds(), league.Duration());
    for (std::size_t i = 0; i < accounts.size(); ++i)
        LeagueStandings::Enter(*accounts[i], league, static_cast<int>(i % groups.size()));
}

// It plays every match that counts, spread over the day, and wins more or less of them in each league.
void HouseLeague::Play(LeaguePlayer& player, const League& league, int now)
{
    constexpr int Pause = DaySeconds / LeaguePrizes::MatchesPerDay;
    ServerRandom random(static_cast<std::uint64_t>(league.SerialNumber() * 1'000'003 + player.Account));
    const int chance = random.Between(1500, 7500);
    for (int start = league.StartTime(); start < Leagues::EndOf(league); start += Pause) {
        const int time = start + random.Between(0, Pause - 1);
        const bool wins = random.Chance(chance);
        if (time > now)
            break;
        ++player.Matches;
        if (wins) {
            player.Score += LeaguePrizes::VictoryPoints(0, 0);
            player.Scored = time;
        }
    }
}
