// The local server: the game's backend, on the player's own machine. Each feature has a folder here that serves its
// requests (requests.h) and adds its steps to logins and the daily reset (hooks.h). store/ keeps everything in
// transactions; economy/ pays, grants and counts progress.
#pragma once

#include "base/folder_lock.h"
#include "engine/core/assets/package.h"
#include "engine/core/clock.h"
#include "net/protocol/error_code.h"
#include "net/transport/technology_tcp.h"
#include "server/map/tile_store.h"
#include "server/matches/server_matches.h"
#include "server/record_updates.h"
#include "server/server_accounts.h"
#include "server/server_random.h"
#include "server/store/database.h"
#include "server/store/server_state.h"
#include "server/store/transactions.h"
#include "server/store/unique_names.h"

#include <list>
#include <typeindex>

class GameServer
{
public:
    struct Options
    {
        std::string DataSheet;             // The game's tables, as the packer writes them.
        Files::Path Data;                  // Holds the database.
        std::string Address = "127.0.0.1"; // Listens only there.
        std::uint16_t LoginPort = 0;       // 0: any free port.
        std::uint16_t LobbyPort = 0;
        std::uint16_t BattlePort = 0;
        std::optional<std::uint64_t> Seed = {}; // Seeds Random. Nullopt: a new seed at every start.
        bool SyncToDisk = true;                 // Off: faster, but a power cut may lose the database.
        double RequestsPerSecond = 50;          // Of each connection, with bursts. Faster ones wait in its queue.
        // The sources of map tiles. Without a URL nothing leaves this machine.
        TileStore::Sources Tiles = {.Content = Content::ShippedFolder()};
    };

    static constexpr const char* DatabaseName = "server.db";

    // Throws when another server uses the folder, or its database is corrupt.
    GameServer(const Options& options, const Clock& clock);
    ~GameServer();

    // Stores everything and closes the database, which is a single file then. Only the process's end may follow.
    void Close();

    // Handles the received requests, and sends what is due.
    void Step();

    // Blocks until there is something to serve, or until the timeout.
    void Wait(double seconds);

    // Stable for the database's lifetime. Clients key their login codes by it.
    const std::string& ID() const { return m_ID; }

    IPEndPoint LoginAddress() const { return AddressOf(*m_Login); }
    IPEndPoint LobbyAddress() const { return AddressOf(*m_Lobby); }
    IPEndPoint BattleAddress() const { return AddressOf(*m_Battle); }

    // The server's only time source, so that tests can control it.
    double Now() const { return m_Clock.RealTime(); }
    int UtcSeconds() const { return static_cast<int>(m_Clock.UtcMillis() / 1000); } // 32 bits, as records store it.

    // A feature's in-memory state, such as a cache or a worker thread: one T(GameServer&), created on first use.
    template <class T> T& Service()
    {
        std::shared_ptr<void>& service = m_Services[typeid(T)];
        if (!service)
            service = std::make_shared<T>(*this);
        return *static_cast<T*>(service.get());
    }

    const Files::Path DataFolder;
    const std::shared_ptr<TileStore> Tiles; // Shared with the web server and worker threads.

private:
    const Clock& m_Clock;
    const double m_RequestsPerSecond;
    FolderLock m_Lock;
    Database m_Database;

public:
    ServerRecords Records;
    RecordReaders Readers; // Which clients have which record.
    ServerState State{m_Database};
    UniqueNames Names{m_Database}; // The kinds in use: "player", "guild", "league".
    ServerTransactions Transactions;
    ServerRandom Random;
    ServerAccounts Accounts{*this};
    ServerMatches Matches{*this};

    // Fault injection: requests to answer with an error, by opcode, to test a maintenance, a suspended account and the
    // like. MaintenanceEnd is included if the answer has a field for it.
    std::map<std::int16_t, WLClient::ErrorCode> Refused;
    std::uint32_t MaintenanceEnd = 0;

private:
    IPEndPoint AddressOf(const FrameListener& listener) const { return {m_Address, listener.Port()}; }

    bool CanServe(const ServerClient& client) const;

    std::string m_ID;
    std::map<std::type_index, std::shared_ptr<void>> m_Services;
    KESTOVA::Network::Technology::CTechnologyTCP m_Technology;
    const std::string m_Address;
    std::shared_ptr<FrameListener> m_Login, m_Lobby, m_Battle;
    std::list<ServerClient> m_Clients;
};
