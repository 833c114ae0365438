#include "app/notifications/wl_notification_service.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/data_center.h"
#include "datacenters/ks_game_config_data_center.h"
#include "engine/services/stored_settings.h"
#include "lobby/ui_lobby.h"
#include "net/protocol/messages/account.h"
#include "net/protocol/messages/missions.h"
#include "net/protocol/messages/rewards.h"
#include "server/economy/progress.h"
#include "shop/stalls/ui_shop.h"
#include "tests/game/game_test.h"

#include <future>

namespace {

struct MissionsTest : GameTest
{
    void FinishFirstMission()
    {
        EditPlayer([](ServerPlayer& player) {
            player.Server.Records.AllIn<CoreObjects::MissionEntity>(player.Account.MissionAssignBackpack())[0]->Count(
                99);
        });
    }
    void CloseReveal()
    {
        m_Game.WaitFor("OPEN_CHEST_WINDOW");
        for (m_Game.Wait(2); m_Game.IsShown("OPEN_CHEST_WINDOW/Next"); m_Game.Wait(2))
            m_Game.Tap("OPEN_CHEST_WINDOW/Next");
    }
    static void Focus(bool inFront) { World::Current().Get<Input>().OnFocus(inFront); }
};

TEST_F(MissionsTest, AClaimThatFailedCanBeRepeatedAndALevelUpFollows)
{
    m_Game.Reach("lobby");
    m_Game.WaitFor("Missions/New");
    m_Game.Wait(0.5);
    m_Game.Shot("town");
    m_Game.WaitFor("Missions/Badge");
    FinishFirstMission();
    m_Game.WaitFor("Missions/Finished");
    m_Game.Reach("missions");
    EXPECT_FALSE(m_Game.IsShown("Missions/Badge"));
    EXPECT_FALSE(m_Game.IsShown("Rows/First/Content/Replace"));
    m_Game.Shot("missions");

    LoseRequest<WLClient::NetMissionReceive>();
    m_Game.Tap("Rows/First/Content/Claim");
    m_Game.WaitForMessage();
    m_Game.Answer();
    EXPECT_EQ(TimesSent<WLClient::NetMissionReceive>(), 1);

    m_Game.Tap("Rows/First/Content/Claim");
    m_Game.WaitUntilGone("MISSION_WINDOW");
    EditPlayer([](ServerPlayer& player) { player.Account.Level(3); });
    CloseReveal();
    EXPECT_EQ(m_Game.Text("ACCOUNT_UPGRADE_UI/Level"), "3");
    m_Game.WaitForText("ACCOUNT_UPGRADE_UI/Counter", "3");
    m_Game.Shot("level-up");
    m_Game.Tap("ACCOUNT_UPGRADE_UI/OK");

    m_Game.Reach("missions");
    EXPECT_TRUE(m_Game.IsShown("Rows/Third/Empty"));
    m_Game.Shot("missions-later");
}

TEST_F(MissionsTest, AReplacementWhoseAnswerIsLostIsNotRepeated)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) { player.Account.Level(3); });
    m_Game.Reach("missions");
    const std::string before = m_Game.Text("Rows/Second/Content/Name");
    LoseAnswerTo<WLClient::NetMissionReplace>();
    m_Game.Tap("Rows/Second/Content/Replace");
    m_Game.Answer();
    m_Game.WaitUntil("another mission", [&] { return m_Game.Text("Rows/Second/Content/Name") != before; });
    EXPECT_EQ(Player().Account.MissionAssignReplaceCount(), 1);
    m_Game.Tap("Rows/Second/Content/Replace");
    EXPECT_EQ(m_Game.WaitForMessage(), "Replace this mission for 5 stones?");
}

TEST_F(MissionsTest, TheOpenWindowGetsTheNextBatch)
{
    m_Game.Reach("lobby");
    FinishFirstMission();
    m_Game.Reach("missions");
    m_Game.SkipPastMidnight();
    m_Game.WaitForText("MISSION_WINDOW/Countdown", "Please wait a moment.");
    m_Game.WaitUntilGone("MISSION_WINDOW");
    m_Game.WaitFor("Rows/First/Content/Progress");
}

TEST_F(MissionsTest, DailyTasksAreClaimedOnceAndBeginAnewAtMidnight)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) { CountProgress(player, Progress::Capture, 5); });
    m_Game.WaitForText("Activity/Badge", "4"); // Hunter, Collector, a daily and a newbie task.
    m_Game.Reach("activities");
    EXPECT_EQ(m_Game.Text("Pages/Daily/Task 1/Title"), "Capture 2 aliens");
    EXPECT_EQ(m_Game.Text("Pages/Daily/Task 1/Progress"), "2/2");
    m_Game.Shot("daily");
    LoseAnswerTo<WLClient::NetAchievementReceiveReward>();
    m_Game.Tap("Pages/Daily/Task 1/Claim");
    m_Game.WaitUntilGone("Pages/Daily/Task 1/Claim");
    m_Game.Wait(3);
    EXPECT_EQ(m_Game.Message(), "");
    EXPECT_EQ(TimesSent<WLClient::NetAchievementReceiveReward>(), 1);

    m_Game.SkipPastMidnight();
    m_Game.WaitForText("Pages/Daily/Task 2/Progress", "0/2");
    const int updates = TimesSent<WLClient::NetGetPlayerUpdateInfo>();
    m_Game.Wait(30);
    EXPECT_EQ(TimesSent<WLClient::NetGetPlayerUpdateInfo>(), updates);
    m_Game.Tap("Tabs/Newbie");
    m_Game.WaitFor("Pages/Newbie/Task 1/Claim");
    m_Game.Shot("newbie");
}

TEST_F(MissionsTest, ASocialAchievementIsReportedOnReturningFromItsPage)
{
    m_Game.Reach("activities");
    m_Game.Tap("Tabs/Achievements");
    m_Game.Wait(3);
    m_Game.Shot("achievements");
    Focus(true);
    m_Game.Tap("Pages/Achievements/Task 1/Go");
    EXPECT_EQ(m_OpenedPages, std::vector<std::string>{"https://starwatch.example/friends"});
    EXPECT_EQ(TimesSent<WLClient::NetFinishAchievement>(), 0);
    Focus(true);
    const int stones = Player().Account.Diamond();
    m_Game.Tap("Pages/Achievements/Task 1/Claim");
    CloseReveal();
    EXPECT_EQ(Player().Account.Diamond(), stones + 5);
}

TEST_F(MissionsTest, WithoutAWebPageTheNewsComeFromTheTable)
{
    m_Game.Reach("lobby");
    m_Game.Tap("Left/News");
    m_Game.WaitFor("WEBNEWS_WINDOW");
    m_Game.Wait(5); // The badge's check of the page is over.
    m_Game.Back();

    const_cast<CoreObjects::GameConfig&>(KSGameConfigDataCenter::GConfig()).NewsURL("");
    for (int opening = 0; opening < 2; ++opening) {
        m_Game.Tap("Left/News");
        EXPECT_EQ(m_Game.WaitFor("NEWS_WINDOW/Strip/Content").ChildCount(), 2u); // The third is still to come.
        EXPECT_EQ(m_Game.WaitFor("NEWS_WINDOW/Titles").ChildCount(), 3u);
        m_Game.Tap("COMMUNITY_TITLE");
        m_Game.Shot("news");
        m_Game.Tap("MISSIONS_TITLE");
        m_Game.WaitFor("MISSIONS_PAGE");
        EXPECT_FALSE(m_Game.IsShown("Article/Previous"));
        m_Game.Tap("Article/Next"); // Skips the link.
        m_Game.WaitFor("WELCOME_PAGE");
        EXPECT_FALSE(m_Game.IsShown("Article/Next"));
        m_Game.Shot("article");
        m_Game.Back();
    }
    EXPECT_EQ(m_OpenedPages.size(), 2u);
}

TEST_F(MissionsTest, TheBannerLeadsToTheMostProminentOffer)
{
    m_Game.Reach("lobby");
    const std::string time = m_Game.Text("ACTIVITY_BANNER/Timer");
    m_Game.Wait(2);
    EXPECT_NE(m_Game.Text("ACTIVITY_BANNER/Timer"), time);
    m_Game.Tap("ACTIVITY_BANNER");
    m_Game.Wait(2);
    m_Game.Shot("offer");
    EXPECT_TRUE(UIWindowManager::Instance->TopWindow() || UILobby::Instance->CheckIsInPage(UIShop::Instance));
}

TEST_F(MissionsTest, RemindersArePendingOnlyWhileThePlayerIsAway)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) {
        player.Account.LastLoginDate(player.Server.UtcSeconds() - 5 * 86400);
        player.Account.ShopEpicChestAvailableDays(2);
        player.Account.ShopChestOfferRefreshDate(player.Server.UtcSeconds());
    });
    const LocalNotifications& device = WLNotificationService::Instance->Device();
    StoredSettings::SetText("NotificationCacheIDs", "5,x,,99999999999");
    Focus(false);
    Focus(false);
    std::multimap<std::string, std::int64_t> hours;
    for (const auto& [id, reminder] : device.Pending())
        hours.emplace(reminder.Message, (reminder.Delay + 1800) / 3600);
    const std::pair<const std::string, std::int64_t> expected[] = {
        {"Fresh missions are waiting for you.", 12},     {"An epic chest is on offer.", 24},
        {"Grumm asks every day where you are.", 2 * 24}, {"A lot has happened. Come and see!", 9 * 24},
        {"A lot has happened. Come and see!", 25 * 24},
    };
    for (const auto& reminder : expected)
        EXPECT_EQ(std::ranges::count(hours, reminder), 1) << reminder.first;
    EXPECT_FALSE(hours.contains("There are new aliens near you."));

    Focus(true);
    EXPECT_TRUE(device.Pending().empty());
    EXPECT_FALSE(StoredSettings::Has("NotificationCacheIDs"));
}

TEST(LocalNotifications, ShowsWhatFallsDueAndWasNotCancelled)
{
    std::promise<std::string> shown;
    LocalNotifications::Presenter = [&](const std::string& title, const std::string&) { shown.set_value(title); };
    {
        LocalNotifications device;
        device.Schedule({3600, "later", ""});
        device.Schedule({0, "past", ""});
        device.Cancel(device.Schedule({1, "cancelled", ""}));
        device.Schedule({1, "due", ""});
        EXPECT_EQ(shown.get_future().get(), "due");
    }
    LocalNotifications::Presenter = nullptr;
}

} // namespace
