// Friendly matches between members, and matches in the guild's chat.
#include "tests/server/guilds/guild_test.h"

namespace {

using namespace WLClient;
using namespace KSGuildChatCenter;
using enum CoreObjects::EGameType;

struct MemberMatches : GuildTest
{
    MemberMatches() { CreateGuild({&Ann}); }

    const int Version = Client.Version();

    NetGuildMatchInviteJoin JoinRoom() const { return {Version, static_cast<std::int32_t>(Client.ID)}; }
};

TEST_F(MemberMatches, AFriendlyMatchIsPlayedAndItsRecordShared)
{
    EXPECT_EQ(CodeOf(NetGuildMatchInvite{Version, LeagueGame}), ErrorCode::ERROR_GUILD_MATCH_INVITE_GAME_TYPE);
    EXPECT_EQ(CodeOf(NetGuildMatchInvite{Version, NonMatchGame}), ErrorCode::SUCCEED);
    const auto rooms = All<CGuildMatchInvite>(Ann);
    ASSERT_EQ(rooms.size(), 1u);
    EXPECT_EQ(rooms[0].MemberInfo.at(rooms[0].RoomID).Name, "Player");
    EXPECT_EQ(Code(Ben, JoinRoom()), ErrorCode::ERROR_UNAUTHORIZED);
    EXPECT_EQ(Code(Ben, Settings("Meteors")), ErrorCode::SUCCEED);
    EXPECT_EQ(Code(Ben, JoinRoom()), ErrorCode::ERROR_GUILD_MATCH_ROOM_NOT_FOUND);
    EXPECT_EQ(CodeOf(JoinRoom()), ErrorCode::ERROR_GUILD_MATCH_ROOM_NOT_FOUND);
    EXPECT_EQ(Code(Ann, JoinRoom()), ErrorCode::SUCCEED);
    const std::int32_t match = Client.Receive<NetMatchedAck>().info.MatchID;
    EXPECT_EQ(Ann.Receive<NetMatchedAck>().info.MatchID, match);
    EXPECT_EQ(CodeOf(NetGuildMatchInviteCancel{}), ErrorCode::ERROR_MATCH_ALREADY_EXISTS);
    const auto live = All<CGuildLive>(Ann);
    ASSERT_EQ(live.size(), 1u);
    EXPECT_EQ(live[0].MatchID, match);
    EXPECT_EQ(live[0].MemberInfo[1][0].PlayerName, "Ann");

    Server.Time.Advance(61); // Nobody has come, so the AI plays it at once.
    EXPECT_TRUE(Server.ServeUntil([&] { return !Server->Matches.Find(match); }));
    EXPECT_TRUE(All<CGuildLive>(Ann).empty());
    ASSERT_EQ(All<CGuildShare>(Ann).size(), 1u);
    EXPECT_EQ(Player().Account.Trophy() + On(Ann).Account.Trophy(), 0);

    EXPECT_EQ(Code(Ann, NetGuildShare{match}), ErrorCode::SUCCEED);
    EXPECT_EQ(Code(Ann, NetGuildShare{match}), ErrorCode::ERROR_GUILD_SHARE_ALREADY_EXIST);
    const CGuildShare shared = All<CGuildShare>(Client).back();
    EXPECT_EQ(shared.Name, "Ann");
    EXPECT_EQ(shared.SubType, EGuildShareType::Review);
}

TEST_F(MemberMatches, AnInvitationWaitsUntilTheRoomIsClosed)
{
    EXPECT_EQ(CodeOf(NetGuildMatchInvite{Version, NonMatchGame}), ErrorCode::SUCCEED);
    EXPECT_EQ(Code(Ann, NetMatchInvite{Version, NonMatchGame, Client.ID}), ErrorCode::SUCCEED);
    EXPECT_EQ(CodeOf(NetMatchInviteNotify{}), ErrorCode::ERROR_DATA_NOT_FOUND);
    EXPECT_EQ(CodeOf(NetGuildMatchInviteCancel{}), ErrorCode::SUCCEED);
    EXPECT_EQ(Client.Receive<NetMatchInviteNotifyAck>().accID, Ann.ID);
}

TEST_F(MemberMatches, WhoeverIsRemovedIsToldAndHisRoomEnds)
{
    EXPECT_EQ(Code(Ann, NetGuildMatchInvite{Version, NonMatchGame}), ErrorCode::SUCCEED);
    EXPECT_EQ(CodeOf(Drop(Ann)), ErrorCode::SUCCEED);
    EXPECT_NE(Ann.Receive<NetInGameMsgAck>().msg.find("Comets"), std::string::npos);
    Ann.Receive<NetMatchInviteCancelAck>();
    EXPECT_EQ(Code(Ann, NetGuildMatchInviteCancel{}), ErrorCode::ERROR_UNAUTHORIZED);
    EXPECT_TRUE(All<CGuildMatchInvite>(Client).empty());
}

TEST_F(MemberMatches, ARoomEndsByCancelLogoutOrAfterTwoMinutes)
{
    const NetGuildMatchInvite invite{Version, NonMatchGame};
    CodeOf(invite);
    EXPECT_EQ(CodeOf(NetGuildMatchInviteCancel{}), ErrorCode::SUCCEED);
    EXPECT_TRUE(All<CGuildMatchInvite>(Ann).empty());
    CodeOf(invite);
    Server.Time.Advance(120);
    Client.Receive<NetMatchInviteCancelAck>();
    EXPECT_EQ(Code(Ann, JoinRoom()), ErrorCode::ERROR_GUILD_MATCH_ROOM_NOT_FOUND);
    CodeOf(invite);
    Client.Disconnect();
    EXPECT_TRUE(Server.ServeUntil([&] { return All<CGuildMatchInvite>(Ann).empty(); }));
}

TEST_F(MemberMatches, SeveralEndAtOnceWhileOthersGoOn)
{
    TestClient first(Server), second(Server);
    first.LogIn();
    second.LogIn();
    first.StartProtectedMatch();
    const std::int32_t goesOn = second.StartProtectedMatch(), ofMember = Client.StartProtectedMatch();
    On(Ann).Account.Trophy(400);
    On(Ben).Account.Trophy(400);
    for (TestClient* const client : {&Ann, &Ben})
        EXPECT_EQ(Code(*client, NetMatchRequest{Version, MatchType::NormalGame}), ErrorCode::SUCCEED);
    EXPECT_EQ(All<CGuildLive>(Ann).size(), 1u); // The member's crowns make the guild look for it.
    first.Disconnect();
    Client.Disconnect();
    Server.ServeUntil([&] { return !On(first).Client && !On(Client).Client; });
    Server.Time.Advance(61);
    Server.Step();
    EXPECT_TRUE(Server->Matches.Find(goesOn));
    EXPECT_FALSE(Server->Matches.Find(ofMember));
}

} // namespace
