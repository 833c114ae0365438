#include "server/leagues/league_standings.h"

#include "datacenters/leagues.h"
#include "server/game_server.h"
#include "server/leagues/house_league.h"
#include "server/pvp/house_accounts.h"

#include <algorithm>
#include <numeric>

using CoreObjects::League;

LeagueStandings::LeagueStandings(GameServer& server, const League& league)
    : m_Players(server.State.All<LeaguePlayer>(league.SerialNumber()))
{
    const std::size_t groups = LeagueRules::GroupNames(league.GroupNames()).size();
    std::vector<std::vector<int>> scores(std::max<std::size_t>(groups, 1)); // None are left of damaged names.
    std::erase_if(m_Players, [&](const LeaguePlayer& player) {
        return !server.Accounts.FindStored(player.Account) || player.Group < 0 || player.Group >= std::ssize(scores);
    });
    for (LeaguePlayer& player : m_Players)
        if (player.IsHouse)
            HouseLeague::Play(player, league, server.UtcSeconds());
    std::ranges::sort(m_Players, {}, [](const LeaguePlayer& player) {
        return std::tuple(-player.Score, player.Matches == 0, player.Scored, player.Joined, -player.Account);
    });

    for (const LeaguePlayer& player : m_Players)
        scores.at(static_cast<std::size_t>(player.Group)).push_back(player.Score);
    std::ranges::transform(scores, std::back_inserter(m_GroupScores), LeaguePrizes::GroupScore);

    // Until somebody of the best group has played, the prize is shown as if all of them did.
    const int best = BestGroups().front();
    const auto members = std::ranges::count(m_Players, best, &LeaguePlayer::Group);
    const auto winners = std::ranges::count_if(
        m_Players, [best](const LeaguePlayer& player) { return player.Group == best && player.Matches > 0; });
    m_Prizes = LeaguePrizes::Share(league.TotalPrize(), league.RegistrationFee(), static_cast<int>(m_Players.size()),
                                   static_cast<int>(winners > 0 ? winners : members));
}

std::vector<int> LeagueStandings::BestGroups() const
{
    std::vector<int> groups(m_GroupScores.size());
    std::iota(groups.begin(), groups.end(), 0);
    std::ranges::stable_sort(groups, std::greater(), [this](int group) { return GroupScore(group); });
    return groups;
}

LeagueStandings::Result LeagueStandings::Of(const ServerPlayer& player) const
{
    const auto found = std::ranges::find(m_Players, player.ID(), &LeaguePlayer::Account);
    if (found == m_Players.end())
        return {};
    const int rank = static_cast<int>(found - m_Players.begin()) + 1;
    if (found->Matches == 0)
        return {rank};
    return {rank, found->Score, m_Prizes.OfRank(rank), found->Group == BestGroups().front() ? m_Prizes.GroupPrize : 0};
}

void LeagueStandings::Enter(const ServerPlayer& player, League& league, int group)
{
    GameServer& server = player.Server;
    server.State.Put({league.SerialNumber(), player.ID()}, LeaguePlayer{.Account = player.ID(),
                                                                        .IsHouse = HouseAccounts::Contains(player),
                                                                        .Group = group,
                                                                        .Joined = server.UtcSeconds()});
    std::vector<int> counts = LeagueRules::Counts(league.GroupPlayerCnts());
    counts.resize(LeagueRules::GroupNames(league.GroupNames()).size());
    ++counts.at(static_cast<std::size_t>(group));
    league.GroupPlayerCnts(LeagueRules::ToJson(counts));
    league.ParticipantCnt(league.ParticipantCnt() + 1);
}

void LeagueStandings::Leave(const ServerPlayer& player, const League& league)
{
    const StateKey key{league.SerialNumber(), player.ID()};
    if (std::optional<LeaguePlayer> left = player.Server.State.Find<LeaguePlayer>(key)) {
        left->HasLeft = true;
        player.Server.State.Put(key, *left);
    }
}

bool LeagueStandings::IsAwaited(GameServer& server, const League& league)
{
    return std::ranges::any_of(server.State.All<LeaguePlayer>(league.SerialNumber()),
                               [](const LeaguePlayer& player) { return !player.IsHouse && !player.HasLeft; });
}
