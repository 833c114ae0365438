#include "tests/server/test_client.h"

using namespace WLClient;

namespace {

struct Matches : testing::Test
{
    // Into the battle, but not ready yet.
    NetMatchCheckInAck CheckIn(TestClient& client)
    {
        const WLNetGameServerInfo info = client.Receive<NetMatchedAck>().info;
        client.Connect({info.Host, static_cast<std::uint16_t>(info.Port)});
        EXPECT_FALSE(client.Ask(NetMatchCheckIn{client.ID, info.MatchID, "guessed"}).IsSuccess);
        return client.Ask(NetMatchCheckIn{client.ID, info.MatchID, info.Token});
    }

    TestServer Server;
    TestClient First{Server}, Second{Server};
};

} // namespace

TEST_F(Matches, NeedNoSecondPlayerForBeginners)
{
    First.LogIn();
    First.Ask(NetMatchRequest{0, MatchType::ProtectedNormalGame});
    const NetMatchCheckInAck match = CheckIn(First);
    ASSERT_EQ(match.Players.size(), 2u);
    EXPECT_EQ(match.Players[0].AccID, First.ID);
    EXPECT_EQ(match.Players[1].Deck.size(), 4u);
    First.Ask(NetMatchStart{});
    Server.Time.Advance(0.25);
    EXPECT_TRUE(First.Receive<NetRecvAction>().actions.ActionList.empty());
}

TEST_F(Matches, ATokenOpensOnlyItsMatch)
{
    First.LogIn();
    First.Ask(NetMatchRequest{0, MatchType::ProtectedNormalGame});
    CheckIn(First);
    EXPECT_EQ(First.Ask(NetGetChestInfo{}).errorCode, ErrorCode::ERROR_UNAUTHORIZED);
    EXPECT_EQ(First.Ask(NetMatchRequest{0, MatchType::NormalGame}).errorCode, ErrorCode::ERROR_UNAUTHORIZED);
    First.Account().Level(0);
    First.Send(NetGetPlayerUpdateInfo{});
    First.Ask(NetPing{});
    EXPECT_EQ(First.Account().Level(), 0); // No records have come.
}

TEST_F(Matches, AreAgainstTheProgramWhenNobodyElseComes)
{
    First.LogIn();
    Second.LogIn();
    Second.Ask(NetMatchRequest{0, MatchType::NormalGame});
    Second.Send(NetCancelMatch{});
    Second.Ask(NetPing{});
    First.Ask(NetMatchRequest{0, MatchType::NormalGame});
    EXPECT_EQ(First.Ask(NetQueryUnfinishedGame{}).errorCode, ErrorCode::ERROR_DATA_NOT_FOUND);
    Server.Time.Advance(10);
    EXPECT_EQ(CheckIn(First).Type, MatchType::ProtectedNormalGame);
}

TEST_F(Matches, BeginWithoutAPlayerWhoDoesntCome)
{
    First.LogIn();
    Second.LogIn();
    First.Ask(NetMatchRequest{0, MatchType::NormalGame});
    Second.Ask(NetMatchRequest{0, MatchType::NormalGame});
    CheckIn(First);
    First.Send(NetMatchStart{});
    First.Ask(NetPing{});
    Server.Time.Advance(61);
    First.Receive<NetMatchStartAck>();

    // Once both have gone for long, the match is over.
    First.Disconnect();
    EXPECT_EQ(Second.Ask(NetQueryUnfinishedGame{}).errorCode, ErrorCode::SUCCEED);
    Server.Time.Advance(61);
    Second.Ask(NetPing{});
    EXPECT_EQ(Second.Ask(NetQueryUnfinishedGame{}).errorCode, ErrorCode::ERROR_DATA_NOT_FOUND);
}

TEST_F(Matches, TakeNothingFromPlayersWhoHaventCheckedIn)
{
    First.LogIn();
    Second.LogIn();
    First.Ask(NetMatchRequest{0, MatchType::ProtectedNormalGame});
    First.Receive<NetMatchedAck>();
    First.Send(NetMatchStart{});
    First.Ask(NetPing{});
    First.Disconnect();
    Second.Ask(NetPing{});
    Server.Time.Advance(1);
    Second.Ask(NetPing{}); // The server goes on.
}
