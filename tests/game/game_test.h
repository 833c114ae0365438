// The whole game with the shipped content and the local server in one process, played by the driver (driver/driver.h).
// Every test begins on a new device with an empty server, at noon of 1 January 2026, before the game is launched.
//
//   TEST_F(GameTest, GoldSurvivesARestart)
//   {
//       m_Game.Reach("lobby");
//       EditPlayer([](ServerPlayer& player) { player.Account.Gold(5000); });
//       RestartBoth();
//       m_Game.WaitForText("Strip/Gold", "5,000");
//   }
//
// With STARWATCH_SHOTS=FOLDER in the environment, m_Game.Shot("name") saves screenshots there, and so does a failed
// test. STARWATCH_LANGUAGE=de_dd and STARWATCH_WIDE=1 change how they look (a test that expects English then fails).
// STARWATCH_VERBOSE=1 prints the whole log.
#pragma once

#include "coreobjects/records/game_config.h"
#include "driver/driver.h"
#include "net/transport/memory_network.h"
#include "server/web_server.h"
#include "tests/expected_errors.h"
#include "tests/server/game_server.h"

#include <gtest/gtest.h>

class Display;

class GameTest : public testing::Test
{
protected:
    GameTest();
    ~GameTest() override;
    void TearDown() override;

    // The server. A second player is a TestClient(m_Server): see tests/server/test_client.h.

    ServerPlayer& Player(); // The server's copy of the game's player. Needs a login.
    // Edits the player's records on the server, and syncs the change to a game that is in the lobby.
    void EditPlayer(const std::function<void(ServerPlayer&)>& edit);
    void SkipToEndOfSeason(); // Ten minutes before it.
    void RestartServer();
    void RestartBoth(); // On the same data, back into the lobby.

    // The connection

    void CutLink();
    // The connection drops at the next request of this kind: after the server has received it, or before.
    template <class Request> void LoseAnswerTo() { LoseAnswerTo(Request::Op); }
    void LoseAnswerTo(std::int16_t op) { m_Fates[op] = MemoryNetwork::Fate::DeliverAndCut; }
    template <class Request> void LoseRequest() { LoseRequest(Request::Op); }
    void LoseRequest(std::int16_t op) { m_Fates[op] = MemoryNetwork::Fate::DropAndCut; }
    // At each kind of request twice: after the server has received it, and before.
    void CutAtEachRequest() { m_CutsAtEachRequest = true; }
    // From now on each answer of the lobby's server arrives late. Battles keep their pace.
    void DelayAnswers(double seconds);
    template <class Request> int TimesSent() { return m_TimesSent[Request::Op]; }

    void Language(std::string_view locale);         // "de_dd"; before the launch.
    static CoreObjects::GameConfig& ClientConfig(); // To change the client's rules; after the launch.
    std::shared_ptr<Picture> Render();              // The screen as it is now.

    std::vector<std::string> m_OpenedPages; // Recorded instead of opening a browser.

private:
    Driver::Options DriverOptions();
    MemoryNetwork::Fate Intercept(std::string_view frame);

    std::map<std::int16_t, MemoryNetwork::Fate> m_Fates;
    std::map<std::int16_t, int> m_TimesSent;
    bool m_CutsAtEachRequest = false;
    MemoryNetwork m_Network;
    TemporaryFolder m_Device;
    std::unique_ptr<Display> m_Display; // Opened on the first screenshot.
    Vec2 m_DisplaySize{0, 0};

protected:
    TestServer m_Server;
    WebServer m_Web;
    Driver m_Game;
};
