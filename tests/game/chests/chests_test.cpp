#include "base/format.h"
#include "datacenters/chests/chest_rules.h"
#include "driver/object_query.h"
#include "engine/core/assets/templates.h"
#include "lobby/chest_reveal.h"
#include "lobby/lobby.h"
#include "lobby/lobby_popups.h"
#include "server/chests/crowns.h"
#include "server/economy/goods.h"
#include "server/rewards/gift_codes.h"
#include "shop/chests/chest_popups.h"
#include "shop/chests/chest_slots.h"
#include "shop/rewards/flying_icon.h"
#include "shop/rewards/login_reward_window.h"
#include "shop/rewards/reward_requests.h"
#include "tests/game/game_test.h"

namespace {

class ChestsTest : public GameTest
{
protected:
    static constexpr double Hour = 3600;
    static constexpr std::int64_t ScoutChest = 520001001; // An hour, or 6 stones.

    void TapThrough(std::string_view window)
    {
        m_Game.WaitFor(window);
        for (int taps = 0; m_Game.IsShown(window); m_Game.Wait(0.7)) {
            ASSERT_LT(++taps, 60) << window << " doesn't close";
            m_Game.TapAt({270, 900});
        }
    }
    void TapThroughReveal() { TapThrough("OPEN_CHEST_WINDOW"); }

    void Shot(std::string_view name)
    {
        m_Game.Wait(0.8);
        m_Game.Shot(name);
    }

    void ClaimGift(const std::string& window)
    {
        m_Game.Tap(window + "/Page/Receive");
        TapThrough(window);
    }

    int Stones() { return Player().Account.Diamond(); }
};

TEST_F(ChestsTest, OneChestCountsDownAndOpensWhileAnotherIsPaidFor)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) { Grant(player, {.Things = {{{"ChestConfig", ScoutChest}, 2}}}); });
    m_Game.Tap("Chests/Slot1");
    Shot("chest-locked");
    m_Game.Tap("CHEST_UNLOCK_WINDOW/Window/Odds");
    Shot("chest-odds");
    m_Game.TapAt({20, 900});
    m_Game.Tap("CHEST_UNLOCK_WINDOW/Window/Body/Start");
    m_Game.WaitForText("Pay/Price", "6");
    m_Game.SkipTime(2.0 / 3 * Hour + 30);
    m_Game.WaitForText("Pay/Price", "2");
    m_Game.Back();

    m_Game.Tap("Chests/Slot2");
    m_Game.WaitForText("Pay/Price", "6");
    EXPECT_FALSE(m_Game.IsShown("Body/Start"));
    Shot("chest-other");
    const Vec2 pay = m_Game.PointOf("Body/Pay");
    m_Game.TapAt(pay);
    m_Game.WaitForMessage();
    Shot("chest-pay");
    m_Game.Answer(2);
    EXPECT_EQ(TimesSent<WLClient::NetUnlockChest>(), 1);
    m_Game.Tap("Chests/Slot2");
    m_Game.Wait(0.45);
    m_Game.TapAt(pay); // The question protects from those who tap on.
    m_Game.Answer(1);
    TapThroughReveal();
    EXPECT_EQ(Stones(), 50 - 6);
    Shot("chest-slots");

    m_Game.SkipTime(Hour);
    m_Game.WaitForText("Slot1/Got/Time", "Ready!");
    Shot("chest-ready");
    const int gold = Player().Account.Gold();
    m_Game.Tap("Chests/Slot1");
    TapThroughReveal();
    EXPECT_GT(Player().Account.Gold(), gold);
    EXPECT_EQ(Stones(), 50 - 6);
    EXPECT_FALSE(m_Game.IsShown("Slot1/Got"));
    EXPECT_TRUE(m_Game.IsShown("Slot3/Got/Tip"));
}

TEST_F(ChestsTest, TheWindowOfAChestDoesNotComeBackOnceItCountsDown)
{
    m_Game.Reach("lobby");
    m_Game.Tap("Chests/Slot1");
    DelayAnswers(1);
    m_Game.Tap("CHEST_UNLOCK_WINDOW/Window/Body/Start");
    m_Game.Back();
    m_Game.Tap("PageBar/Cards");
    m_Game.Wait(2);
    EXPECT_FALSE(m_Game.IsShown("CHEST_UNLOCK_WINDOW"));
}

TEST_F(ChestsTest, AChestThatIsLookedAtWhileAnotherBeginsToCountDownOffersWhatIsLeft)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) { Grant(player, {.Things = {{{"ChestConfig", ScoutChest}, 1}}}); });
    m_Game.Tap("Chests/Slot1");
    DelayAnswers(2);
    m_Game.Tap("CHEST_UNLOCK_WINDOW/Window/Body/Start");
    m_Game.Back();
    m_Game.Tap("Chests/Slot2");
    m_Game.WaitFor("Body/Start");
    m_Game.WaitFor("Body/Other");
    EXPECT_TRUE(m_Game.IsShown("Body/Pay") && !m_Game.IsShown("Body/Start"));
}

TEST_F(ChestsTest, TheSecondTapOnAChestDoesNotBeginItsCountdown)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) { Grant(player, {.Things = {{{"ChestConfig", ScoutChest}, 2}}}); });
    const Vec2 slot = m_Game.PointOf("Chests/Slot3"); // The button lies there, too.
    for (const int begun : {0, 1}) {
        m_Game.TapAt(slot);
        m_Game.Wait(begun ? 1 : 0.5);
        m_Game.TapAt(slot);
        m_Game.Wait(1);
        EXPECT_EQ(TimesSent<WLClient::NetUnlockChest>(), begun);
        m_Game.Back();
        m_Game.Wait(1);
    }
}

TEST_F(ChestsTest, AFreeChestWhoseAnswerIsLostIsTakenOnce)
{
    m_Game.Reach("lobby");
    m_Game.WaitForText("FreeChest/Ready/Badge", "2");
    LoseAnswerTo<WLClient::NetUnlockChest>();
    m_Game.Tap("FreeChest");
    TapThroughReveal();
    m_Game.WaitForText("FreeChest/Ready/Badge", "1");

    m_Game.Reach("chest");
    m_Game.Shot("chest-stop");
    TapThroughReveal();
    m_Game.Tap("FreeChest");
    m_Game.WaitFor("ARENACHESTINFO_POPWINDOW");
    Shot("chest-contents");
}

TEST_F(ChestsTest, AChestsContentsListOnlyWhatItHolds)
{
    m_Game.Reach("lobby");
    const auto shown = [this](std::int64_t chest) {
        PopupArenaChestInfo(*RectTransform::Of(m_Game.WaitFor("FreeChest")), *CoreObjects::ChestConfig::Resolve(chest));
        Shot("chest-contents-" + std::to_string(chest));
        std::string facts;
        for (const std::string_view fact : {"Gold", "Stones", "Cards", "Chances"})
            if (m_Game.IsShown(Format("ARENACHESTINFO_POPWINDOW/{0}", fact)))
                facts += std::string(fact) + ' ';
        m_Game.Back();
        return facts;
    };
    EXPECT_EQ(shown(520130005), "Stones ");
    EXPECT_EQ(shown(520101001), "Gold Stones ");
    EXPECT_EQ(shown(ScoutChest), "Gold Cards Chances ");
}

TEST_F(ChestsTest, CrownsFillTheBarByTheirShareAndEarnTheChest)
{
    m_Game.Reach("lobby");
    for (const float share : {0.4f, 0.8f, 1.0f}) {
        EditPlayer([](ServerPlayer& player) {
            AddCrown(player);
            AddCrown(player);
        });
        m_Game.Wait(2);
        EXPECT_FLOAT_EQ(m_Game.WaitFor("CrownChest/Progress/Room/Fill").Get<RectTransform>()->AnchorMax().x, share);
    }
    m_Game.Tap("CrownChest");
    TapThroughReveal();
    EXPECT_FALSE(m_Game.IsShown("CrownChest/Ready"));
    m_Game.SkipPastMidnight();
    m_Game.Wait(1);
    EXPECT_TRUE(m_Game.Text("CrownChest/Text").ends_with("0/5"));
}

TEST_F(ChestsTest, AStreakIsAnnouncedOnceAndItsChestHandedOut)
{
    m_Game.Reach("lobby");
    const auto comeBack = [this](int chest) {
        EditPlayer([chest](ServerPlayer& player) {
            player.Account.LoginRewardReceived(true);
            player.Account.LoginRewardReceived_newbie(true);
            player.Account.Streak2Expire(player.Server.UtcSeconds() + 600);
            player.Account.StreakChest(chest);
        });
        m_Game.Close();
        m_Game.Reach("welcome");
    };
    comeBack(0);
    Shot("streak-tip");
    m_Game.Tap("Tip/OK");
    m_Game.WaitFor("StreakChest/Time");
    m_Game.Wait(0.5);
    Shot("streak");
    comeBack(0);
    EXPECT_FALSE(m_Game.IsShown("STREAKCHESTTIP_WINDOW"));
    comeBack(1);
    m_Game.Tap("Reward/Open");
    TapThroughReveal();
    EXPECT_EQ(Player().Account.StreakChest(), 0);
    EXPECT_FALSE(m_Game.IsShown("STREAKCHESTTIP_WINDOW"));
}

TEST_F(ChestsTest, WhatOpensByItselfWaitsUntilAChestIsClosed)
{
    m_Game.Reach("welcome");
    m_Game.Back();
    m_Game.Tap("FreeChest"); // Between two calendars.
    TapThroughReveal();
    ClaimGift("MONTHLY_LOGIN_REWARD_WINDOW");

    EditPlayer([](ServerPlayer& player) { player.Account.SeasonReward({{"ChestConfig", 520200004}}); });
    m_Game.SkipTime(4 * 3600);
    m_Game.Tap("FreeChest");
    m_Game.WaitFor("OPEN_CHEST_WINDOW");
    UILobby::Instance->StartTask(LobbyPopups::Show(LobbyPopup::SeasonReward));
    TapThroughReveal();
    m_Game.Tap("Fixed/Claim");
    TapThroughReveal();
    m_Game.Tap("SEASON_REWARD_WINDOW/Window/Close");
}

TEST_F(ChestsTest, AWeekOfLoginGifts)
{
    m_Game.Reach("welcome");
    for (int day = 1; day <= 7; ++day) {
        if (day == 3)
            Shot("login-newbie");
        ClaimGift("NEWBIE_LOGIN_REWARD_WINDOW");
        ClaimGift("MONTHLY_LOGIN_REWARD_WINDOW");
        ASSERT_EQ(Player().Account.LoginRewardCount_newbie(), day);
        ASSERT_EQ(Player().Account.LoginRewardCount(), day);
        if (day == 1)
            m_Game.WaitForText("Strip/Gold", "800");
        m_Game.SkipPastMidnight();
        m_Game.Tap("Strip/Portrait");
        m_Game.Tap("Frame/LoginGifts");
    }
    // The new-player week is over, and the other calendar turns its page.
    m_Game.WaitFor("MONTHLY_LOGIN_REWARD_WINDOW");
    EXPECT_EQ(m_Game.Text("Page/Get/Goods/Count"), "×150");
    m_Game.Tap("Page/Receive");
    m_Game.WaitFor("Page/Next");
    Shot("login-next");
    EXPECT_EQ(TimesSent<WLClient::NetGetLoginReward>(), 15);
}

TEST_F(ChestsTest, ARefusedGiftIsNotStamped)
{
    ExpectError("[LoginRewardWindow] got error");
    m_Game.Reach("welcome");
    m_Server->Transactions.Run([&] { Player().Account.LoginRewardCount_newbie(7); });
    m_Game.Tap("Page/Receive");
    EXPECT_TRUE(m_Game.WaitForMessage().ends_with("(840)"));
    EXPECT_FALSE(m_Game.IsShown("Gift/Stamp"));
}

TEST_F(ChestsTest, AClaimGoesOnWhileAnotherWindowCoversTheCalendar)
{
    m_Game.Reach("welcome");
    m_Game.Tap("NEWBIE_LOGIN_REWARD_WINDOW/Page/Receive");
    LobbyRewards::ShowFortuneWheel(); // As the window of an alien that was tapped just before.
    m_Game.WaitFor("FORTUNE_WHEEL_WINDOW");
    m_Game.Wait(1);
    m_Game.Back();
    TapThrough("NEWBIE_LOGIN_REWARD_WINDOW");
}

TEST_F(ChestsTest, TheWheelTakesTicketsOnceAndListsThePrizes)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) { player.Account.Tickets(22); });
    m_Game.Tap("Right/Recommend");
    const Vec2 tickets = m_Game.PointOf("Foot/Tickets");
    for (int taps = 0; taps < 2; ++taps) { // Ten spins lie below the second.
        m_Game.TapAt(tickets);
        m_Game.Wait(0.5);
    }
    Shot("wheel");
    for (int place = 0; place < 10; ++place)
        EXPECT_FALSE(m_Game.Text(Format("Wheel/#{0}/Count", place)).empty()) << place;
    const Vec2 spin = m_Game.PointOf("Spin10");
    m_Game.TapAt(spin);
    m_Game.WaitFor("Result/Cells/#9");
    Shot("wheel-result");
    for (int taps = 0; taps < 2; ++taps) { // Only the first is meant.
        m_Game.TapAt(spin);
        m_Game.Wait(0.5);
    }
    EXPECT_EQ(Player().Account.Tickets(), 12);
    m_Game.Tap("Spin10");
    m_Game.WaitFor("Result/Cells/#9");
    m_Game.Tap("WheelPanel/Result");
    m_Game.Tap("Spin10"); // Too few.
    LoseAnswerTo<WLClient::NetFortuneWheelExec>();
    m_Game.Tap("Spin1");
    m_Game.WaitForText("Tickets/Value", "1");
    m_Game.WaitFor("Result/Cells/#0");
    m_Game.Tap("WheelPanel/Result");
    m_Game.Tap("WheelPanel/Detail");
    m_Game.WaitFor("Arenas/#5");
    Shot("wheel-detail");
}

TEST_F(ChestsTest, WhatTheWheelGivesWaitsForAPlayerWhoLeavesIt)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) { player.Account.Tickets(2); });
    m_Game.Tap("Right/Recommend");
    DelayAnswers(0.5);
    for (const double stay : {0, 1}) { // Until it is asked, and until it turns.
        m_Game.Tap("Foot/Tickets");
        m_Game.Tap("Spin1");
        m_Game.Wait(stay);
        m_Game.Back();
        m_Game.Wait(1);
        m_Game.Tap("Foot/Tickets");
        m_Game.WaitFor("Result/Cells/#0");
        m_Game.Tap("WheelPanel/Result");
        m_Game.Back();
    }
}

TEST_F(ChestsTest, TheSeasonsWindowClosesOnceBothRewardsAreClaimed)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) {
        player.Account.Trophy(750);
        player.Account.CurrentSeason({{"Season", 1}}); // Not the running season.
        player.Account.LoginRewardReceived(true);
        player.Account.LoginRewardReceived_newbie(true);
    });
    m_Game.Close();
    m_Game.Reach("welcome");
    Shot("season");
    m_Game.Tap("Fixed/Claim");
    TapThroughReveal();
    EXPECT_FALSE(m_Game.IsShown("SEASON_REWARD_WINDOW/Window/Close"));
    m_Game.Tap("Chosen/Choose");
    Shot("season-choice");
    m_Game.Back();
    m_Game.Back(); // Stays with what is left to claim.
    m_Game.Tap("Chosen/Choose");
    m_Game.Tap("Choice/Chests/#2");
    m_Game.WaitForText("OPEN_CHEST_WINDOW/Show/Title", "Devil chest");
    TapThroughReveal();
    m_Game.Tap("SEASON_REWARD_WINDOW/Window/Close");
    m_Game.WaitUntilGone("SEASON_REWARD_WINDOW");
}

TEST_F(ChestsTest, ASeasonsRewardThatTheServerRefusesHoldsNobodyUp)
{
    ExpectError("the tables have no chest 1");
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) {
        player.Account.SeasonReward({{"ChestConfig", 1}});
        player.Account.LoginRewardReceived(true);
        player.Account.LoginRewardReceived_newbie(true);
    });
    m_Game.Close();
    m_Game.Reach("welcome");
    m_Game.Tap("Fixed/Claim");
    m_Game.WaitForMessage();
    m_Game.Answer();
    m_Game.Back();
    m_Game.WaitUntilGone("SEASON_REWARD_WINDOW");
}

TEST_F(ChestsTest, TheCalendarsOnlyShowTheirGiftsOnceTodaysAreClaimed)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) {
        player.Account.LoginRewardCount_newbie(3);
        player.Account.LoginRewardReceived_newbie(true);
        player.Account.LoginRewardReceived(true); // With a count of 0 there is no gift to highlight.
    });
    UILobby::Instance->StartTask(LoginRewardWindow::ShowCalendars());
    for (const auto& [window, stamps] :
         {std::pair("NEWBIE_LOGIN_REWARD_WINDOW", 3), {"MONTHLY_LOGIN_REWARD_WINDOW", 0}}) {
        SceneObject& calendar = m_Game.WaitFor(window);
        Shot(window);
        const auto isStamp = [](const Animator* part) { return part->Object().Name() == "Stamp"; };
        EXPECT_EQ(std::ranges::count_if(calendar.GetInChildren<Animator>(), isStamp), stamps);
        EXPECT_FALSE(m_Game.IsShown("Page/Receive"));
        TapThrough(window);
    }
    EXPECT_EQ(TimesSent<WLClient::NetGetLoginReward>(), 0);
}

TEST_F(ChestsTest, AGuideCanPointAtAChestAndWaitUntilItIsOpened)
{
    m_Game.Reach("lobby");
    UIChestV2& slots = *UIChestV2::Instance;
    EXPECT_EQ(slots.GetChest(ScoutChest + 1), nullptr);
    EditPlayer([](ServerPlayer& player) {
        Grant(player, {.Things = {{{"ChestConfig", ScoutChest}, 1}}}); // A new player has one already.
        player.Server.Records.AllIn<CoreObjects::ChestEntity>(player.Account.ChestList())[0]->UnlockDate(1);
    });
    m_Game.Wait(3);
    UIChestItem* const first = slots.GetChest(ScoutChest);
    ASSERT_EQ(first, slots.Chests()[0].Get());

    slots.AddBackground(
        ScoutChest,
        *Template::Decode("{ name: Halo, Rect: { size: 220 }, Image: { Sprite: ui/rays, Hits: false } }", "halo"));
    Shot("chest-halo");
    EXPECT_EQ(ObjectQuery::FindAll("Chests/Halo").size(), 2u);
    EXPECT_EQ(m_Game.WaitFor("Chests/Slot1/Halo").SiblingIndex() + 1, first->Picture().SiblingIndex());

    KSObjectCoroutine guide(slots);
    KESTOVA::Coroutines::CoroutineManager::Start(guide, first->WaitOnState(ChestRules::ELockState::EMPTY));
    m_Game.Wait(1);
    EXPECT_TRUE(guide.isInvoking());
    m_Game.Tap("Chests/Slot1");
    TapThroughReveal();
    EXPECT_FALSE(guide.isInvoking());
}

TEST_F(ChestsTest, SwappingTheCycleOfGiftsClearsTheirStamps)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) {
        player.Account.LoginRewardCount_newbie(3);
        player.Account.LoginRewardReceived_newbie(true);
    });
    UILobby::Instance->StartTask(LoginRewardWindow::ShowCalendars());
    m_Game.Wait(2);
    auto& window = dynamic_cast<LoginRewardWindow&>(*UIWindowManager::Instance->TopWindow());
    EXPECT_TRUE(m_Game.IsShown("Gifts/Stamp"));
    KSObjectCoroutine swap(window);
    KESTOVA::Coroutines::CoroutineManager::Start(swap, window.SwapCycle());
    m_Game.WaitUntil("the swap", [&] { return !swap.isInvoking(); });
    EXPECT_FALSE(m_Game.IsShown("Gifts/Stamp"));
    for (const LoginRewardGift* const gift : window.Object().GetInChildren<LoginRewardGift>())
        EXPECT_NEAR(gift->Object().Scale().x, 1, 0.001);
}

TEST_F(ChestsTest, WindowsThatOtherFeaturesOpen)
{
    m_Game.Reach("lobby");
    ShowArenaChestInfo(510000002);
    m_Game.WaitForText("Body/Chests/#1", "×9");
    Shot("arena-chests");
    m_Game.Tap("Body/Chests/#1");
    m_Game.WaitForText("Contents/Gold", "80–120");
    m_Game.Back();
    m_Game.Back();

    ShowChestRewardWindow(520015001, 0, 1600011021);
    Shot("chest-reward");
    m_Game.Back();

    DoFlyingIconVFX(nullptr, eFlyingIconVFX::Card);
    m_Game.WaitFor("Flight");
    m_Game.WaitUntilGone("Flight");

    IssueGiftCode(Player().Server, "STARS", ScoutChest);
    LobbyRewards::ShowRedeemCodeWindow();
    m_Game.Type("REDEEMCODE_WINDOW/Window/Body/Input", "stars");
    Shot("redeem");
    m_Game.Tap("Body/Redeem");
    m_Game.Wait(2);
    EXPECT_EQ(m_Game.Message(), "Your gift is in your mailbox!");
}

} // namespace
