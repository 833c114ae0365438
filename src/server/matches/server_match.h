// One running match. It collects the players' action words into turns, relays those to players and spectators, and runs
// them in the shared simulation, which is authoritative for the result.
#pragma once

#include "net/protocol/messages/battle.h"
#include "server/rate_limit.h"
#include "simulation/battle_simulation.h"

class GameServer;
class ServerPlayer;

// The goals of both sides, as a match's record has them: its winner is derived from these alone, even if the teams
// differed in size.
std::array<int, 2> FinalScores(const BattleSimulation& battle);

class ServerMatch
{
public:
    // Resumes from the record's turns; a new match has none.
    ServerMatch(GameServer& server, const BattleTables& tables, CoreObjects::GameRecord& record);

    std::int32_t ID() const { return static_cast<std::int32_t>(m_Record.SerialNumber()); }
    const BattleSimulation& Battle() const { return m_Battle; }
    std::int64_t League() const; // Whose match it is; 0: none.

    // Whether it is one of the players, and hasn't ended the match yet.
    bool IsPlayedBy(const ServerPlayer& player) const;

    // Returns the connection info. A non-player is admitted as a spectator.
    WLNetGameServerInfo Admit(ServerPlayer& player);
    bool HasAdmitted(const ServerPlayer& player, std::string_view token) const;

    // A client's steps, in order; it can reconnect at any time and start over. A step is ignored without the ones
    // before it.
    WLClient::NetMatchCheckInAck CheckIn(ServerPlayer& player);
    void GetReady(ServerPlayer& player);
    void Act(ServerPlayer& player, const KSLSActionList& maskedWords);
    void Cheer(ServerPlayer& spectator, WLClient::AudienceAction cheer);
    void Leave(ServerPlayer& player);

    // Starts the match and runs its turns when they are due, and settles it at its end. Throws when that can't be
    // stored.
    void Step();
    bool IsSettled() const { return m_IsSettled; }
    void Cancel(); // Aborts the match, and notifies everybody that there is no result.

private:
    // A player or a spectator.
    struct Attendee
    {
        ServerPlayer* Player;
        std::optional<WLBattlePlayerID> Seat; // Nullopt: a spectator.
        std::string Token;
        double LastSeen = 0; // Or when the match was created.
        bool IsConnected = false;
        bool IsReady = false;  // Receives the turns.
        bool HasEnded = false; // Has sent the match-over word.
        int WordsReceived = 0; // Since the check-in; the words' masks depend on it.
        int WordsQueued = 0;   // In the whole match, except for commands.
        int CommandsQueued = 0;
        RateLimit Cheers = {};
    };

    Attendee* Find(const ServerPlayer& player);
    const Attendee* Find(const ServerPlayer& player) const;
    int WatchCount() const;
    template <class Message> void SendToReady(const Message& message);

    bool IsAllowed(const Attendee& sender, KSLSAction word) const;
    static int& CountOf(Attendee& sender, KSLSAction word);
    void PutOnAuto(Attendee& player);

    bool IsDueToStart() const;
    bool IsAbandoned() const;
    void Start();
    void SendStart(const Attendee& attendee);
    void PlayTurn();
    void Settle();

    GameServer& m_Server;
    CoreObjects::GameRecord& m_Record;
    const WLClient::MatchType m_Type;
    const std::vector<WLNetPlayerData> m_Players;
    BattleSimulation m_Battle;
    std::vector<KSLSActionList> m_Turns;
    std::vector<KSLSAction> m_Queued; // For the next turn.
    std::vector<Attendee> m_Attendees;

    bool m_IsStarted = false;
    bool m_IsSettled = false;
    bool m_WasInterrupted = false; // A player has disconnected at some point.
    double m_Created;
    double m_NextTurn = 0;
};
