// The fixture for served requests: the shipped tables, a new player who is logged in, a clock frozen at the UTC
// midnight that begins 2026, and a seeded generator.
//
//   struct CardRequests : ServedTest {};
//
//   TEST_F(CardRequests, LevelUpCostsGold)
//   {
//       Grant(Player(), {.Gold = 100});                         // Set up directly on the server,
//       EXPECT_EQ(CodeOf(NetCardEvolution{card}), ErrorCode::SUCCEED);
//       EXPECT_EQ(Client.Account().Gold(), 550);                // and check what the client received.
//   }
//
// Client.Rewards holds the reward messages; a second player is `TestClient other(Server); other.LogIn();`.
#pragma once

#include "engine/core/assets/package.h"
#include "server/content_service.h"
#include "server/economy/goods.h"
#include "tests/server/test_client.h"

class ServedTest : public testing::Test
{
protected:
    ServedTest() { Client.LogIn(); }

    // The server's side of the player. Don't keep it, or any record, across Restart().
    ServerPlayer& Player() { return *Server->Accounts.Find(Client.ID); }

    template <class Request> WLClient::ErrorCode CodeOf(const Request& request)
    {
        return Client.Ask(request).errorCode;
    }

    // Syncs to the client what was changed directly on the server, after the daily reset if one is due.
    void SyncClient() { Client.Ask(WLClient::NetGetPlayerUpdateInfo{Client.ID}); }

    void PassTime(double seconds)
    {
        Server.Time.Advance(seconds);
        SyncClient();
    }

    // A new server on the same database; the player logs in again.
    void Restart()
    {
        m_Scope.reset();
        Server.Restart();
        m_Scope.emplace(Server->Records);
        Client.LogIn(Client.Code);
    }

    static constexpr double Hour = 3600, Day = 24 * Hour;

    TestServer Server{ReadDataSheet(Content::ShippedFolder())};
    TestClient Client{Server};

private:
    std::optional<RecordScope> m_Scope{Server->Records}; // Resolve() and the data centers read the server's store.
};
