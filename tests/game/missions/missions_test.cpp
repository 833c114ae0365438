#include "app/content/content_collection.h"
#include "coreobjects/records/chests.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/data_center.h"
#include "driver/stops/capture_stops.h"
#include "driver/stops/map_stops.h"
#include "engine/ui/group.h"
#include "lobby/goods/goods_look.h"
#include "lobby/goods/shop_requests.h"
#include "lobby/lobby.h"
#include "lobby/lobby_links.h"
#include "map/aliens/mission_aliens.h"
#include "map/map_world.h"
#include "net/client/account_cache.h"
#include "net/protocol/messages/account.h"
#include "net/protocol/messages/missions.h"
#include "net/protocol/messages/rewards.h"
#include "progression/activities/activity_requests.h"
#include "progression/activities/core_gains_window.h"
#include "progression/missions/mission_button.h"
#include "progression/missions/mission_window.h"
#include "server/economy/progress.h"
#include "tests/game/game_test.h"
#include "ui/windows/message_box.h"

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

TEST_F(MissionsTest, AClaimArrivesDespiteALostConnectionAndALevelUpFollows)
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

TEST_F(MissionsTest, OnlyARiseOfTheLevelIsCelebratedWhateverWasClaimedBefore)
{
    m_Game.Reach("lobby");
    const auto isCelebrated = [this](int level) {
        EditPlayer([level](ServerPlayer& player) { player.Account.Level(level); });
        KSGameTools::AccountCache(true); // As every claim does.
        UILobby::Instance->PostWork(LobbyLinks::ShowAccountUpgradeUI(0));
        m_Game.Wait(1);
        if (!m_Game.IsShown("ACCOUNT_UPGRADE_UI"))
            return false;
        m_Game.Tap("ACCOUNT_UPGRADE_UI/OK");
        return true;
    };
    EXPECT_TRUE(isCelebrated(2));
    EXPECT_FALSE(isCelebrated(2));
    EXPECT_FALSE(isCelebrated(1));
    EXPECT_TRUE(isCelebrated(3));
}

TEST_F(MissionsTest, AReplacementWhoseAnswerIsLostIsPaidOnce)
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

TEST_F(MissionsTest, NoReplacementIsOfferedAtThePriceOfTheOneThatIsUnderWay)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) { player.Account.Level(3); });
    m_Game.Reach("missions");
    DelayAnswers(2);
    m_Game.Tap("Rows/Second/Content/Replace"); // For nothing.
    m_Game.Answer();
    m_Game.Wait(0.5);
    m_Game.Tap("Rows/Second/Content/Replace");
    m_Game.Frame();
    EXPECT_EQ(m_Game.Message(), "");
}

TEST_F(MissionsTest, DailyTasksAreClaimedOnceAndResetAtMidnight)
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
    CloseReveal();
    EXPECT_FALSE(m_Game.IsShown("Pages/Daily/Task 1/Claim"));

    m_Game.SkipPastMidnight();
    m_Game.WaitForText("Pages/Daily/Task 2/Progress", "0/2");
    const int updates = TimesSent<WLClient::NetGetPlayerUpdateInfo>();
    m_Game.Wait(30);
    EXPECT_EQ(TimesSent<WLClient::NetGetPlayerUpdateInfo>(), updates);
    EditPlayer([](ServerPlayer& player) { CountProgress(player, Progress::Capture, 2); });
    m_Game.WaitFor("Pages/Daily/Task 1/Claim");
    m_Game.SkipPastMidnight();
    m_Game.Wait(30);
    EXPECT_EQ(m_Game.Text("Pages/Daily/Task 1/Progress"), "2/2") << "The reward still waits.";
    m_Game.Tap("Tabs/Newbie");
    m_Game.WaitFor("Pages/Newbie/Task 1/Claim");
    m_Game.Shot("newbie");
}

TEST_F(MissionsTest, NewMissionsAreOnlyAnnouncedWhenSomeHaveCome)
{
    m_Game.Reach("lobby");
    m_Game.WaitFor("Missions/Badge"); // After the announcement.
    for (const bool isFull : {true, false}) {
        EditPlayer([isFull](ServerPlayer& player) {
            for (auto* const mission :
                 player.Server.Records.AllIn<CoreObjects::MissionEntity>(player.Account.MissionAssignBackpack()))
                mission->Count(isFull ? 99 : 0);
        });
        const int due = DataCenter::Account().MissionAssignRefresh();
        m_Game.SkipPastMidnight();
        m_Game.WaitUntil("the next day's", [&] { return DataCenter::Account().MissionAssignRefresh() != due; });
        m_Game.Wait(1.5);
        EXPECT_NE(m_Game.IsShown("Missions/New"), isFull);
    }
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

TEST_F(MissionsTest, TappingOnThroughARewardOpensNoPage)
{
    m_Game.Reach("activities");
    m_Game.Tap("Tabs/Achievements");
    const Vec2 claim = m_Game.PointOf("Pages/Achievements/Claim"); // "Go" takes its place.
    m_Game.TapAt(claim);
    m_Game.WaitFor("OPEN_CHEST_WINDOW");
    while (m_Game.IsShown("OPEN_CHEST_WINDOW")) {
        m_Game.TapAt(claim);
        m_Game.Wait(0.4);
    }
    m_Game.TapAt(claim);
    EXPECT_TRUE(m_OpenedPages.empty());
}

TEST_F(MissionsTest, TheBannerLeadsToTheMostProminentOffer)
{
    m_Game.Reach("lobby");
    const std::string time = m_Game.Text("ACTIVITY_BANNER/Timer");
    m_Game.Wait(2);
    EXPECT_NE(m_Game.Text("ACTIVITY_BANNER/Timer"), time);
    m_Game.Tap("ACTIVITY_BANNER");
    m_Game.WaitForText("POPUP_BANNER13/Title", "For long walks");
    m_Game.Wait(1);
    m_Game.Shot("offer");
    m_Game.Back(); // An offer that was declined gives way to the next.
    m_Game.WaitForText("ACTIVITY_BANNER/Title", "Lab sale");
}

TEST_F(MissionsTest, TheBannerHidesWhileTheMapIsZoomedInAndPassesOverWhatIsSoldOut)
{
    m_Game.Reach("map");
    const Ref<SceneObject> banner = m_Game.WaitFor("ACTIVITY_BANNER");
    CaptureStops::OpenEngageWindow(m_Game);
    m_Game.Wait(1);
    EXPECT_FALSE(banner->Active());
    m_Game.Back();
    m_Game.WaitFor("ACTIVITY_BANNER");

    EditPlayer([](ServerPlayer& player) { player.Account.Diamond(9000); });
    const std::string offer = m_Game.Text("ACTIVITY_BANNER/Title");
    for (int left = 2; left > 0; --left) {
        LobbyShop::BuyShop(CoreObjects::EShopType::Banner13, 542601, 1);
        m_Game.Wait(2);
    }
    m_Game.WaitUntil("the next offer", [&] { return m_Game.Text("ACTIVITY_BANNER/Title") != offer; });
}

TEST_F(MissionsTest, AnAssignedAlienIsShownInDetailCapturedAndClaimed)
{
    constexpr std::int64_t WantedGrumm = 320070;
    m_Game.Reach("map");
    EditPlayer([](ServerPlayer& player) {
        ServerRecords& records = player.Server.Records;
        records.AllIn<CoreObjects::MissionEntity>(player.Account.MissionAssignBackpack())[0]->Template(WantedGrumm);
    });
    KSMissionManager::MissionRefresh();
    m_Game.Reach("missions");
    m_Game.Tap("Rows/First/Content/Chest");
    m_Game.WaitFor("BOUNTY_DETAIL_UI");
    m_Game.Wait(1);
    m_Game.Shot("assigned-detail");
    m_Game.Back();
    m_Game.WaitUntilGone("BOUNTY_DETAIL_UI");
    const Group& mission = *m_Game.WaitFor("Rows/First/Content").Get<Group>();
    m_Game.WaitUntil("the missions again", [&] { return mission.Alpha() == 1; });
    m_Game.Back();
    m_Game.WaitUntilGone("MISSION_WINDOW");

    const auto aliens = [] { return KSGameWorld::Instance->AlienRoot().GetInChildren<KSMission>(); };
    ASSERT_EQ(aliens().size(), 1u);
    m_Game.Shot("assigned-alien");
    MapStops::Tap(m_Game, aliens()[0]->Object());
    CaptureStops::Engage(m_Game);
    CaptureStops::Defeat(m_Game);
    m_Game.Tap("CAPTURE_UI/Continue");
    m_Game.WaitFor("YouWin/Reward");

    UIMissionWindow& window = *UIWindowManager::LoadWindow<UIMissionWindow>("MISSION_WINDOW");
    window.Show();
    window.ShowReward();
    m_Game.Wait(1);
    m_Game.Shot("assigned-reward");
    EXPECT_EQ(m_Game.WaitFor("MISSION_WINDOW/Reward/Alien").Get<Image>()->Sprite(),
              WLAssets::GetCard(201020).largeImage);
    window.Close();

    m_Game.Tap("YouWin/Leave");
    CaptureStops::WaitForMap(m_Game);
    m_Game.WaitFor("Missions/Finished");
    EXPECT_TRUE(aliens().empty());
    m_Game.Reach("missions");
    EXPECT_FALSE(m_Game.IsShown("MISSION_WINDOW/Reward"));
    m_Game.Tap("Rows/First/Content/Claim");
    CloseReveal();
    EXPECT_EQ(Player().Account.MissionAssignBackpack().size(), 2u);
}

TEST_F(MissionsTest, QueuedCompletionTextsAreHintedOneByOne)
{
    m_Game.Reach("lobby");
    for (const char* const text : {"First done", "Second done"})
        UIMissionButton::Instance->CompletedMission(text);
    const auto isHinted = [](const std::string& text) {
        return std::ranges::count(UIMessage::Instance->Object().GetInChildren<Label>(), text,
                                  [](const Label* label) { return label->Text(); }) > 0;
    };
    m_Game.WaitUntil("the first hint", [&] { return isHinted("First done"); });
    EXPECT_FALSE(isHinted("Second done"));
    m_Game.WaitUntil(
        "the second hint", [&] { return isHinted("Second done"); }, 0.6);
}

TEST_F(MissionsTest, TheActivityWindowOpensOnTheFirstTabOrWhereItWasLeft)
{
    m_Game.Reach("activities");
    m_Game.Tap("Tabs/Newbie");
    m_Game.Back();
    m_Game.WaitUntilGone("ACTIVITY_WINDOW");
    LobbyActivities::ShowActivityWindow();
    m_Game.WaitFor("Pages/Newbie/Header 0");
    m_Game.Wait(1);
    m_Game.Back();
    m_Game.Reach("activities");
    EXPECT_FALSE(m_Game.IsShown("Pages/Newbie"));
    EXPECT_TRUE(m_Game.IsShown("Pages/Daily/Header 0"));
}

TEST_F(MissionsTest, ChestsShowTheirZodiacFragments)
{
    m_Game.Reach("lobby");
    EXPECT_FALSE(m_Game.IsShown("ZodiacMark/Fragment"));
    m_Game.SkipTime(335 * 86400); // Into December's chest activity.
    m_Game.WaitFor("ZodiacMark/Fragment", 5.1);
    m_Game.Wait(8);
    m_Game.Shot("zodiac-mark");
    m_Game.Tap("ZodiacMark/Fragment");
    m_Game.WaitFor("INFO_WINDOW");
    m_Game.Wait(1);
    m_Game.Shot("zodiac-info");
    m_Game.Back();
    EditPlayer([](ServerPlayer& player) {
        player.Account.ChestDailyCrownCount(100);
        player.Account.ChestDailyCrownRefreshDate(player.Server.UtcSeconds() + 3600);
    });
    m_Game.Tap("CrownChest");
    CloseReveal();
    EXPECT_EQ(CountHeld({"Item", 142206320}), 2);

    CoreObjects::ChestConfig::Resolve(520000001)->Extends(R"({"ZodiacActivity": {"N": 6}})");
    m_Game.Reach("activities");
    m_Game.Shot("daily-extra");
    EXPECT_EQ(m_Game.Text("Pages/Daily/Task 1/Extra"), "×6");
    m_Game.Tap("Pages/Daily/Task 1/Chest");
    m_Game.Wait(1);
    m_Game.Shot("daily-chest");
}

TEST_F(MissionsTest, TheCoresShowWhatALevelGainsThem)
{
    m_Game.Reach("lobby");
    UIAccountUpgrade& window = *UIWindowManager::LoadWindow<UIAccountUpgrade>("ACCOUNT_UPGRADE_WINDOW");
    window.Show();
    window.Assign(2);
    m_Game.Wait(2);
    m_Game.Shot("level-up-cores");
    EXPECT_EQ(m_Game.Text("Towers/Human/Health/Value"), "935");
    EXPECT_EQ(m_Game.Text("Towers/Human/Health/More"), "+85");
    EXPECT_EQ(m_Game.Text("Towers/Fusion/Health/More"), "+70");
    EXPECT_NE(m_Game.Text("Towers/Devil/Damage/More"), "+0");
    m_Game.Tap("ACCOUNT_UPGRADE_WINDOW/OK");
    m_Game.WaitUntilGone("ACCOUNT_UPGRADE_WINDOW");
}

} // namespace
