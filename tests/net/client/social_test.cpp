#include "base/plain_text.h"
#include "tests/net/client/client.h"

using namespace WLClient;

using SocialRequests = Client;

TEST_F(SocialRequests, AGuildThatHasYetToApproveCountsAsJoined)
{
    const auto join = JoinGuild(3);
    EXPECT_EQ(Sent<NetGuildJoin>().guild, (CoreID{"Guild", 3}));
    Answer(NetGuildJoinAck{-5, ErrorCode::ERROR_GULID_SENDREQUESTSUCCEED, {}});
    EXPECT_EQ(join.error(), ErrorCode::SUCCEED);
}

TEST_F(SocialRequests, NewFriendsAreCountedFromNowOrFromATime)
{
    QueryFriendshipStatus(0);
    EXPECT_EQ(Sent<NetQueryFriendshipStatus>().epochSeconds, Time::UtcSeconds());
    QueryFriendshipStatus(1);
    EXPECT_EQ(Sent<NetQueryFriendshipStatus>().epochSeconds, 1u);

    Answer(NetQueryFriendshipStatusAck{ErrorCode::SUCCEED, 1, 2, 3, 4});
    Answer(NetQueryFriendshipStatusAck{ErrorCode::ERROR_UNAUTHORIZED, 0, 0, 0, 0});
    EXPECT_EQ(NewlyMadeFriends().newlyWeChatFriendCount, 4);
}

TEST_F(SocialRequests, WhatAPlayerWroteIsNoMarkupButReachesTheServerAsTyped)
{
    constexpr std::string_view typed = "<size=90>{0} & <3";
    KSLeaderboardInfo board{};
    board.Current.emplace_back().name = typed;
    GetLeaderboard(ELeaderboardType::Human, ELeaderboardLocation::Global);
    Answer(NetLeaderboardGetAck{board});
    Sent<NetLeaderboardGet>();
    const std::string received =
        GetCachedLeaderboard(ELeaderboardType::Human, ELeaderboardLocation::Global)->Current[0].name;
    EXPECT_EQ(received, PlainText(typed));
    ChangePlayerName(received);
    EXPECT_EQ(Sent<NetChangePlayerName>().newName, typed);
}

TEST_F(SocialRequests, AnInvitationIsReportedOnceWhateverTheAnswer)
{
    StoredSettings::SetText("DLInvitationSrcAccount", "-6");
    StoredSettings::SetText("DLInvitationMethod", "mail");
    Answer(NetRecommendSetAck{ErrorCode::ERROR_RECOMMEND_ALREADY_EXIST, {}});
    EXPECT_FALSE(StoredSettings::Has("DLInvitationSrcAccount"));
    EXPECT_FALSE(StoredSettings::Has("DLInvitationMethod"));
}

TEST_F(SocialRequests, ListenersGetPushedMessages)
{
    std::string heard;
    SceneObject& listener = m_World.Create("Listener");
    OnInGameMsg().Add(&listener, [&](const std::string& message) { heard += message; });
    OnRecommendRewards().Add(&listener, [&](int rewards) { heard += std::to_string(rewards); });

    Answer(NetInGameMsgAck{static_cast<EInGameMsgType>(9), "{}"});
    Answer(NetRecommendInfoAck{ErrorCode::SUCCEED, 0, 3, 7, {}});
    Answer(NetRecommendInfoAck{ErrorCode::ERROR_UNAUTHORIZED, 0, 0, 0, {}});
    EXPECT_EQ(heard, "{}3");
}

TEST_F(SocialRequests, OnlyASuccessfulQueryReturnsALeagueReward)
{
    EXPECT_EQ(LeagueRank(), -1);
    for (const bool succeeds : {true, false}) {
        GetLeagueReward(false);
        EXPECT_EQ(LeagueRank(), -1);
        Answer(NetLeagueGetRewardAck{3, 500, 50, succeeds ? ErrorCode::SUCCEED : ErrorCode::ERROR_UNAUTHORIZED, {}});
        EXPECT_EQ(LeagueRank(), succeeds ? 3 : -1);
        EXPECT_EQ(LeagueGroupPrize(), succeeds ? 50 : 0);
    }
}
