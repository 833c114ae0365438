// End-to-end test: a player's life, from the first start over several days and restarts.
#include "app/web/invitation_links.h"
#include "datacenters/campaign.h"
#include "datacenters/data_center.h"
#include "driver/follower.h"
#include "driver/stops/battle_stops.h"
#include "driver/stops/capture_stops.h"
#include "driver/stops/map_stops.h"
#include "kit/guide_flags.h"
#include "map/map_access.h"
#include "server/server_player.h"
#include "tests/game/game_test.h"
#include "tests/server/test_client.h"

namespace {

using namespace WLClient;

class PlayerLife : public GameTest
{
protected:
    // What the game shows and teaches on the way is followed.
    void BackToPages() { Follower(m_Game).PlayToEnd(); }

    // In a new sitting.
    void NextDay()
    {
        BackToPages();
        m_Game.SkipPastMidnight();
        RestartBoth();
        BackToPages();
    }
};

TEST_F(PlayerLife, LeadsFromTheTutorialToAGuildAFriendAndALeague)
{
    m_Game.PlayTutorial();
    m_Game.Launch();
    Follower(m_Game).PlayUntil("the end of the tutorial", [] { return GuideFlags::IsClosed("PveSummery"); });
    BackToPages();
    EXPECT_EQ(KSGameTools::NumberOfPasses(DataCenter::Account()), 1);

    NextDay();
    // The first supply point in reach is explained at once.
    m_Game.Reach("map");
    MapStops::GoTo(m_Game, KSMapsExt::ToLatLng(MapStops::Nearest(EPlayableLocationsType::Supply)->WorldPosition()));
    BackToPages();
    CaptureStops::Catch(m_Game);
    BackToPages();
    const int captures = DataCenter::Account().CaptureSuccessCount();
    m_Game.Reach("victory");
    m_Game.Tap("BATTLE_RESULT/Continue");
    BackToPages();
    EXPECT_GT(DataCenter::Account().Trophy(), 0);

    NextDay();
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
    m_Game.Reach("league");
    m_Game.Tap("MyLeague/Match");
    BattleStops::WaitUntilRunning(m_Game);
    m_Game.WaitFor("BATTLE_RESULT/Continue", 600);
    m_Game.Tap("BATTLE_RESULT/Continue");

    NextDay(); // The league is over.
    m_Game.Tap("PageBar/League");
    m_Game.Tap("LEAGUE_REWARD_REDEEM_WINDOW/Redeem");
    m_Game.WaitFor("LeaguePage/Open");

    NextDay();
    EXPECT_EQ(DataCenter::Account().BelongGuild(), guild);
    EXPECT_EQ(DataCenter::Account().CaptureSuccessCount(), captures);
}

} // namespace
