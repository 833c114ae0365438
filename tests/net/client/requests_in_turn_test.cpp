#include "tests/net/client/client.h"

using namespace WLClient;

namespace {

class InTurn : public Client
{
protected:
    static NetLeaderboardGetAck Page(const std::string& name)
    {
        KSLeaderboardInfo page{60, {}, {}, 1};
        if (!name.empty())
            page.Previous.emplace_back().name = name;
        return {page};
    }
    static std::string Cached(ELeaderboardType type)
    {
        const KSLeaderboardInfo* const page = GetCachedLeaderboard(type, ELeaderboardLocation::Global);
        return page && !page->Previous.empty() ? page->Previous[0].name : "";
    }
};

} // namespace

TEST_F(InTurn, AChatQueryLeavesARefusedDonationRefused)
{
    auto query = GuildChat(EGuildChatOperation::Query, "");
    const auto donation = GuildDonate(-6, 1001, 2);
    Sent<NetGuildChat>();
    query.Discard();
    m_World.Frame();
    EXPECT_TRUE(SentNothing()) << "The query's answer is still to come.";

    Answer(NetGuildChatAck{ErrorCode::SUCCEED, {}, 3, {}});
    EXPECT_EQ(GuildOnline(), 3);
    m_World.Frame();
    EXPECT_EQ(Sent<NetGuildDonate>().cardID, 1001);
    EXPECT_EQ(donation.error(), ErrorCode::WAITING);
    Answer(NetGuildChatAck{ErrorCode::ERROR_UNAUTHORIZED, {}, 3, {}});
    EXPECT_EQ(donation.error(), ErrorCode::ERROR_UNAUTHORIZED);

    m_World.Frame();
    Answer(NetGuildChatAck{ErrorCode::SUCCEED, {}, 4, {}});
    EXPECT_EQ(GuildOnline(), 4) << "Also when nobody has asked.";
}

TEST_F(InTurn, WithoutAGuildTheChatIsEmptyAndNothingCanBeSaid)
{
    const auto query = GuildChat(EGuildChatOperation::Query, "");
    Answer(NetGuildChatAck{ErrorCode::ERROR_UNAUTHORIZED, {"{}"}, 0, {}});
    EXPECT_EQ(query.error(), ErrorCode::SUCCEED);
    EXPECT_EQ(query.data().msgs.size(), 1u);
    m_World.Frame();
    const auto line = GuildChat(EGuildChatOperation::Say, "{}");
    Answer(NetGuildChatAck{ErrorCode::ERROR_UNAUTHORIZED, {}, 0, {}});
    EXPECT_EQ(line.error(), ErrorCode::ERROR_UNAUTHORIZED);
}

TEST_F(InTurn, EachLeaderboardIsKeptUnderItsOwnName)
{
    using enum ELeaderboardType;
    const auto human = GetLeaderboard(Human, ELeaderboardLocation::Global);
    const auto demon = GetLeaderboard(Demon, ELeaderboardLocation::Global);
    Answer(Page("Ann"));
    m_World.Frame();
    Answer(Page("Bo"));
    EXPECT_EQ(demon.error(), ErrorCode::SUCCEED);
    EXPECT_EQ(Cached(Human), "Ann");
    EXPECT_EQ(Cached(Demon), "Bo");
    m_World.Frame();

    const auto empty = GetLeaderboard(Human, ELeaderboardLocation::Global);
    Answer(Page(""));
    EXPECT_EQ(empty.error(), ErrorCode::SUCCEED);
    EXPECT_EQ(Cached(Human), "") << "An empty board doesn't show an older one.";
    EXPECT_EQ(Cached(Illusion), "");
}

TEST_F(InTurn, TwoLeagueQueriesGetTheirOwnAnswers)
{
    const auto search = QueryLeague("Orion"), page = QueryLeague(7);
    Answer(NetLeagueQueryAck{{}, ErrorCode::FAILED, {}});
    m_World.Frame();
    Answer(NetLeagueQueryAck{{}, ErrorCode::SUCCEED, {}});
    EXPECT_EQ(search.error(), ErrorCode::FAILED);
    EXPECT_EQ(page.error(), ErrorCode::SUCCEED);
}

TEST_F(InTurn, TimeoutsStartWhenARequestIsSent)
{
    GuildChat(EGuildChatOperation::Query, "");
    auto donation = GuildDonate(-6, 1001, 2);
    m_Clock.Advance(CONNECTION_TIMEOUT - 1);
    Answer(NetGuildChatAck{ErrorCode::SUCCEED, {}, 3, {}});
    m_World.Frame();
    m_Clock.Advance(CONNECTION_TIMEOUT - 1);
    m_World.Frame();
    EXPECT_TRUE(donation.KeepWaiting());
}

TEST_F(InTurn, FailTogetherWhenOneIsNotAnswered)
{
    const auto query = GuildChat(EGuildChatOperation::Query, "");
    const auto donation = GuildDonate(-6, 1001, 2);
    Sent<NetGuildChat>();
    m_Clock.Advance(CONNECTION_TIMEOUT + 0.1);
    m_World.Frame();
    EXPECT_EQ(query.error(), ErrorCode::TIMEOUT);
    EXPECT_EQ(donation.error(), ErrorCode::TIMEOUT);
    EXPECT_TRUE(SentNothing()) << "The player will donate again: that must not count twice.";

    GuildDonate(-6, 1001, 2);
    Sent<NetGuildDonate>();
}
