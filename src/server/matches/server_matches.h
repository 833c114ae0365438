// Matchmaking: the queue, and all running matches.
#pragma once

#include "net/protocol/messages/matches.h"

#include <algorithm>
#include <map>
#include <memory>
#include <set>

class BattleTables;
class GameServer;
class ServerMatch;
class ServerPlayer;

class ServerMatches
{
public:
    explicit ServerMatches(GameServer& server);
    ~ServerMatches();

    // Queues the party for a match of that type, replacing its earlier request. A party of two are partners in a match
    // of four, and otherwise opponents. After a few seconds AI players fill the empty seats.
    void Request(std::vector<ServerPlayer*> party, WLClient::MatchType type);
    // Its next match begins no sooner, so that leaving early doesn't pay.
    void KeepFromPlaying(std::int64_t player, double until) { m_KeptUntil[player] = until; }
    void Cancel(ServerPlayer& player); // The rest of the party is notified, and leaves the queue too.
    bool IsWaiting(const ServerPlayer& player) const;
    bool IsLeaguePlaying(std::int64_t league) const; // One of its matches is searched for, or runs.

    // Null where there is no such match.
    ServerMatch* Find(std::int64_t id);
    ServerMatch* FindFor(const ServerPlayer& player); // One that the player plays in and hasn't ended yet.

    // The player's connection has closed.
    void Leave(ServerPlayer& player);

    // Resumes the matches that the last run of the server has left unfinished.
    void Restore();
    void Step();

    const BattleTables& Tables(); // For all battles of the server.

private:
    struct Waiting
    {
        std::vector<ServerPlayer*> Party;
        WLClient::MatchType Type;
        double Since;        // Later than now for a player who is kept from playing.
        std::int64_t League; // Only its participants are opponents; 0: any players.

        bool Has(const ServerPlayer& player) const { return std::ranges::count(Party, &player) > 0; }
    };

    void DeleteCalledOff();
    bool TryToBegin(std::size_t first);
    void Begin(WLClient::MatchType type, const std::vector<ServerPlayer*>& seats);

    GameServer& m_Server;
    std::vector<Waiting> m_Waiting; // The longest-waiting first.
    std::unique_ptr<BattleTables> m_Tables;
    std::vector<std::unique_ptr<ServerMatch>> m_Matches;
    std::map<std::int64_t, double> m_KeptUntil; // By player.
    std::set<std::int64_t> m_CalledOff;         // Matches that are still to be deleted.
    double m_NextDeletion = 0;
};
