// All players that this server knows. Each has a file, which the next start reads again.
#pragma once

#include "server/server_player.h"

#include <map>
#include <memory>

class ServerAccounts
{
public:
    ServerAccounts(GameServer& server, Files::Path folder);

    // A new player, whom the code will log in.
    ServerPlayer& Create(std::string_view code);

    // None where there is no such player.
    ServerPlayer* Find(std::int64_t id);
    ServerPlayer* FindByCode(std::string_view code);

private:
    ServerPlayer& Enter(std::int64_t id);
    void Load(const Files::Path& file);

    GameServer& m_Server;
    Files::Path m_Folder;
    std::map<std::int64_t, std::unique_ptr<ServerPlayer>> m_Players;
};
