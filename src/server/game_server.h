// The local server: what the game finds behind the network, on the player's own machine. GameServer answers the
// requests (requests.h), which change the players' records; those go to the clients and into files by themselves.
#pragma once

#include "engine/core/clock.h"
#include "net/protocol/error_code.h"
#include "net/transport/technology_tcp.h"
#include "server/server_accounts.h"
#include "server/server_matches.h"
#include "server/server_records.h"

#include <list>

class GameServer
{
public:
    struct Options
    {
        std::string DataSheet;       // The game's tables, as the packer writes them.
        Files::Path Data;            // Keeps the accounts.
        std::uint16_t LoginPort = 0; // 0: any free one. Only this machine is served.
        std::uint16_t LobbyPort = 0;
        std::uint16_t BattlePort = 0;
    };

    GameServer(const Options& options, const Clock& clock);
    ~GameServer();

    // Answers everything that has come, and sends what is due.
    void Step();

    // Sleeps until something comes, at most so long.
    void Wait(double seconds) { m_Technology.Wait(seconds); }

    IPEndPoint LoginAddress() const { return AddressOf(*m_Login); }
    IPEndPoint LobbyAddress() const { return AddressOf(*m_Lobby); }
    IPEndPoint BattleAddress() const { return AddressOf(*m_Battle); }

    double Now() const { return m_Clock.RealTime(); }
    std::int64_t UtcSeconds() const { return m_Clock.UtcMillis() / 1000; }

    ServerRecords Records;
    ServerAccounts Accounts;
    ServerMatches Matches{*this};

    // Requests that are answered with an error, by the number of their message: how a maintenance, a suspended account
    // and the like are tried out. MaintenanceEnd goes along where the answer has a place for it.
    std::map<std::int16_t, WLClient::ErrorCode> Refused;
    std::uint32_t MaintenanceEnd = 0;

private:
    static IPEndPoint AddressOf(const FrameListener& listener);
    void Answer(ServerClient& client, std::string_view content);

    const Clock& m_Clock;
    KESTOVA::Network::Technology::CTechnologyTCP m_Technology;
    std::shared_ptr<FrameListener> m_Login, m_Lobby, m_Battle;
    std::list<ServerClient> m_Clients;
};
