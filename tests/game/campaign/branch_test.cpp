#include "battle/battle_module.h"
#include "coreobjects/records/cards.h"
#include "driver/stops/campaign_stops.h"
#include "engine/services/stored_settings.h"
#include "engine/ui/controls/button.h"
#include "kit/guide_flags.h"
#include "lobby/lobby.h"
#include "lobby/lobby_links.h"
#include "map/playable/playable.h"
#include "net/protocol/messages/map.h"
#include "net/protocol/messages/missions.h"
#include "tests/game/map/map_test.h"

namespace {

// A branch lists its boss, two bounties and an outpost.
struct BranchTest : MapTest
{
    void StrengthenDeck()
    {
        EditPlayer([](ServerPlayer& player) {
            for (auto* const card : player.Server.Records.AllIn<CoreObjects::CardEntity>(player.Account.CardBackpack()))
                card->Lv(10);
        });
    }

    // From the map, and back into the branch's window.
    void Win(int entry)
    {
        const std::string button = Format("Entries/#{0}/Fight", entry);
        OpenBranch();
        m_Game.ScrollTo(button);
        m_Game.Tap(button);
        ASSERT_TRUE(CampaignStops::FightOnAuto(m_Game));
        m_Game.Reach("lobby");
        OpenBranch();
    }

    void OpenBranch()
    {
        MapStops::TapNearest(m_Game, Kind::Branch);
        m_Game.PointOf("BRANCH_UI/Entries/#1/Detail");
    }

    bool CanFight(int entry)
    {
        return m_Game.WaitFor(Format("Entries/#{0}/Fight", entry)).Get<Button>()->Interactable();
    }
};

} // namespace

TEST_F(BranchTest, AWonBountyIsResetOnceEvenWhenTheAnswerIsLost)
{
    m_Game.Reach("map");
    StrengthenDeck();
    OpenBranch();
    m_Game.Shot("branch");
    EXPECT_EQ(m_Game.Text("Entries/#3/Times"), "3/3");
    EXPECT_FALSE(m_Game.IsShown("Entries/#1/Reset"));
    m_Game.Tap("Entries/#1/Fight");
    ASSERT_TRUE(CampaignStops::FightOnAuto(m_Game));

    m_Game.Reach("lobby");
    OpenBranch();
    EXPECT_FALSE(CanFight(1));
    EXPECT_TRUE(CanFight(2));
    m_Game.Shot("branch-fought");
    LoseAnswerTo<WLClient::NetMissionReset>();
    m_Game.Tap("Entries/#1/Reset");
    EXPECT_EQ(m_Game.WaitForMessage(), "Reset for 10 stones?");
    m_Game.Answer();
    m_Game.WaitUntil("the bounty to reopen", [&] { return CanFight(1); });
    EXPECT_EQ(Player().Account.Diamond(), 40);

    m_Game.Tap("BRANCH_UI/Close");
    WaitUntilZoomedOut();
}

TEST_F(BranchTest, TheDetailShowsTheEntrysScaledReward)
{
    m_Game.Reach("map");
    EditPlayer([](ServerPlayer& player) { player.Account.Level(5); });
    OpenBranch();
    const std::string rewards = m_Game.Text("Entries/#1/Rewards");
    EXPECT_NE(rewards.find("> 240–360 gold\n"), std::string::npos) << rewards;
    m_Game.Tap("Entries/#1/Detail");
    m_Game.WaitForText("BOUNTY_DETAIL_UI/Rewards", rewards);
    m_Game.PointOf("BOUNTY_DETAIL_UI/Close");
    m_Game.Shot("bounty-detail");
}

TEST_F(BranchTest, DueMissionsAreRefetched)
{
    m_Game.Reach("map");
    OpenBranch();
    m_Game.SkipPastMidnight();
    m_Game.WaitFor("BRANCH_UI/Waiting");
    m_Game.Shot("branch-waiting");
    m_Game.WaitUntilGone("BRANCH_UI/Waiting");
    m_Game.Tap("Entries/#1/Fight");
    m_Game.Tap("PVEDECK_UI/Fight");
    m_Game.WaitUntil("the battle", [] { return static_cast<bool>(WLBattle::Instance); });
}

TEST_F(BranchTest, ABattleWhoseWindowIsClosedBeforeTheAnswerDoesntBegin)
{
    m_Game.Reach("branch");
    m_Game.Tap("BRANCH_UI/Fight");
    m_Game.PointOf("PVEDECK_UI/Fight");
    DelayAnswers(3);
    m_Game.Tap("PVEDECK_UI/Fight");
    m_Game.Back();
    m_Game.Wait(5);
    EXPECT_TRUE(m_Game.IsShown("BRANCH_UI"));
    m_Game.Tap("BRANCH_UI/Fight");
    m_Game.Tap("PVEDECK_UI/Fight");
    m_Game.WaitUntil("the battle", [] { return static_cast<bool>(WLBattle::Instance); });
}

TEST_F(BranchTest, ABossPaysOnceAndReturnsTheNextDay)
{
    m_Game.Reach("map");
    StrengthenDeck();
    EditPlayer([](ServerPlayer& player) { player.Account.Level(10); }); // No level-up gets in the way later.
    UILobby::Instance->PostWork(LobbyLinks::ShowAccountUpgradeUI(0));
    m_Game.Tap("ACCOUNT_UPGRADE_UI/OK");
    const int gold = Player().Account.Gold();
    Win(0);
    EXPECT_GE(Player().Account.Gold(), gold + 200);
    EXPECT_TRUE(m_Game.IsShown("Entries/#0/Boss"));
    EXPECT_FALSE(CanFight(0));
    EXPECT_FALSE(m_Game.IsShown("Entries/#0/Reset"));
    m_Game.Tap("Entries/#0/Detail");
    m_Game.PointOf("BOUNTY_DETAIL_UI/Close");
    m_Game.Shot("boss-detail");
    m_Game.Tap("BOUNTY_DETAIL_UI/Close");

    m_Game.SkipPastMidnight();
    m_Game.WaitUntil("the next day's boss", [&] { return CanFight(0); });
}

TEST_F(BranchTest, AnOutpostCountsItsFightsAndAResetWithoutStonesLeadsToTheShop)
{
    m_Game.Reach("map");
    StrengthenDeck();
    Win(3);
    EXPECT_EQ(m_Game.Text("Entries/#3/Times"), "2/3");
    m_Game.ScrollTo("Entries/#3/Fight");
    m_Game.Tap("Entries/#3/Reset");
    m_Game.Answer();
    m_Game.WaitForText("Entries/#3/Times", "3/3");
    m_Game.Back();
    WaitUntilZoomedOut();

    Win(3);
    EditPlayer([](ServerPlayer& player) { player.Account.Diamond(19); });
    m_Game.ScrollTo("Entries/#3/Fight");
    m_Game.Tap("Entries/#3/Reset");
    EXPECT_EQ(m_Game.WaitForMessage(), "Reset for 20 stones?");
    m_Game.Answer();
    m_Game.WaitUntil("the offer", [&] { return m_Game.Message() == "You don't have enough stones."; });
    m_Game.Answer();
    m_Game.PointOf("Stalls/Stones/Items/#0");
    m_Game.Shot("stone-stall");
    EXPECT_EQ(TimesSent<WLClient::NetMissionReset>(), 1);
    m_Game.Tap("PageBar/Town");
    WaitUntilZoomedOut();
}

TEST_F(BranchTest, APlayerWhoHasLeftTheRangeIsListedNothing)
{
    m_Game.Reach("map");
    const Vec3 branch = MapStops::TapNearest(m_Game, Kind::Branch).WorldPosition();
    MapStops::GoTo(m_Game, KSMapsExt::ToLatLng(branch + Vec3(400, 0, 0))); // While the camera zooms in.
    m_Game.PointOf("BRANCH_UI/Close");
    m_Game.Wait(0.5);
    m_Game.Shot("branch-out-of-range");
    EXPECT_TRUE(m_Game.IsShown("BRANCH_UI/OutOfRange"));
    EXPECT_FALSE(m_Game.IsShown("Entries"));
    m_Game.Tap("BRANCH_UI/Close");
    WaitUntilZoomedOut();
}

TEST_F(BranchTest, TheWindowGivesUpOnMissionsThatStayDue)
{
    m_Game.Reach("map");
    const PlacePtr place = MapStops::TapNearest(m_Game, Kind::Branch).Get<KSPlayable>()->Place();
    m_Game.PointOf("BRANCH_UI/Close");
    const int sent = TimesSent<WLClient::NetGetPlaces>();
    m_Game.SkipPastMidnight();
    m_Game.WaitUntil(
        "the window to close",
        [&] {
            place->Bounty->DueDate = 1; // As from a server whose clock lags.
            return !m_Game.IsShown("BRANCH_UI");
        },
        40);
    EXPECT_GE(TimesSent<WLClient::NetGetPlaces>(), sent + 6);
    EXPECT_TRUE(m_Game.IsShown("Hint"));
    WaitUntilZoomedOut();
}

TEST_F(BranchTest, ALockedBranchShowsItsLockUntilTheTutorialOpensIt)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) { player.Account.Tutorial_SpecialSteps(0x400); }); // The campaign is open.
    StoredSettings::SetText("GuideSystem:BranchUnlocked", "open");
    RestartBoth();
    m_Game.Reach("map");
    SceneObject& branch = MapStops::TapNearest(m_Game, Kind::Branch);
    m_Game.WaitForText("BRANCH_LOCK_UI/Progress", "0/3");
    EXPECT_TRUE(branch.Find("Body/Lock")->Active());
    EXPECT_FALSE(branch.Find("Body/InReach")->Active());
    m_Game.Tap("BRANCH_LOCK_UI/OK");
    m_Game.Tap("CAMPAIGN_UI/Back");
    m_Game.Wait(1);
    m_Game.Shot("branch-locked");

    GuideFlags::Close("BranchUnlocked");
    KSMapsExt::UnlockAllBranchFTUE();
    m_Game.WaitUntil("the unlock effect", [&] { return branch.Find("Body/Unlock")->Active(); });
    EXPECT_FALSE(branch.Find("Body/Lock")->Active());
    OpenBranch();
}
