// All players that this server knows. Their addresses are stable for the server's lifetime.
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
    ServerPlayer* FindByCode(std::string_view code);

    std::map<std::int64_t, ServerPlayer>& All() { return m_Players; } // By id.

    std::set<ServerClient*> Online;

private:
    ServerPlayer& Enter(CoreObjects::Account& account);

    GameServer& m_Server;
    std::map<std::int64_t, ServerPlayer> m_Players;
    std::unordered_map<std::string, std::int64_t> m_ByCode; // By the code's digest. May hold codes that were replaced.
};
