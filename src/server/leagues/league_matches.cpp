#include "server/leagues/league_matches.h"

#include "server/in_game_message.h"
#include "server/leagues/league_standings.h"
#include "server/leagues/leagues.h"
#include "server/requests.h"

using CoreObjects::League;

namespace {

std::optional<LeaguePlayer> FindIn(const League& league, const ServerPlayer& player)
{
    return player.Server.State.Find<LeaguePlayer>({league.SerialNumber(), player.ID()});
}

// A day of the league begins at the hour at which the league did, so that everybody has as many.
void BeginDay(LeaguePlayer& player, const League& league, int now)
{
    const int day = (now - league.StartTime()) / 86400;
    if (player.Day != day)
        player.MatchesOnDay = 0;
    player.Day = day;
}

} // namespace

void LeagueMatches::Enter(ServerPlayer& player)
{
    const League* const league = Leagues::Of(player);
    std::optional<LeaguePlayer> entry = league ? FindIn(*league, player) : std::nullopt;
    RefuseUnless(entry && Leagues::IsRunning(player.Server, *league), WLClient::ErrorCode::ERROR_UNAUTHORIZED);
    BeginDay(*entry, *league, player.Server.UtcSeconds());
    if (entry->MatchesOnDay >= LeaguePrizes::MatchesPerDay)
        SendInGameMessage(player, WLClient::EInGameMsgType::System, LeaguePrizes::UncountedMatchText,
                          {std::to_string(LeaguePrizes::MatchesPerDay)});
}

void LeagueMatches::Settle(const ServerPlayer& player, const ServerPlayer* opponent, MatchOutcome outcome,
                           int startTime)
{
    GameServer& server = player.Server;
    const League* const league = Leagues::Of(player);
    std::optional<LeaguePlayer> entry = league ? FindIn(*league, player) : std::nullopt;
    if (!entry || startTime < std::max(entry->Joined, league->StartTime()))
        return; // He is in another one.
    BeginDay(*entry, *league, std::min(server.UtcSeconds(), Leagues::EndOf(*league) - 1));
    if (entry->MatchesOnDay >= LeaguePrizes::MatchesPerDay)
        return;
    ++entry->MatchesOnDay;
    ++entry->Matches;
    if (outcome == MatchOutcome::Victory) {
        const std::optional<LeaguePlayer> beaten = opponent ? FindIn(*league, *opponent) : std::nullopt;
        entry->Score += LeaguePrizes::VictoryPoints(entry->Score, beaten ? beaten->Score : 0);
        entry->Scored = server.UtcSeconds();
    }
    server.State.Put({league->SerialNumber(), player.ID()}, *entry);
}
