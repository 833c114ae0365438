// Whatever a client sends, whatever its player is doing, the server goes on.
#include "datacenters/game_config.h"
#include "server/leagues/leagues.h"
#include "tests/server/any_request.h"
#include "tests/server/guilds/guild_test.h"

namespace {

using namespace WLClient;

struct AllRequests : GuildTest
{
    std::int32_t Version() { return Client.Version(); }

    // Each of these may be called again when a request has ended that state.

    void EnterGuild(TestClient& client)
    {
        if (!GuildOf(client))
            client.Ask(Join(*GuildOf(Client)));
        ASSERT_TRUE(GuildOf(client));
    }
    void EnterLeague(TestClient& client)
    {
        if (Leagues::Of(On(client)))
            return;
        On(client).Account.HighestTrophy(700);
        client.Ask(NetLeagueQuery{}); // Creates the one of the house accounts.
        EXPECT_EQ(Code(client, NetLeagueJoin{Leagues::Open(*Server, 1).at(0)->SerialNumber(), 0, ""}),
                  ErrorCode::SUCCEED);
    }
    void Search(TestClient& client)
    {
        EXPECT_EQ(Code(client, NetMatchRequest{Version(), MatchType::NormalGame}), ErrorCode::SUCCEED);
    }
    void WaitInRoom(TestClient& client)
    {
        EnterGuild(client);
        EXPECT_EQ(Code(client, NetGuildMatchInvite{Version(), CoreObjects::EGameType::NonMatchGame}),
                  ErrorCode::SUCCEED);
    }
    void EnterMatch(TestClient& client)
    {
        if (!Server->Matches.FindFor(On(client)))
            client.StartProtectedMatch();
    }
};

TEST_F(AllRequests, LeaveTheServerRunningWhenTheyAreEmpty)
{
    struct State
    {
        const char* Name;
        void (AllRequests::*Enter)(TestClient&);
    };
    const State states[] = {{"new", nullptr},
                            {"in a guild", &AllRequests::EnterGuild},
                            {"in a league", &AllRequests::EnterLeague},
                            {"searching", &AllRequests::Search},
                            {"waiting in a room", &AllRequests::WaitInRoom},
                            {"in a match", &AllRequests::EnterMatch}};
    CreateGuild();
    TestClient stranger(Server);
    stranger.Connect(Server->LobbyAddress());
    const auto send = [](TestClient& client, const auto& request) {
        SCOPED_TRACE(request.Op);
        client.Send(request);
        client.Ask(NetPing{});
    };
    ForEachRequest([&](const auto& request) { send(stranger, request); });
    for (const State& state : states) {
        SCOPED_TRACE(state.Name);
        TestClient client(Server);
        client.LogIn();
        ForEachRequest([&](const auto& request) {
            if (state.Enter)
                (this->*state.Enter)(client);
            send(client, request);
        });
    }
}

} // namespace
