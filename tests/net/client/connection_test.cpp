#include "net/client/all_requests.h"

#include "coreobjects/records/game_config.h"
#include "engine/core/world.h"
#include "engine/services/stored_settings.h"
#include "net/client/c_network_manager.h"
#include "net/transport/memory_network.h"
#include "tests/expected_errors.h"
#include "tests/local_http_server.h"

#include <gtest/gtest.h>
#include <thread>

using namespace WLClient;
using KESTOVA::Network::Technology::CTechnologyTCP;

namespace {

struct ConnectionTest : testing::Test
{
    // Frames take no time, unless a test lets it pass.
    template <class Condition> void RunUntil(Condition condition)
    {
        while (!condition()) {
            World.Frame();
            std::this_thread::yield();
        }
    }
    ErrorCode ResultOf(NetAsyncOperation wait)
    {
        RunUntil([&] { return !wait.KeepWaiting(); });
        return wait.error();
    }
    FrameConnectionPtr Accept(FrameListener& listener)
    {
        FrameConnectionPtr accepted;
        RunUntil([&] { return bool(accepted = listener.Accept()); });
        return accepted;
    }
    void WaitForEnd(FrameConnection& connection)
    {
        RunUntil([&] { return connection.Current() == FrameConnection::State::Closed; });
    }

    static WLNetGameServerInfo Address(const FrameListener& server, ConnectionStatus status)
    {
        return {.Host = "127.0.0.1", .Port = server.Port(), .Status = status};
    }

    ManualClock Clock;
    ::World World{Clock};
    CNetworkManager& Network = CNetworkManager::Instance();
    CTechnologyTCP Servers;
    const std::shared_ptr<FrameListener> Lobby = Servers.Listen({"127.0.0.1", 0});
    const std::shared_ptr<FrameListener> Battle = Servers.Listen({"127.0.0.1", 0});
    const WLNetGameServerInfo ToLobby = Address(*Lobby, ConnectionStatus::LOBBY);
    const WLNetGameServerInfo ToBattle = Address(*Battle, ConnectionStatus::BATTLE);
};

} // namespace

TEST_F(ConnectionTest, IsKeptForTheSameServerOnly)
{
    EXPECT_EQ(CurrentServer(), ConnectionStatus::INITIAL);
    EXPECT_EQ(ResultOf(Reconnect(ToLobby)), ErrorCode::SUCCEED);
    EXPECT_EQ(CurrentServer(), ConnectionStatus::LOBBY);
    EXPECT_EQ(Network.getLocalIP(), "127.0.0.1");
    const FrameConnectionPtr first = Accept(*Lobby);

    EXPECT_EQ(ResultOf(Reconnect(ToLobby)), ErrorCode::SUCCEED);
    EXPECT_EQ(ResultOf(Reconnect(ToBattle)), ErrorCode::SUCCEED);
    EXPECT_EQ(CurrentServer(), ConnectionStatus::BATTLE);
    WaitForEnd(*first);
    EXPECT_EQ(Lobby->Accept(), nullptr) << "The second call needed no connection.";

    Accept(*Battle)->Close();
    RunUntil([&] { return !Network.isConnected(); });
    EXPECT_EQ(CurrentServer(), ConnectionStatus::BATTLE);
    EXPECT_EQ(ResultOf(Reconnect(ToBattle)), ErrorCode::SUCCEED);
    const FrameConnectionPtr again = Accept(*Battle);

    Disconnect();
    EXPECT_EQ(CurrentServer(), ConnectionStatus::DISCONNECT);
    EXPECT_FALSE(Network.isConnected());
    WaitForEnd(*again);
}

TEST_F(ConnectionTest, GoesToTheServerAskedForLast)
{
    const NetAsyncOperation lobby = Reconnect(ToLobby);
    NetAsyncOperation battle = Reconnect(ToBattle);
    NetAsyncOperation battleToo = Reconnect(ToBattle);
    EXPECT_EQ(ResultOf(lobby), ErrorCode::DISCONNECTED);
    EXPECT_EQ(ResultOf(battle), ErrorCode::SUCCEED);
    EXPECT_EQ(ResultOf(battleToo), ErrorCode::SUCCEED);
    WaitForEnd(*Accept(*Lobby));
    EXPECT_EQ(CurrentServer(), ConnectionStatus::BATTLE);
    Accept(*Battle);
    EXPECT_EQ(Battle->Accept(), nullptr);
}

TEST_F(ConnectionTest, FailsWithoutAServer)
{
    ExpectError("client connect fail");
    ExpectError("has no address");
    const WLNetGameServerInfo nowhere{.Host = "127.0.0.1", .Port = 1, .Status = ConnectionStatus::LOBBY};
    EXPECT_EQ(ResultOf(Reconnect(nowhere)), ErrorCode::FAILED);
    EXPECT_EQ(ResultOf(Reconnect({.Host = "no such host"})), ErrorCode::FAILED);
    EXPECT_EQ(CurrentServer(), ConnectionStatus::INITIAL);

    ASSERT_EQ(ResultOf(Reconnect(ToBattle)), ErrorCode::SUCCEED);
    Accept(*Battle)->Close();
    RunUntil([&] { return !Network.isConnected(); });
    EXPECT_EQ(ResultOf(Reconnect(nowhere)), ErrorCode::FAILED);
    EXPECT_EQ(CurrentServer(), ConnectionStatus::BATTLE) << "The lobby would take the connection over.";
}

TEST_F(ConnectionTest, WaitsEndWithTheRightCode)
{
    ASSERT_EQ(ResultOf(Reconnect(ToLobby)), ErrorCode::SUCCEED);
    const FrameConnectionPtr server = Accept(*Lobby);

    NetAsyncOperation late = Ping();
    Clock.Advance(CONNECTION_TIMEOUT);
    EXPECT_TRUE(late.KeepWaiting());
    Clock.Advance(0.1);
    EXPECT_FALSE(late.KeepWaiting());
    EXPECT_EQ(late.error(), ErrorCode::TIMEOUT);

    // The answer comes after all.
    bool kicked = false;
    SceneObject& listener = World.Create("Listener");
    OnUserKicked().Add(&listener, [&] { kicked = true; });
    server->Send(PackFrame(NetPong{}) + PackFrame(NetUserKickAck{}));
    RunUntil([&] { return kicked; });
    EXPECT_EQ(late.error(), ErrorCode::TIMEOUT);

    NetAsyncOperation discarded = Ping();
    discarded.Discard();
    EXPECT_EQ(discarded.error(), ErrorCode::DISCARD);

    NetAsyncOperation answered = Ping();
    server->Send(PackFrame(NetPong{}));
    server->Close(); // The answer counts, though the connection may have ended before it is read.
    EXPECT_EQ(ResultOf(answered), ErrorCode::SUCCEED);
    RunUntil([&] { return !Network.isConnected(); });
    EXPECT_EQ(ResultOf(Ping()), ErrorCode::DISCONNECTED);
}

TEST_F(ConnectionTest, IsNeverBackBeforeItsLossIsSeen)
{
    MemoryNetwork connectsAtOnce;
    const auto server = Servers.Listen({"127.0.0.1", 0});
    ASSERT_EQ(ResultOf(Reconnect(Address(*server, ConnectionStatus::LOBBY))), ErrorCode::SUCCEED);
    NetAsyncOperation unanswered = Ping();
    Disconnect();
    NetAsyncOperation again = Reconnect(Address(*server, ConnectionStatus::LOBBY));
    EXPECT_FALSE(unanswered.KeepWaiting());
    EXPECT_EQ(unanswered.error(), ErrorCode::DISCONNECTED);
    EXPECT_EQ(ResultOf(again), ErrorCode::SUCCEED);
}

TEST_F(ConnectionTest, DispatchesFramesReceivedBeforeAClose)
{
    ExpectError("ends too early in message 306");
    int received = 0;
    SceneObject& listener = World.Create("Listener");
    OnUserKicked().Add(&listener, [&] { ++received; });
    const auto receive = [&](const std::string& frames) {
        const FrameConnectionPtr connection = Network.Connect({"127.0.0.1", Lobby->Port()});
        const FrameConnectionPtr server = Accept(*Lobby);
        server->Send(frames);
        server->Close();
        WaitForEnd(*connection);
        Network.Use(connection);
        received = 0;
    };
    const std::string frame = PackFrame(NetUserKickAck{});
    std::string many;
    for (int i = 0; i < 1500; ++i)
        many += frame;

    receive(many);
    World.Frame();
    EXPECT_EQ(received, 1000) << "A flood doesn't hold up the picture.";
    EXPECT_TRUE(Network.isConnected());
    World.Frame();
    EXPECT_EQ(received, 1500);
    EXPECT_FALSE(Network.isConnected());

    receive(frame);
    Disconnect();
    EXPECT_FALSE(Network.isConnected());
    World.Frame();
    EXPECT_EQ(received, 1);

    // A battle can't continue after an unparsable turn.
    const std::string broken{2, 0, static_cast<char>(WLNetEventID::EVTID_LSACTION & 0xff),
                             static_cast<char>(WLNetEventID::EVTID_LSACTION >> 8)};
    receive(frame + broken + frame);
    World.Frame();
    EXPECT_EQ(received, 1);
    EXPECT_FALSE(Network.isConnected());
}

TEST_F(ConnectionTest, LearnsThePublicAddress)
{
    ExpectError("[WLClient::LookupIP]");
    std::string answer;
    LocalHttpServer service;
    service.Get("/", [&](const auto&, httplib::Response& response) { response.set_content(answer, "text/plain"); });
    service.Start();

    const std::string url = service.Url();
    const struct
    {
        std::string Url, Answer, Stored;
    } cases[] = {{url, R"({"ip": "1.2.3.4", "country": "DE"})", "DE 1.2.3.4"},
                 {url, R"({"ip": "1.2.3.4", "country": {"code": "FR"}})", "FR 1.2.3.4"},
                 {url, R"({"country_code": "IT"})", "IT "},
                 {url, R"({"country_code2": "ES", "ip": "::1"})", "ES ::1"},
                 {url, R"({"country": 7, "ip": "1.2.3.4"})", "rules' country rules' address"},
                 {url, "[]", "rules' country rules' address"},
                 {url, "busy", "rules' country rules' address"},
                 {"http://127.0.0.1:1", "", "rules' country rules' address"},
                 {"", "", "rules' country rules' address"}};
    auto& rules = CoreObjects::GameConfig::InForce(0);
    rules.DefaultCountryCode("rules' country");
    rules.DefaultIPAddress("rules' address");
    for (const auto& [site, text, stored] : cases) {
        answer = text;
        const auto task = Session::Start(LookupIP(site));
        RunUntil([&] { return !task->Running(); });
        EXPECT_EQ(StoredSettings::Text("CountryCode") + " " + StoredSettings::Text("PublicIP"), stored) << text;
    }
}
