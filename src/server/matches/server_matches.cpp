#include "server/matches/server_matches.h"

#include "server/server_client.h"

using namespace WLClient;

namespace {

constexpr double LongestSearch = 8; // In seconds.

std::size_t PlayersNeeded(MatchType type)
{
    switch (type) {
    case MatchType::ProtectedNormalGame:
        return 1;
    case MatchType::NormalGame2v2:
    case MatchType::FixedCardLevelGame2v2:
    case MatchType::MaxCardLevelGame2v2:
        return 4;
    default:
        return 2;
    }
}

} // namespace

void ServerMatches::Request(ServerPlayer& player, MatchType type)
{
    Cancel(player);
    m_Waiting.push_back({&player, type, m_Server.Now()});
}

void ServerMatches::Cancel(ServerPlayer& player)
{
    std::erase_if(m_Waiting, [&](const Waiting& waiting) { return waiting.Player == &player; });
}

ServerMatch* ServerMatches::Find(std::int64_t id)
{
    const auto match = std::ranges::find(m_Matches, id, &ServerMatch::ID);
    return match == m_Matches.end() ? nullptr : &*match;
}

ServerMatch* ServerMatches::FindFor(const ServerPlayer& player)
{
    const auto match =
        std::ranges::find_if(m_Matches, [&](const auto& match) { return match.InfoFor(player).has_value(); });
    return match == m_Matches.end() ? nullptr : &*match;
}

void ServerMatches::Leave(ServerPlayer& player)
{
    Cancel(player);
    for (ServerMatch& match : m_Matches)
        if (match.Has(player))
            match.Leave(player);
}

void ServerMatches::Step()
{
    for (std::size_t i = 0; i < m_Waiting.size();) {
        const auto [first, type, since] = m_Waiting[i];
        std::vector<ServerPlayer*> players;
        for (const Waiting& waiting : m_Waiting)
            if (waiting.Type == type && players.size() < PlayersNeeded(type))
                players.push_back(waiting.Player);
        if (players.size() == PlayersNeeded(type))
            Begin(type, players);
        else if (type == MatchType::NormalGame && m_Server.Now() > since + LongestSearch)
            Begin(MatchType::ProtectedNormalGame, {first});
        else
            ++i;
    }
    for (ServerMatch& match : m_Matches)
        match.Step();
    std::erase_if(m_Matches, [](const ServerMatch& match) { return match.IsOver(); });
}

void ServerMatches::Begin(MatchType type, const std::vector<ServerPlayer*>& players)
{
    const ServerMatch& match = m_Matches.emplace_back(m_Server, ++m_LastID, type, players);
    for (ServerPlayer* const player : players) {
        Cancel(*player);
        player->Client->Send(NetMatchedAck{*match.InfoFor(*player)});
    }
}
