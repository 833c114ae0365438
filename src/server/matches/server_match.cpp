#include "server/matches/server_match.h"

#include "coreobjects/records/cards.h"
#include "server/make_code.h"
#include "server/server_client.h"

#include <algorithm>

using namespace WLClient;

namespace {

// In seconds.
constexpr double TurnTime = 0.25;
constexpr double MostCaughtUp = 1; // After the machine has slept.
constexpr double LongestWait = 60; // For those who don't get ready, and for the last one to come back.

constexpr std::size_t MostActions = 127; // In a turn, as lists of many turns have room for.

// The kind of an action stands in these bits.
constexpr std::uint32_t MatchOver = 15;
bool IsMatchOver(KSLSAction action) { return (action.Value >> 26 & 15) == MatchOver; }

WLNetPlayerData DataOf(const ServerPlayer& player)
{
    ServerRecords& records = player.Server.Records;
    const CoreObjects::Account& account = player.Account;
    WLNetPlayerData data{};
    data.AccID = static_cast<std::int32_t>(player.ID());
    data.Name = account.PlayerName();
    data.Level = account.Level();
    data.Trophy = account.Trophy();
    const CoreID deckID = account.DeckList()[static_cast<std::size_t>(account.Deck())];
    const auto* const deck = records.getCoreObject<CoreObjects::CardDeck>(deckID);
    if (!deck)
        return data;
    data.Race = deck->Race();
    for (const CoreID& id : deck->CardList())
        if (const auto* const card = records.getCoreObject<CoreObjects::CardEntity>(id))
            data.Deck.push_back({static_cast<std::int32_t>(card->Template()), card->Lv(), card->IsSPActivated()});
    return data;
}

} // namespace

ServerMatch::ServerMatch(GameServer& server, std::int32_t id, MatchType type, std::vector<ServerPlayer*> players)
    : m_Server(server), m_ID(id), m_Type(type), m_Seed(static_cast<std::int32_t>(server.Random())),
      m_Made(server.Now()), m_LastSeen(server.Now())
{
    for (ServerPlayer* const player : players) {
        m_Participants.push_back({player, MakeCode()});
        m_Players.push_back(DataOf(*player));
    }
    if (m_Players.size() == 1) { // The fairest opponent has the same cards.
        m_Players.push_back(m_Players.front());
        m_Players.back().AccID = 0;
        m_Players.back().Name = "Rival";
    }
}

bool ServerMatch::Has(const ServerPlayer& player) const
{
    return std::ranges::find(m_Participants, &player, &Participant::Player) != m_Participants.end();
}

ServerMatch::Participant& ServerMatch::Of(const ServerPlayer& player)
{
    return *std::ranges::find(m_Participants, &player, &Participant::Player);
}

WLBattlePlayerID ServerMatch::IDOf(const Participant& participant) const
{
    return WLBattlePlayerID::FromIndex(static_cast<int>(&participant - m_Participants.data()));
}

std::optional<WLNetGameServerInfo> ServerMatch::InfoFor(const ServerPlayer& player) const
{
    const auto participant = std::ranges::find(m_Participants, &player, &Participant::Player);
    if (participant == m_Participants.end() || participant->IsOver)
        return std::nullopt;
    const IPEndPoint address = m_Server.BattleAddress();
    return WLNetGameServerInfo{address.Address, address.Port, participant->Token, m_ID};
}

template <class Message> void ServerMatch::SendToReady(const Message& message)
{
    for (const Participant& participant : m_Participants)
        if (participant.IsReady)
            participant.Player->Client->Send(message);
}

NetMatchCheckInAck ServerMatch::CheckIn(ServerPlayer& player)
{
    Participant& participant = Of(player);
    participant.IsHere = true;
    player.Account.Status(CoreObjects::EAccountStatus::Busy);
    SendToReady(NetMatchPlayerConnectionStateChanged{IDOf(participant), 1});
    const auto count = static_cast<std::int32_t>(m_Players.size());
    return {true, m_ID, m_Type, IDOf(participant), m_Seed, count, m_Players};
}

void ServerMatch::GetReady(ServerPlayer& player)
{
    Participant& participant = Of(player);
    participant.IsReady = participant.IsHere && !participant.IsOver;
    if (m_Started && participant.IsReady)
        Start(participant);
}

void ServerMatch::Start(Participant& participant)
{
    ServerClient& client = *participant.Player->Client;
    client.Send(NetMatchStartAck{});
    if (!m_Turns.empty())
        client.Send(NetRecvMultiAction{{m_ID, m_Turns}});
}

void ServerMatch::Act(ServerPlayer& player, const KSLSActionList& actions)
{
    Participant& participant = Of(player);
    if (!participant.IsReady)
        return;
    for (const KSLSAction action : actions.ActionList) {
        if (!IsMatchOver(action)) {
            m_Actions.push_back(action);
        } else if (!participant.IsOver) {
            participant.IsOver = true;
            participant.IsReady = false;
            player.Client->Send(NetMatchOverAck{});
        }
    }
}

void ServerMatch::Leave(ServerPlayer& player)
{
    Participant& participant = Of(player);
    if (!std::exchange(participant.IsHere, false))
        return;
    participant.IsReady = false;
    m_LastSeen = m_Server.Now();
    if (!participant.IsOver)
        SendToReady(NetMatchPlayerConnectionStateChanged{IDOf(participant), 0});
}

void ServerMatch::Step()
{
    const double now = m_Server.Now();
    if (!m_Started) {
        const bool allReady = std::ranges::all_of(m_Participants, &Participant::IsReady);
        const bool anyReady = std::ranges::any_of(m_Participants, &Participant::IsReady);
        if (!allReady && (!anyReady || now < m_Made + LongestWait))
            return;
        m_Started = true;
        m_NextTurn = now + TurnTime;
        for (Participant& participant : m_Participants)
            if (participant.IsReady)
                Start(participant);
    }
    for (m_NextTurn = std::max(m_NextTurn, now - MostCaughtUp); m_NextTurn <= now; m_NextTurn += TurnTime) {
        const auto end = m_Actions.begin() + static_cast<std::ptrdiff_t>(std::min(m_Actions.size(), MostActions));
        m_Turns.push_back({{m_Actions.begin(), end}});
        m_Actions.erase(m_Actions.begin(), end);
        SendToReady(NetRecvAction{m_Turns.back()});
    }
}

bool ServerMatch::IsOver() const
{
    if (std::ranges::all_of(m_Participants, &Participant::IsOver))
        return true;
    return std::ranges::none_of(m_Participants, &Participant::IsHere) && m_Server.Now() > m_LastSeen + LongestWait;
}
