// What one client can't do to the server, and so to everybody else.
#include "net/protocol/messages/account.h"
#include "net/protocol/messages/map.h"
#include "net/protocol/messages/missions.h"
#include "net/transport/memory_network.h"
#include "server/in_game_message.h"
#include "server/server_client.h"
#include "server/web_server.h"
#include "tests/expected_errors.h"
#include "tests/server/served_test.h"

#include <httplib.h>

using namespace WLClient;

namespace {

struct Limits : ServedTest
{
};

// Has no data. It is only the type for which State.Count is asked, and Kind names what is counted.
struct StoredCells
{
    static constexpr std::string_view Kind = "map cell";
};

} // namespace

TEST_F(Limits, ALongTextIsRefusedAndATooLongAnswerIsAnError)
{
    // The language goes into the JSON unescaped, so it must hold no quotes or backslashes.
    const auto logIn = [&](std::string language) {
        const int version = Client.Version();
        return CodeOf(NetLogin{.dataVersion = static_cast<decltype(NetLogin::dataVersion)>(version),
                               .loginData = R"({"RCode":")" + Client.Code + R"(","language":")" + language + R"("})"});
    };
    EXPECT_EQ(logIn(std::string(64'000, 'x')), ErrorCode::ERROR_INVALID_PARAM);
    // The refusal leaves the connection usable, and the player gets his own account.
    EXPECT_EQ(logIn("de"), ErrorCode::SUCCEED);
    EXPECT_EQ(Client.Ask(NetGetPlayerInfo{}).AccId, Client.ID);

    // The order matters: once this update has been received, the next change is held back and goes
    // out with the answer to the mission request, which it makes too long. The language is set on
    // the account itself, past the check at login.
    Player().Account.Gold(1);
    Client.Receive<NetGetPlayerUpdateInfoAck>(); // Further changes wait for a second, or for an answer.
    ExpectError("too long to be sent");
    Player().Account.Language(std::string(65'530, 'x'));
    EXPECT_EQ(CodeOf(NetMissionRefresh{}), ErrorCode::ERROR_INTERNAL_FATAL);
}

TEST_F(Limits, AConnectionGetsOnlyAFewNewAccounts)
{
    TestClient other(Server);
    other.Connect(Server->LoginAddress());
    int accounts = 0;
    // Adds 1 for each account granted; the tries after the third are refused.
    for (int i = 0; i < 20; ++i)
        accounts += other.Ask(NetGetRCode{}).errorCode == ErrorCode::SUCCEED;
    EXPECT_EQ(accounts, 3);
}

TEST_F(Limits, RequestsBeyondTheBudgetWait)
{
    // Set before the restart, so that the new server starts with it.
    Server.Options().RequestsPerSecond = 50;
    Restart();
    TestClient other(Server);
    other.LogIn();
    // Ten seconds' worth at 50 a second. The other player must get his answers meanwhile, and the
    // 30 rounds below leave ample time for the rest.
    for (int i = 0; i < 500; ++i)
        Client.Send(NetPing{});
    const FrameConnection& flooded = *Player().Client->Connection;
    Server.ServeUntil([&] { return flooded.HasFrames(); });
    for (int i = 0; i < 100; ++i)
        other.Ask(NetPing{});
    EXPECT_TRUE(flooded.HasFrames());
    for (int second = 0; second < 30 && flooded.HasFrames(); ++second) {
        Server.Time.Advance(1);
        other.Ask(NetPing{});
        other.Ask(NetPing{});
    }
    EXPECT_FALSE(flooded.HasFrames());
}

TEST(ServerTurns, ABusyClientDoesntHoldUpTheOthers)
{
    // Declared before the server and the clients, so that it exists when they connect and outlives
    // them.
    const MemoryNetwork network; // Each frame arrives when it is sent.
    TestServer server;
    TestClient busy(server), other(server);
    busy.LogIn();
    other.LogIn();
    const auto isWaiting = [&](const TestClient& client) {
        return server->Accounts.Find(client.ID)->Client->Connection->HasFrames();
    };
    for (int i = 0; i < 30; ++i)
        busy.Send(NetPing{});
    other.Send(NetPing{});
    // A single turn: it must not serve all 30 frames of the busy client, but has to reach the one
    // of the other.
    server.Step();
    EXPECT_TRUE(isWaiting(busy));
    EXPECT_FALSE(isWaiting(other));
}

TEST_F(Limits, ClientsThatNeverLogInMakeRoomForOthers)
{
    KESTOVA::Network::Technology::CTechnologyTCP network;
    // Holds on to the connections, so that one which ends was closed by the server.
    std::vector<FrameConnectionPtr> strangers;
    while (strangers.size() < 250) {
        strangers.push_back(network.Connect(Server->LobbyAddress()));
        Server.ServeUntil([&] { return strangers.back()->Alive(); });
    }
    // The oldest stranger has to go, while the newest and the player who is logged in stay.
    EXPECT_TRUE(Server.ServeUntil([&] { return !strangers.front()->Alive(); }));
    EXPECT_TRUE(strangers.back()->Alive());
    EXPECT_TRUE(Player().Client);
}

TEST_F(Limits, WhoeverDoesntReadWhatOthersSendIsCutOff)
{
    const auto send = [this] { SendInGameMessage(Player(), std::string(60'000, 'x')); };
    // Client reads nothing in this loop, so the messages of 60,000 characters pile up until the
    // server drops it. The limit of 1000 ends the loop if that never happens.
    for (int i = 0; i < 1000 && Player().Client; ++i) {
        send();
        Server.Step();
    }
    EXPECT_FALSE(Player().Client);
}

TEST_F(Limits, TheMapsRequestsAreBounded)
{
    EXPECT_EQ(CodeOf(NetGetPlaces{{{7, std::vector<std::string>(3800, "x")}}}), ErrorCode::ERROR_MAP_DATA_EXCEPTION);

    for (int i = 0; i < 400; ++i) { // All over the world.
        Client.Ask(NetEnterMaps{i % 80 - 40.0, i / 3.0});
        // Real time, which the test's clock doesn't move.
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    // 400 places were entered, but at most 256 cells may remain.
    EXPECT_LE(Server->State.Count<StoredCells>(), 64 * 4u);
}

TEST_F(Limits, AWebRequestsBodyIsBounded)
{
    const WebServer web(*Server, {});
    // Cuts off the last character of the address, as the paths below begin with their own slash.
    const std::string url = web.Url().substr(0, web.Url().size() - 1);
    const auto answer = httplib::Client(url).Post("/place-reports", std::string(1 << 20, ' '), "application/json");
    // The server may close the connection before the whole body of 1 MiB is sent, and then there
    // is no answer to read.
    EXPECT_TRUE(!answer || answer->status == 413);
}

TEST_F(Limits, PlaceReportsComeFromTheGameAndFillNoDisk)
{
    const WebServer web(*Server, {});
    httplib::Client client(web.Url().substr(0, web.Url().size() - 1));
    const auto report = [&](const httplib::Headers& headers) {
        return client.Post("/place-reports", headers, R"({"Report":"bad","Place":"x"})", "application/json")->status;
    };
    EXPECT_EQ(report({{"Origin", "https://example.com"}}), 403);
    EXPECT_EQ(client.Get("/tiles/14/1/1.pbf", {{"Sec-Fetch-Site", "cross-site"}})->status, 403);

    const Files::Path file = Server->DataFolder / "place-reports.jsonl";
    // 9 MiB, so much that the next report has to start the file afresh. It is accepted, and under
    // 100 bytes remain.
    Files::Write(file, std::string(9 << 20, ' '));
    EXPECT_EQ(report({}), 200);
    EXPECT_LT(std::filesystem::file_size(file), 100u);
}
