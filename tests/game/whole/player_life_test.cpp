// End-to-end test: a player's life, from the first start over several days and restarts.
#include "app/web/invitation_links.h"
#include "datacenters/data_center.h"
#include "driver/stops/capture_stops.h"
#include "server/server_player.h"
#include "tests/game/whole/whole_game.h"
#include "tests/server/test_client.h"

namespace {

using namespace WLClient;

class PlayerLife : public WholeGame
{
protected:
    // The next day, in a new sitting.
    void NextDay()
    {
        BackToPages();
        m_Game.SkipPastMidnight();
        RestartBoth();
        BackToPages();
    }
};

TEST_F(PlayerLife, LeadsToAGuildAndAFriend)
{
    m_Game.Reach("map");
    CaptureStops::Catch(m_Game);
    BackToPages();
    const int captures = DataCenter::Account().CaptureSuccessCount();

    NextDay();
    m_Game.Reach("victory");
    m_Game.Tap("BATTLE_RESULT/Continue");
    BackToPages();
    EXPECT_GT(DataCenter::Account().Trophy(), 0);
    m_Game.Reach("guild");
    const CoreIDs guild = DataCenter::Account().BelongGuild();

    NextDay();
    TestClient friendly(m_Server);
    friendly.LogIn();
    const std::string link =
        KSDynamicLinksHandler::Instance->GetInvitationUri(friendly.ID, KSDynamicLinksHandler::InviteMethodType::Manual);
    m_Game.Close();
    KSDynamicLinksHandler::LaunchLink = link;
    m_Game.Reach("friends");
    m_Game.WaitFor("RECOMMEND_WINDOW/Friend 0");

    NextDay();
    EXPECT_EQ(DataCenter::Account().BelongGuild(), guild);
    EXPECT_EQ(DataCenter::Account().CaptureSuccessCount(), captures);
}

} // namespace
