// A client that talks to the server message by message, with a record store of its own.
#pragma once

#include "coreobjects/records/game_config.h"
#include "net/protocol/catalogue.h"
#include "net/protocol/shared_version.h"
#include "net/transport/technology_tcp.h"
#include "tests/server/game_server.h"

#include <gtest/gtest.h>

// The client has no loop of its own: whenever it waits, it runs the server through ServeUntil and
// looks at its connection in between.
class TestClient
{
public:
    explicit TestClient(TestServer& server) : m_Server(server) { Records.loadBinary(server.Options().DataSheet); }

    // Replaces the connection before, so a client is at one address at a time: login, then lobby,
    // then match.
    void Connect(const IPEndPoint& address)
    {
        m_Connection = m_Technology.Connect(address);
        EXPECT_TRUE(m_Server.ServeUntil([&] { return m_Connection->Current() == FrameConnection::State::Open; }));
    }
    void Disconnect() { m_Connection = nullptr; }

    template <class Message> void Send(const Message& message) { m_Connection->Send(PackFrame(message, Records)); }

    // The next message of this type; of earlier ones, only records, rewards and notices are kept.
    template <class Message> Message Receive()
    {
        // If the message doesn't come, the test is marked as failed and the caller gets this
        // default value.
        Message received{};
        const bool came = m_Server.ServeUntil([&] {
            while (const auto frame = m_Connection->Take()) {
                MessageReader reader(*frame, Records);
                const std::int16_t op = reader.Int16();
                ++Received[op];
                // Stops at the first match, so frames behind it wait for the next Receive. Those
                // before it are used up, and a later Receive for their type won't find them.
                if (op == Message::Op) {
                    received = Read<Message>(reader);
                    return true;
                }
                if (op == WLClient::NetOpenChestAck::Op)
                    Read<WLClient::NetOpenChestAck>(reader);
                else if (op == WLClient::NetGetPlayerUpdateInfoAck::Op)
                    Read<WLClient::NetGetPlayerUpdateInfoAck>(reader);
                else if (op == WLClient::NetInGameMsgAck::Op)
                    Read<WLClient::NetInGameMsgAck>(reader);
            }
            return false;
        });
        EXPECT_TRUE(came) << "no message " << Message::Op;
        return received;
    }

    template <class Request> typename Request::Answer Ask(const Request& request)
    {
        Send(request);
        return Receive<typename Request::Answer>();
    }

    // Runs the whole login. With a code it is that player, otherwise a new one.
    void LogIn(std::string code = {})
    {
        using namespace WLClient;
        // The login server's last answer names the lobby's address, so the steps can't be
        // reordered. Code has to be set before LogInToLobby, which sends it again.
        Connect(m_Server->LoginAddress());
        EXPECT_EQ(Ask(NetCheckVersion{.sharedVersion = std::string(SharedVersion)}).errorCode, ErrorCode::SUCCEED);
        Code = code.empty() ? Ask(NetGetRCode{"device", "", SocialIDType::None, ""}).rcode : code;
        // The code abc gives {"rcode":"abc"} here; the lobby's login spells the key RCode.
        const NetMemberLoginAck lobby = Ask(NetMemberLogin{.loginData = R"({"rcode":")" + Code + R"("})"});
        EXPECT_EQ(lobby.errorCode, ErrorCode::SUCCEED);
        Connect({lobby.lobbyaddr, lobby.lobbyport});
        EXPECT_EQ(LogInToLobby(), ErrorCode::SUCCEED);
        ID = Ask(NetGetPlayerInfo{}).AccId;
    }
    WLClient::ErrorCode LogInToLobby()
    {
        return Ask(WLClient::NetLogin{.dataVersion = Version(), .loginData = R"({"RCode":")" + Code + R"("})"})
            .errorCode;
    }

    int Version() { return CoreObjects::GameConfig::InForce(0, Records).ABVersion(); } // Of the tables.

    // Starts a match against the AI, and returns its id.
    std::int32_t StartProtectedMatch()
    {
        using namespace WLClient;
        // The request's own answer comes first, and the match's address and token follow in a
        // separate message. Needs LogIn before it, for the connection and ID, and leaves the
        // client connected to the match instead of the lobby.
        Ask(NetMatchRequest{Version(), MatchType::ProtectedNormalGame});
        const WLNetGameServerInfo match = Receive<NetMatchedAck>().info;
        Connect({match.Host, static_cast<std::uint16_t>(match.Port)});
        Ask(NetMatchCheckIn{ID, match.MatchID, match.Token});
        Ask(NetMatchStart{});
        return match.MatchID;
    }

    // The record comes from the server, so this needs a login first. It shows the state as of the
    // last message read, not the server's current one.
    CoreObjects::Account& Account() { return *Records.getCoreObject<CoreObjects::Account>("Account", ID); }

    CoreObjectManager Records;
    std::string Code;
    std::int64_t ID = 0;
    std::vector<WLClient::NetOpenChestAck> Rewards; // All received so far.
    // Counts every frame that Receive takes, also those whose content it skips.
    std::map<int, int> Received;                    // How many messages, by their Op.
    std::vector<std::string> Notices;               // The in-game messages, too.

private:
    template <class Message> Message Read(MessageReader& reader)
    {
        Message message = reader.Read<Message>();
        // Applies each record sync found among the message's fields, whatever the message. This is
        // how Records follows the server, and why Receive also reads update messages that nobody
        // waits for.
        ForEachField(message, [&](auto& field) {
            if constexpr (std::is_same_v<std::remove_reference_t<decltype(field)>, MultiCoreObjectSync>)
                field.ApplySync(Records);
        });
        if constexpr (std::is_same_v<Message, WLClient::NetOpenChestAck>)
            Rewards.push_back(message);
        if constexpr (std::is_same_v<Message, WLClient::NetInGameMsgAck>)
            Notices.push_back(message.msg);
        return message;
    }

    TestServer& m_Server;
    KESTOVA::Network::Technology::CTechnologyTCP m_Technology;
    FrameConnectionPtr m_Connection;
};
