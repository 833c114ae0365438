#include "datacenters/data_center.h"
#include "driver/follower.h"
#include "tests/game/guide/guide_test.h"

namespace {

struct FollowerTest : GuideTest
{
    std::string FailureOf(const std::string& guide)
    {
        Follower follower(m_Game);
        Run(guide);
        try {
            follower.PlayToEnd();
        } catch (const Driver::Failure& failure) {
            const std::string text = failure.what();
            return text.substr(0, text.find('\n'));
        }
        return "";
    }
};

TEST_F(FollowerTest, PlaysAGuideItHasNeverSeen)
{
    EnterLobby();
    Run("- ShowWindow: { Operation: ShowNamingWindow }\n"
        "- ChatOperation: { ContentStringID: 1600024001 }\n"
        "- ObjectOperation: { Operation: Click, Finder: PageBar/Shop, HideMask: true }\n"
        "- ObjectOperation: { Finder: PageBar/Cards, TipStringID: 1600024012 }");
    Follower(m_Game).PlayToEnd();
    EXPECT_EQ(DataCenter::Account().PlayerName(), "Newcomer");
}

TEST_F(FollowerTest, FailsWhereAPlayerWouldBeStuck)
{
    EnterLobby();
    EXPECT_EQ(FailureOf("- MarkOperation: { Finder: Town/Nothing }"), "Guide: Unable to find Town/Nothing.");
    EXPECT_EQ(FailureOf("- WaitGameObject: { Finder: Nowhere }"), "Guide: Unable to find Nowhere.");
}

} // namespace
