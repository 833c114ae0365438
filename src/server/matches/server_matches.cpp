#include "server/matches/server_matches.h"

#include "base/format.h"
#include "base/log.h"
#include "datacenters/game_config.h"
#include "server/guilds/member_matches.h"
#include "server/hooks.h"
#include "server/in_game_message.h"
#include "server/matches/match_players.h"
#include "server/matches/server_match.h"
#include "server/matches/stored_matches.h"
#include "server/server_client.h"

#include <cmath>

using namespace WLClient;

namespace {

constexpr double SearchTimeout = 8; // In seconds.

// By player index; an empty seat is null. Partners sit on one side, and single players are spread over both.
std::vector<ServerPlayer*> SeatParties(std::vector<std::vector<ServerPlayer*>> parties, std::size_t seatCount)
{
    std::ranges::stable_sort(parties, std::greater(), [](const auto& party) { return party.size(); });
    std::vector<ServerPlayer*> seats(seatCount);
    std::array<std::size_t, 2> taken{};
    for (const std::vector<ServerPlayer*>& party : parties) {
        std::size_t side = taken[1] < taken[0];
        for (ServerPlayer* const player : party) {
            if (taken[side] == seatCount / 2)
                side ^= 1;
            seats[2 * taken[side]++ + side] = player;
        }
    }
    return seats;
}

void RestoreMatches(GameServer& server) { server.Matches.Restore(); }
ON_SERVER_START(RestoreMatches);

} // namespace

ServerMatches::ServerMatches(GameServer& server) : m_Server(server) {}
ServerMatches::~ServerMatches() = default;

const BattleTables& ServerMatches::Tables()
{
    if (!m_Tables)
        m_Tables = std::make_unique<BattleTables>(KSGameConfigDataCenter::GConfig());
    return *m_Tables;
}

void ServerMatches::Request(std::vector<ServerPlayer*> party, MatchType type)
{
    double since = m_Server.Now();
    for (ServerPlayer* const player : party) {
        Cancel(*player);
        const auto kept = m_KeptUntil.find(player->ID());
        if (kept != m_KeptUntil.end() && type != MatchType::NonMatchGame) // Which pays nothing.
            since = std::max(since, kept->second);
    }
    if (const double wait = since - m_Server.Now(); wait > 0) {
        for (ServerPlayer* const player : party)
            SendInGameMessage(*player, EInGameMsgType::System, MatchRules::LateSearchText,
                              {std::to_string(static_cast<int>(std::ceil(wait)))});
    }
    const std::int64_t league = type == MatchType::LeagueGame ? party.front()->Account.LeagueID() : 0;
    m_Waiting.push_back({std::move(party), type, since, league});
}

void ServerMatches::Cancel(ServerPlayer& player)
{
    const auto waiting = std::ranges::find_if(m_Waiting, [&](const Waiting& waiting) { return waiting.Has(player); });
    if (waiting == m_Waiting.end())
        return;
    for (ServerPlayer* const other : waiting->Party) {
        if (other != &player)
            other->Send(NetMatchInviteWaitMatchedCancelAck{});
    }
    m_Waiting.erase(waiting);
}

bool ServerMatches::IsWaiting(const ServerPlayer& player) const
{
    return std::ranges::any_of(m_Waiting, [&](const Waiting& waiting) { return waiting.Has(player); });
}

bool ServerMatches::IsLeaguePlaying(std::int64_t league) const
{
    return std::ranges::count(m_Waiting, league, &Waiting::League) > 0 ||
           std::ranges::count(m_Matches, league, [](const auto& match) { return match->League(); }) > 0;
}

ServerMatch* ServerMatches::Find(std::int64_t id)
{
    const auto match = std::ranges::find(m_Matches, id, &ServerMatch::ID);
    return match == m_Matches.end() ? nullptr : match->get();
}

ServerMatch* ServerMatches::FindFor(const ServerPlayer& player)
{
    const auto match = std::ranges::find_if(m_Matches, [&](const auto& match) { return match->IsPlayedBy(player); });
    return match == m_Matches.end() ? nullptr : match->get();
}

void ServerMatches::Leave(ServerPlayer& player)
{
    Cancel(player);
    for (const auto& match : m_Matches)
        match->Leave(player);
}

void ServerMatches::Restore()
{
    using CoreObjects::GameRecord;
    for (const StoredMatch& stored : m_Server.State.All<StoredMatch>()) {
        GameRecord* const record = m_Server.Records.getCoreObject<GameRecord>(GameRecord::Category, stored.Record);
        try {
            if (record && stored.IsFinished)
                StoredMatches::ListIfBrilliant(m_Server, *record, stored);
            else if (record)
                m_Matches.push_back(std::make_unique<ServerMatch>(m_Server, Tables(), *record));
        } catch (const std::exception& error) {
            Log::Error(Format("Match {0} can't be taken up again: {1}", stored.Record, error.what()));
        }
    }
}

void ServerMatches::Step()
{
    for (std::size_t first = 0; first < m_Waiting.size();)
        first = TryToBegin(first) ? 0 : first + 1;

    for (const auto& match : m_Matches) {
        try {
            match->Step();
        } catch (const std::exception& error) {
            Log::Error(Format("Match {0} is called off: {1}", match->ID(), error.what()));
            match->Cancel();
            m_CalledOff.insert(match->ID());
        }
    }
    // Only now: whoever settles one may look up others, and the list has gaps while it is being shortened.
    std::erase_if(m_Matches,
                  [this](const auto& match) { return match->IsSettled() || m_CalledOff.contains(match->ID()); });
    DeleteCalledOff();
    std::erase_if(m_KeptUntil, [now = m_Server.Now()](const auto& kept) { return kept.second <= now; });
}

// Otherwise the next start would take them up again. A full disk may refuse that for a while.
void ServerMatches::DeleteCalledOff()
{
    constexpr double RetryInterval = 1;
    if (m_CalledOff.empty() || m_Server.Now() < m_NextDeletion)
        return;
    try {
        m_Server.Transactions.Run([this] {
            for (const std::int64_t id : m_CalledOff)
                StoredMatches::Delete(m_Server, id);
        });
        m_CalledOff.clear();
    } catch (const std::exception&) {
        m_NextDeletion = m_Server.Now() + RetryInterval;
    }
}

// Starts with that party, plus as many of those queued behind it as fit.
bool ServerMatches::TryToBegin(std::size_t first)
{
    const double now = m_Server.Now();
    const MatchType type = m_Waiting[first].Type;
    if (now < m_Waiting[first].Since)
        return false;
    const auto seatCount = static_cast<std::size_t>(MatchRules::Of(type).PlayerCount);
    std::size_t room = type == MatchType::ProtectedNormalGame ? 1 : seatCount;
    std::vector<std::vector<ServerPlayer*>> parties;
    for (std::size_t i = first; i < m_Waiting.size(); ++i) {
        if (m_Waiting[i].Type == type && m_Waiting[i].League == m_Waiting[first].League &&
            m_Waiting[i].Party.size() <= room && m_Waiting[i].Since <= now)
        {
            parties.push_back(m_Waiting[i].Party);
            room -= parties.back().size();
        }
    }
    if (room > 0 && now <= m_Waiting[first].Since + SearchTimeout)
        return false;

    std::erase_if(m_Waiting, [&](const Waiting& waiting) { return std::ranges::count(parties, waiting.Party) > 0; });
    const bool isAlone = room > 0 && type == MatchType::NormalGame;
    Begin(isAlone ? MatchType::ProtectedNormalGame : type, SeatParties(std::move(parties), seatCount));
    return true;
}

void ServerMatches::Begin(MatchType type, const std::vector<ServerPlayer*>& seats)
{
    ServerMatch* match = nullptr;
    try {
        std::unique_ptr<ServerMatch> made;
        m_Server.Transactions.Run([&] {
            CoreObjects::GameRecord& record = StoredMatches::Create(m_Server, type, MakeMatchPlayers(seats, type));
            made = std::make_unique<ServerMatch>(m_Server, Tables(), record);
            MemberMatches::Announce(m_Server, record);
        });
        match = m_Matches.emplace_back(std::move(made)).get();
    } catch (const std::exception& error) {
        Log::Error(Format("A match can't begin: {0}", error.what()));
    }

    WLNetGameServerInfo failure;
    failure.ResponseCode = ErrorCode::ERROR_INTERNAL_FATAL;
    for (ServerPlayer* const player : seats) {
        if (player)
            player->Send(NetMatchedAck{match ? match->Admit(*player) : failure});
    }
}
