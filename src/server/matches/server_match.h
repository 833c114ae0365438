// One match: it lets its players in, and tells all of them in every turn what all of them have done.
#pragma once

#include "net/protocol/messages/battle.h"

#include <optional>
#include <vector>

class GameServer;
class ServerPlayer;

class ServerMatch
{
public:
    // With fewer than two players, the opponent is played by the only one's client.
    ServerMatch(GameServer& server, std::int32_t id, WLClient::MatchType type, std::vector<ServerPlayer*> players);

    std::int32_t ID() const { return m_ID; }
    bool Has(const ServerPlayer& player) const;

    // The way in for a player who hasn't ended the match yet; none for others.
    std::optional<WLNetGameServerInfo> InfoFor(const ServerPlayer& player) const;

    // What a player's client does, one after the other; it can come back at any time and begin anew. Nothing counts
    // without what goes before it.
    WLClient::NetMatchCheckInAck CheckIn(ServerPlayer& player);
    void GetReady(ServerPlayer& player);
    void Act(ServerPlayer& player, const KSLSActionList& actions);
    void Leave(ServerPlayer& player);

    // Begins the match and its turns when they are due.
    void Step();

    bool IsOver() const;

private:
    struct Participant
    {
        ServerPlayer* Player;
        std::string Token;
        bool IsHere = false;
        bool IsReady = false; // Gets the turns.
        bool IsOver = false;
    };

    Participant& Of(const ServerPlayer& player);
    WLBattlePlayerID IDOf(const Participant& participant) const;
    void Start(Participant& participant);
    template <class Message> void SendToReady(const Message& message);

    GameServer& m_Server;
    std::int32_t m_ID;
    WLClient::MatchType m_Type;
    std::int32_t m_Seed;
    std::vector<WLNetPlayerData> m_Players;
    std::vector<Participant> m_Participants;
    std::vector<KSLSAction> m_Actions; // For the next turn.
    std::vector<KSLSActionList> m_Turns;
    bool m_Started = false;
    double m_Made;
    double m_NextTurn = 0;
    double m_LastSeen; // When somebody was here.
};
