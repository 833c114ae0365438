// All players that this server knows.
//
// A player stays at his address for the server's lifetime; only one whose creation is rolled back is gone. So a pointer
// to a player can be kept, except by code that may have created him in the same transaction: it keeps his id.
#pragma once

#include "server/server_player.h"

#include <map>
#include <set>
#include <unordered_map>

class ServerAccounts
{
public:
    explicit ServerAccounts(GameServer& server);

    // Creates a player with this login code.
    ServerPlayer& Create(std::string_view code);
    // From now on only this code logs the player in. Whoever is logged in by the old one is logged out.
    void ChangeCode(ServerPlayer& player, std::string_view code);

    // Null where there is no such player.
    ServerPlayer* Find(std::int64_t id);
    ServerPlayer* FindStored(std::int64_t id); // One that the database names: logs once that there is none.
    ServerPlayer* FindByCode(std::string_view code);

    std::map<std::int64_t, ServerPlayer>& All() { return m_Players; } // By id.

    std::set<ServerClient*> Online;

private:
    ServerPlayer& Enter(CoreObjects::Account& account);

    GameServer& m_Server;
    std::map<std::int64_t, ServerPlayer> m_Players;
    std::set<std::int64_t> m_Missing;                       // Those that were logged.
    std::unordered_map<std::string, std::int64_t> m_ByCode; // By the code's digest. May hold codes that were replaced.
};
