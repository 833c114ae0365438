// The local server inside a test, on free ports, with accounts and a clock of its own:
//
//     TestServer server;
//     World world{server.Time};
//     server.ServeUntil([&] { world.Frame(); return arrived; });
#pragma once

#include "base/format.h"
#include "coreobjects/data_sheet.h"
#include "coreobjects/record_class.h"
#include "engine/core/clock.h"
#include "server/game_server.h"
#include "tests/base/temporary_folder.h"

#include <chrono>
#include <thread>
#include <unistd.h>

// All record categories, but no rows.
inline std::string EmptyTables()
{
    DataSheet sheet;
    for (const std::string_view category : RecordClass::Categories())
        sheet.Sections.push_back({RecordClass::Of(category).Declared, {}});
    return sheet.Write();
}

// A loopback address of this process alone. On a shared one, another test's connection could take the server's port
// while it restarts.
inline std::string OwnLoopbackAddress()
{
    const int process = getpid(); // Less than 2^22.
    return Format("127.{0}.{1}.{2}", 1 + (process >> 16), process >> 8 & 255, process & 255);
}

class TestServer
{
public:
    explicit TestServer(std::string dataSheet = EmptyTables())
        : m_Options{.DataSheet = std::move(dataSheet),
                    .Data = m_Folder.Path(),
                    .Address = OwnLoopbackAddress(),
                    .Seed = 1,
                    .SyncToDisk = false,
                    .RequestsPerSecond = 1e6}
    {
        Restart();
    }

    GameServer* operator->() { return m_Server.get(); }
    GameServer& operator*() { return *m_Server; }

    // All connections are lost, and the accounts are reloaded from the database. It answers at the same addresses.
    void Restart()
    {
        Stop();
        m_Server = std::make_unique<GameServer>(m_Options, Time);
        m_Options.LoginPort = m_Server->LoginAddress().Port;
        m_Options.LobbyPort = m_Server->LobbyAddress().Port;
        m_Options.BattlePort = m_Server->BattleAddress().Port;
    }
    GameServer::Options& Options() { return m_Options; } // A change takes effect with the next Restart().
    void Stop() { m_Server = nullptr; }

    // Steps the server until the function returns true; false on timeout. The fake clock doesn't advance.
    template <class Function> bool ServeUntil(Function isDone)
    {
        using namespace std::chrono;
        for (const auto end = steady_clock::now() + 60s; !isDone();) {
            if (steady_clock::now() > end)
                return false;
            if (m_Server) {
                m_Server->Step();
                m_Server->Wait(0.001);
            } else {
                std::this_thread::sleep_for(1ms);
            }
        }
        return true;
    }

    void Step() // Unless it is stopped.
    {
        if (m_Server)
            m_Server->Step();
    }

    ManualClock Time;

private:
    TemporaryFolder m_Folder;
    GameServer::Options m_Options;
    std::unique_ptr<GameServer> m_Server;
};
