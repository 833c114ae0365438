// Who takes part in a league, with their scores, ranks and prizes.
#pragma once

#include "coreobjects/records/player/matches.h"
#include "datacenters/league_prizes.h"

class GameServer;
class ServerPlayer;

struct LeaguePlayer
{
    static constexpr std::string_view Kind = "league player";

    std::int64_t Account = 0;
    bool IsHouse = false; // Its score follows from the clock: see house_league.h.
    std::int32_t Group = 0;
    std::int32_t Joined = 0; // Times are in epoch seconds.
    std::int32_t Score = 0;
    std::int32_t Scored = 0;  // When it reached that score.
    std::int32_t Matches = 0; // Those that count.
    std::int32_t Day = 0;     // Of the league, from 0, with the matches that counted on it.
    std::int32_t MatchesOnDay = 0;
    bool HasLeft = false;
};

class LeagueStandings
{
public:
    using League = CoreObjects::League;

    LeagueStandings(GameServer& server, const League& league);

    // The highest score first; of equal ones, the earlier. Those who haven't played come last.
    const std::vector<LeaguePlayer>& Players() const { return m_Players; }
    std::vector<int> BestGroups() const; // All of them, the highest score first.
    int GroupScore(int group) const { return m_GroupScores.at(static_cast<std::size_t>(group)); }
    const LeaguePrizes::Table& Prizes() const { return m_Prizes; }

    struct Result
    {
        int Rank = -1; // The player isn't in the league.
        int Score = 0;
        int Prize = 0; // Only for those who have played, as the next one.
        int GroupPrize = 0;
    };
    Result Of(const ServerPlayer& player) const;

    static void Enter(const ServerPlayer& player, League& league, int group);
    static void Leave(const ServerPlayer& player, const League& league); // It keeps its rank.
    static bool IsAwaited(GameServer& server, const League& league);     // Whether a player hasn't left it yet.

private:
    std::vector<LeaguePlayer> m_Players;
    std::vector<int> m_GroupScores;
    LeaguePrizes::Table m_Prizes;
};
