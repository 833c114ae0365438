// The local server inside the game's process, on the driver's clock.
#pragma once

#include "engine/core/assets/package.h"
#include "net/transport/memory_network.h"
#include "server/game_server.h"
#include "server/web_server.h"

// Member order matters: the network exists before the game server, whose constructor already
// listens, and the web server is built last because it takes the game server.
class EmbeddedServer
{
public:
    // The game server keeps a reference to the clock, which must outlive it.
    EmbeddedServer(const GameServer::Options& options, const Clock& clock) : m_Game(options, clock) {}

    std::string Url() const { return m_Web.Url(); }
    void Step() { m_Game.Step(); }
    void EditAccount(std::int64_t account, const std::function<void(CoreObjects::Account&)>& edit)
    {
        m_Game.Transactions.Run([&] { edit(m_Game.Accounts.Find(account)->Account); });
    }

private:
    MemoryNetwork m_Network;
    GameServer m_Game;
    WebServer m_Web{m_Game, Content::ShippedFolder()};
};
