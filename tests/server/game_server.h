// The local server inside a test, on free ports, with accounts and a clock of its own:
//
//     TestServer server;
//     World world{server.Time};
//     server.ServeUntil([&] { world.Frame(); return arrived; });
#pragma once

#include "coreobjects/data_sheet.h"
#include "coreobjects/record_class.h"
#include "engine/core/clock.h"
#include "server/game_server.h"
#include "tests/base/temporary_folder.h"

#include <chrono>

// All kinds of records, but no rows.
inline std::string EmptyTables()
{
    DataSheet sheet;
    for (const std::string_view category : RecordClass::Categories())
        sheet.Sections.emplace_back(RecordClass::Of(category).Declared);
    return sheet.Write();
}

class TestServer
{
public:
    explicit TestServer(std::string dataSheet = EmptyTables()) : m_DataSheet(std::move(dataSheet)) { Restart(); }

    GameServer* operator->() { return m_Server.get(); }
    GameServer& operator*() { return *m_Server; }

    // All connections are lost, and the accounts come from their files. The ports are others.
    void Restart()
    {
        m_Server = nullptr;
        m_Server = std::make_unique<GameServer>(GameServer::Options{m_DataSheet, m_Folder.Path()}, Time);
    }

    // Runs the server until the function says that it is enough; false when that takes too long. The clock stands.
    template <class Function> bool ServeUntil(Function isDone)
    {
        using namespace std::chrono;
        for (const auto end = steady_clock::now() + 20s; !isDone(); m_Server->Step()) {
            if (steady_clock::now() > end)
                return false;
            m_Server->Wait(0.001);
        }
        return true;
    }

    ManualClock Time;

private:
    TemporaryFolder m_Folder;
    std::string m_DataSheet;
    std::unique_ptr<GameServer> m_Server;
};
