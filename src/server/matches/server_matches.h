// Brings players together, and has all matches that are going on.
#pragma once

#include "server/matches/server_match.h"

#include <list>

class ServerMatches
{
public:
    explicit ServerMatches(GameServer& server) : m_Server(server) {}

    // The player waits for a match of that type, and no longer for another one. Whoever finds no opponent for a normal
    // game within a few seconds plays against the program.
    void Request(ServerPlayer& player, WLClient::MatchType type);
    void Cancel(ServerPlayer& player);

    // None where there is no such match.
    ServerMatch* Find(std::int64_t id);
    ServerMatch* FindFor(const ServerPlayer& player); // One that the player hasn't ended yet.

    // The player's connection has ended.
    void Leave(ServerPlayer& player);

    void Step();

private:
    struct Waiting
    {
        ServerPlayer* Player;
        WLClient::MatchType Type;
        double Since;
    };

    void Begin(WLClient::MatchType type, const std::vector<ServerPlayer*>& players);

    GameServer& m_Server;
    std::vector<Waiting> m_Waiting; // The longest first.
    std::list<ServerMatch> m_Matches;
    std::int32_t m_LastID = 0;
};
