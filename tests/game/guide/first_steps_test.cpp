#include "capture/capture_guide.h"
#include "coreobjects/number_lists.h"
#include "coreobjects/records/player/player_entities.h"
#include "driver/follower.h"
#include "engine/graphics/screen.h"
#include "engine/services/stored_settings.h"
#include "kit/event_bus.h"
#include "kit/guide_flags.h"
#include "kit/localization.h"
#include "kit/user_data.h"
#include "lobby/lobby.h"
#include "lobby/lobby_links.h"
#include "net/client/all_requests.h"
#include "server/economy/goods.h"
#include "server/people/friends.h"
#include "shop/stalls/shop_page.h"
#include "tests/game/guide/guide_test.h"
#include "tests/game/guide/midnights.h"
#include "tests/server/pvp/cleared_stages.h"
#include "tests/server/test_client.h"
#include "ui/windows/window_manager.h"

// All by following the hand, from the first words in the lobby on.
TEST_F(GuideTest, ANewPlayerIsLedToTheEndOfTheTutorial)
{
    m_Game.Reach("graduated");
    m_Game.WaitUntil("the end of the last task",
                     [] { return !Machine().IsProcessingTask(); }); // Others aren't due yet.
    const CoreObjects::Account& account = Player().Account;
    EXPECT_EQ(account.Tutorial_Steps(), 500);
    EXPECT_EQ(account.CaptureSuccessCount(), 1);
    EXPECT_EQ(account.TutorialRecord(), "520200002,520200003"); // Each chest once.
    const auto* const deck =
        m_Server->Records.FindIn<CoreObjects::CardDeck>(account.DeckList(), account.DeckList().First().ID);
    const auto* const second =
        m_Server->Records.FindIn<CoreObjects::CardEntity>(deck->CardList(), deck->CardList()[1].ID);
    EXPECT_EQ(second->Template(), 201120); // The caught alien, which has gained a level.
    EXPECT_EQ(second->Lv(), 2);

    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_FALSE(CaptureGuide::IsOn());
    m_Game.Wait(3);
    EXPECT_TRUE(m_Game.IsShown("CAMPAIGN_UI")) << "The last button leads there.";
    m_Game.Back();
    m_Game.Tap("PageBar/Shop");
}

static CoreObjects::CardEntity& FirstOfDeck(const ServerPlayer& player)
{
    const CoreObjects::Account& account = player.Account;
    GameServer& server = player.Server;
    const auto* const deck =
        server.Records.FindIn<CoreObjects::CardDeck>(account.DeckList(), account.DeckList().First().ID);
    return *server.Records.FindIn<CoreObjects::CardEntity>(deck->CardList(), deck->CardList()[0].ID);
}

// The lessons after the tutorial, all due at once, on a slow device with a slow server and midnight after each step.
TEST_F(GuideTest, LaterLessonsAreGivenOnce)
{
    constexpr int AboutGuilds = 1600024132;
    const std::vector<std::string> lessons{"BranchUnlocked", "PvpLocked", "SecondWeapon", "FirstGuild"};
    for (const int stages : {4, 5}) { // Before the Arena opens, and after it.
        m_Game.Reach("map");
        EditPlayer([&](ServerPlayer& player) {
            SetClearedStages(player.Account, stages);
            FirstOfDeck(player).Lv(stages == 4 ? 2 : 1);
        });
        const bool isArenaOpen = stages == 5;
        for (const std::string& key : lessons)
            StoredSettings::SetText(GuideFlags::SettingOf(key), "open");
        StoredSettings::SetText(GuideFlags::SettingOf("PvpUnlocked"), "open");
        KSGameData.SetData("BranchFTUEBattleResult", 1);
        DelayAnswers(8);
        m_Game.FrameRate(5);
        m_Game.Tap("Town/Campaign");
        m_Game.WaitFor("CAMPAIGN_UI/Stages");
        Machine().Run();
        Follower player(m_Game);
        player.AfterStep = [pass = MidnightAfterEachStep(m_Game)](const std::string& deed) {
            const bool isAboutGuilds = deed.find(WLLocalization::Get(AboutGuilds)) != deed.npos;
            EXPECT_FALSE(isAboutGuilds && UIWindowManager::Instance->TopWindow()) << "It covers them.";
            pass(deed);
        };
        player.PlayUntil("the last lesson", [&] {
            return std::ranges::all_of(lessons, GuideFlags::IsClosed) &&
                   GuideFlags::IsClosed("PvpUnlocked") == isArenaOpen && !Machine().IsProcessingTask();
        });
        EXPECT_EQ(Player().Account.TutorialRecord(), "520200004"); // The second weapon.
        // It doesn't replace a better one.
        EXPECT_EQ(FirstOfDeck(Player()).Template(), stages == 4 ? 205020 : 205320);
        DelayAnswers(0);
        player.AfterStep = nullptr;
        player.PlayToEnd();
        m_Game.Tap("PageBar/Town");
    }
}

TEST_F(GuideTest, TheLockOfTheArenaLeadsToTheCampaign)
{
    m_Game.Reach("map");
    EditPlayer([](ServerPlayer& player) { SetClearedStages(player.Account, 3); });
    for (const char* const key : {"PvpLocked", "PvpUnlocked", "FirstGuild"}) // The others aren't due yet.
        StoredSettings::SetText(GuideFlags::SettingOf(key), "open");
    KSGameData.SetData("BranchFTUEBattleResult", 1);
    Machine().Run();
    Follower player(m_Game);
    player.PlayUntil("the lock", [this] { return m_Game.IsShown("PVP_LOCK_UI"); });
    m_Game.Tap("PVP_LOCK_UI/OK");
    m_Game.WaitFor("CAMPAIGN_UI/Stages");
    m_Game.Wait(3);
    EXPECT_FALSE(Machine().IsProcessingTask());
    EXPECT_TRUE(m_Game.IsShown("CAMPAIGN_UI")) << "It stays open when the lesson ends.";
}

TEST_F(GuideTest, OnlyWhoHasNoGuildIsToldToPickOne)
{
    constexpr int PickOne = 1600024132;
    enum class Joins
    {
        Never,
        Before,
        DuringTheLesson
    };
    for (const Joins when : {Joins::Never, Joins::Before, Joins::DuringTheLesson}) {
        m_Game.Reach("map");
        const auto join = [this](CoreObjects::EGuildIdentity rank) {
            EditPlayer([=](ServerPlayer& player) { player.Account.GuildIdentity(rank); });
        };
        EditPlayer([](ServerPlayer& player) { SetClearedStages(player.Account, 4); });
        join(when == Joins::Before ? CoreObjects::EGuildIdentity::Trainee : CoreObjects::EGuildIdentity::NonGuildMem);
        StoredSettings::SetText(GuideFlags::SettingOf("FirstGuild"), "open");
        Machine().Run();
        m_Game.Wait(3);
        EXPECT_EQ(Machine().IsProcessingTask(), when != Joins::Before);
        if (when == Joins::DuringTheLesson)
            join(CoreObjects::EGuildIdentity::Trainee);
        bool isTold = false;
        Follower player(m_Game);
        player.AfterStep = [&](const std::string& deed) {
            isTold = isTold || deed.find(WLLocalization::Get(PickOne)) != deed.npos;
        };
        player.PlayToEnd();
        EXPECT_EQ(isTold, when == Joins::Never);
        EXPECT_TRUE(GuideFlags::IsClosed("FirstGuild"));
        m_Game.Tap("PageBar/Town");
    }
}

// Its reward comes when nobody speaks any more.
TEST_F(GuideTest, ASeasonEndsDuringTheTutorial)
{
    m_Game.PlayTutorial(true);
    m_Game.Reach("guide");
    SkipToEndOfSeason();
    EditPlayer([](ServerPlayer& player) { player.Account.Trophy(3500); });
    m_Game.SkipTime(600);
    const auto isShown = [this] { return m_Game.IsShown("SEASON_REWARD_WINDOW"); };
    Follower player(m_Game);
    player.AfterStep = [&](const std::string& deed) { EXPECT_FALSE(isShown()) << deed; };
    player.PlayUntil("the end of the tutorial", [] { return GuideFlags::IsClosed("PveSummery"); });
    EXPECT_FALSE(Player().Account.SeasonReward().empty());
    m_Game.WaitFor("CAMPAIGN_UI/Stages");
    m_Game.Back();
    m_Game.WaitUntil("the reward", isShown);
}

// A lesson closes all windows and covers the screen, which is no answer to a friend.
TEST_F(GuideTest, AnInvitationOutlastsALesson)
{
    m_Game.Reach("map");
    TestClient inviter(m_Server);
    inviter.LogIn();
    EditPlayer([&](ServerPlayer& player) {
        SetClearedStages(player.Account, 2);
        MakeFriends(player, *m_Server->Accounts.Find(inviter.ID), WLClient::FriendsQueryFilter::Manual);
    });
    inviter.Ask(WLClient::NetMatchInvite{inviter.Version(), CoreObjects::EGameType::NonMatchGame, Player().ID()});
    m_Game.WaitFor("INVITE_WINDOW");
    StoredSettings::SetText(GuideFlags::SettingOf("SecondWeapon"), "open");
    Machine().Run();
    m_Game.WaitUntilGone("INVITE_WINDOW");
    Follower player(m_Game);
    player.AfterStep = [&](const std::string& deed) {
        EXPECT_FALSE(Machine().IsProcessingTask() && m_Game.IsShown("INVITE_WINDOW")) << deed;
    };
    player.PlayUntil("the end of the lesson",
                     [] { return GuideFlags::IsClosed("SecondWeapon") && !Machine().IsProcessingTask(); });
    m_Game.Tap("INVITE_WINDOW/Accept");
    m_Game.WaitFor("BATTLE_OPENING");
}

// On a slow device with a slow server.
struct FirstScanner : GuideTest
{
    void Open()
    {
        m_Game.Reach("map");
        for (const char* const key : {"ScannerTutorialPurchase", "ScannerTutorialFinish"})
            StoredSettings::SetText(GuideFlags::SettingOf(key), "open");
        DelayAnswers(8);
        m_Game.FrameRate(5);
    }
    void EnterShop()
    {
        Machine().Run();
        m_Game.Tap("PageBar/Shop");
        KSEventManager::SendEvent(EGameEvent::LURE_BUY);
    }
    void SwitchOn()
    {
        m_Player.PlayUntil("the first scanner", [&] { return !Player().Account.LureCurrent().empty(); });
        EXPECT_TRUE(GuideFlags::IsClosed("ScannerTutorialPurchase") && GuideFlags::IsClosed("ScannerTutorialFinish"));
    }

    Follower m_Player{m_Game};
};

TEST_F(FirstScanner, IsWaitedForWhenThePlayerClosesItsWindowEarly)
{
    Open();
    EnterShop();
    bool isClosed = false;
    m_Player.AfterStep = [&](const std::string& deed) {
        if (!deed.ends_with("Tips/Buy"))
            return;
        UIWindowManager::FindWindow("SHOP_CONFIRM_LURE")->Close();
        isClosed = true;
    };
    SwitchOn();
    EXPECT_TRUE(isClosed);
}

TEST_F(FirstScanner, IsPointedAtWhileTheShopChanges)
{
    Open();
    DelayAnswers(0);
    EnterShop();
    m_Player.PlayUntil("the scanner in the shop", [this] { return m_Game.IsShown("Tips/Cell"); });
    EditPlayer([](ServerPlayer& player) { player.Account.Gold(player.Account.Gold() + 1); });
    m_Game.SkipPastMidnight();
    m_Game.Wait(5);
    const std::string offered = m_Game.Text("Tips/Cell/Name");
    EXPECT_EQ(offered, UIShop::Instance->GetStore(CoreObjects::EShopType::Lures)->Offers().front().Name());
    SwitchOn();
}

TEST_F(FirstScanner, IsSwitchedOnAlsoWhenItWasBoughtWithoutHelp)
{
    Open();
    EnterShop();
    bool isTold = false;
    m_Player.AfterStep = [&, pass = MidnightAfterEachStep(m_Game)](const std::string& deed) {
        isTold = isTold || deed.starts_with("Press Message");
        pass(deed);
    };
    m_Player.PlayUntil("the news that the shop has other goods now", [&] { return isTold; });
    m_Game.WaitUntil("the end of the lesson", [] { return !Machine().IsProcessingTask(); });
    m_Game.Tap("Stalls/Lures/Items/#0");
    m_Game.Tap("SHOP_CONFIRM_LURE/Buy");
    SwitchOn();
}

// The chest would open behind the lesson, where it can't be closed.
TEST_F(FirstScanner, IsNotOfferedWhileAChestIsOnItsWay)
{
    Open();
    m_Game.Tap("Town/FreeChest");
    EnterShop();
    m_Game.WaitFor("OPEN_CHEST_WINDOW");
    m_Player.PlayToEnd();
    EnterShop();
    SwitchOn();
}

TEST_F(FirstScanner, IsFoundOnANewDeviceIfThereIsOne)
{
    Open();
    GuideFlags::Close("ScannerTutorialPurchase");
    Machine().Run();
    m_Game.Wait(5);
    EXPECT_FALSE(Machine().IsProcessingTask());
    EditPlayer([](ServerPlayer& player) { Grant(player, {.Things = {{{"Lure", 570020}, 1}}}); });
    m_Player.AfterStep = MidnightAfterEachStep(m_Game);
    SwitchOn();
}

TEST_F(FirstScanner, IsNotHeldUpByALevelUpThatIsDueMeanwhile)
{
    Open();
    EditPlayer([](ServerPlayer& player) { player.Account.Level(2); });
    EnterShop();
    m_Game.WaitUntil("the lesson", [] { return Machine().BlocksScreen(); });
    UILobby::Instance->PostWork(LobbyLinks::ShowAccountUpgradeUI(1));
    bool isSeen = false;
    m_Player.AfterStep = [&](const std::string&) { isSeen = isSeen || m_Game.IsShown("ACCOUNT_UPGRADE_UI"); };
    SwitchOn();
    EXPECT_TRUE(isSeen);
}

TEST_F(GuideTest, TheFirstSupplyPointIsExplainedWhereverThePlayerMeetsIt)
{
    m_Game.Reach("lobby"); // Before the map's places have arrived.
    StoredSettings::SetText(GuideFlags::SettingOf("FirstSupply"), "open");
    Machine().Run();
    m_Game.Wait(10);
    const SceneObject* const supply = MapStops::Nearest(Kind::Supply);
    ASSERT_TRUE(supply);
    MapStops::GoTo(m_Game, KSMapsExt::ToLatLng(supply->WorldPosition() + Vec3(0, 0, 12)));
    m_Game.WaitFor("Chat/Balloon");
    m_Game.Wait(1);
    m_Game.Shot("supply-told");
    DelayAnswers(8);
    m_Game.FrameRate(5);
    Follower player(m_Game);
    player.AfterStep = MidnightAfterEachStep(m_Game);
    player.PlayUntil("the marked supply point", [&] { return m_Game.IsShown("GuideLayer/AlienMarker"); });
    m_Game.Shot("supply");
    player.PlayUntil("the end of the lesson", [] { return GuideFlags::IsClosed("FirstSupply"); });
}

// The game was closed between the third stage and the lesson, which needs the map's places.
TEST_F(GuideTest, BranchesUnlockOnceTheMapHasSome)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) {
        CoreObjects::Account& account = player.Account;
        SetClearedStages(account, 3);
        account.Tutorial_SpecialSteps(0x400); // The campaign is open.
        account.LoginRewardReceived(true);    // No gift delays the guide.
        account.LoginRewardReceived_newbie(true);
    });
    StoredSettings::SetText(GuideFlags::SettingOf("BranchUnlocked"), "open");
    m_Game.Close();
    RestartServer();
    m_Game.Reach("welcome"); // The lobby's stop would end the lesson.
    Follower player(m_Game);
    player.PlayUntil("the end of the lesson",
                     [] { return GuideFlags::IsClosed("BranchUnlocked") && !Machine().IsProcessingTask(); });
    MapStops::TapNearest(m_Game, Kind::Branch);
    m_Game.WaitFor("BRANCH_UI/Entries");
}

// A frame may take longer than the crosshair's way across the spot.
TEST_F(GuideTest, TheFirstShotHitsOnASlowDevice)
{
    m_Game.Reach("first-capture");
    m_Game.FrameRate(5);
    const auto isTold = [this] {
        if (m_Game.IsShown("GuideLayer/Shield"))
            m_Game.TapAt(Screen::Size() * 0.5f);
        return m_Game.IsShown("Fire/Hand");
    };
    m_Game.WaitUntil("the moment to fire", isTold);
    EXPECT_EQ(CaptureUtility::GetAttackWeaknessType(), static_cast<int>(KSWeakness::EType::Critical));
    const int before = Target().HPCurrent();
    m_Game.Tap("Tips/Fire");
    m_Game.WaitUntil("the hit", [&] { return Target().HPCurrent() < before; });
}
