#include "battle/battle_module.h"
#include "coreobjects/records/cards.h"
#include "datacenters/campaign.h"
#include "datacenters/chests/chest_rules.h"
#include "datacenters/data_center.h"
#include "driver/stops/battle_stops.h"
#include "driver/stops/campaign_stops.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"
#include "kit/user_data.h"
#include "lobby/lobby.h"
#include "lobby/lobby_links.h"
#include "net/protocol/messages/cards.h"
#include "net/protocol/messages/matches.h"
#include "net/protocol/messages/missions.h"
#include "net/protocol/messages/pvp.h"
#include "progression/campaign/campaign_button.h"
#include "progression/campaign/lock_windows.h"
#include "progression/campaign/stage_list.h"
#include "progression/deck/battle_deck_window.h"
#include "progression/deck/deck_windows.h"
#include "server/people/friends.h"
#include "tests/game/game_test.h"
#include "tests/server/test_client.h"

namespace {

struct CampaignTest : GameTest
{
    void OpenCampaignWith(const std::string& record, int crowns, int stones = 0)
    {
        m_Game.Reach("lobby");
        EditPlayer([&](ServerPlayer& player) {
            player.Account.MissionRecord(record);
            player.Account.ChestDailyCrownCount(crowns);
            player.Account.Diamond(stones);
        });
        m_Game.Tap("Town/Campaign");
        m_Game.WaitFor("CAMPAIGN_UI");
    }

    bool IsCovered(int stage) const { return m_Game.IsShown(Format("Stages/#{0}/Cover", stage - 1)); }

    void TapThroughReveal()
    {
        m_Game.WaitFor("OPEN_CHEST_WINDOW");
        for (int taps = 0; taps < 60 && m_Game.IsShown("OPEN_CHEST_WINDOW/Next"); ++taps) {
            m_Game.Tap("OPEN_CHEST_WINDOW/Next");
            m_Game.Wait(0.6);
        }
    }
};

} // namespace

TEST_F(CampaignTest, AWonStageLeadsBackAndUncoversTheNext)
{
    m_Game.Reach("campaign");
    m_Game.Shot("campaign");
    EXPECT_TRUE(IsCovered(2));
    CampaignStops::OpenStage(m_Game, 1);
    m_Game.PointOf("PVEDECK_UI/Fight");
    m_Game.Shot("deck");
    ASSERT_TRUE(CampaignStops::FightOnAuto(m_Game));

    m_Game.WaitFor("CAMPAIGN_UI/Unlock");
    m_Game.Wait(0.5);
    m_Game.Shot("campaign-cleared");
    EXPECT_TRUE(IsCovered(2));
    EXPECT_EQ(m_Game.Text("StarChest/Progress"), "0/5");
    m_Game.WaitFor("StarChest/Gain");
    m_Game.WaitForText("StarChest/Progress", "1/5");
    EXPECT_FALSE(IsCovered(2));
    EXPECT_TRUE(IsCovered(3));
    EXPECT_TRUE(m_Game.IsShown("Stages/#0/Got"));

    m_Game.Back(); // The second time nothing is celebrated.
    m_Game.Tap("Town/Campaign");
    m_Game.Tap("Stages/#1/ShowRewards");
    EXPECT_FALSE(m_Game.IsShown("CAMPAIGN_UI/Unlock"));
    EXPECT_EQ(m_Game.Text("Stages/#1/Rewards/Lines"), "<sprite name=gold> 36–54 gold\n<sprite name=experience> 9 "
                                                      "experience\n<sprite name=material> Alien cells: 2");
    m_Game.Wait(0.5);
    m_Game.Shot("campaign-rewards");
}

TEST_F(CampaignTest, TwoTapsLeadFromAVictoryBackToTheStages)
{
    m_Game.Reach("campaign");
    CampaignStops::OpenStage(m_Game, 1);
    m_Game.Tap("PVEDECK_UI/Fight");
    BattleStops::WaitUntilRunning(m_Game).BattleAuto();
    m_Game.WaitFor("BATTLE_RESULT/Continue", 600);
    m_Game.Tap("BATTLE_RESULT/Continue");
    EXPECT_GE(m_Game.WaitFor("Summary/Cells").ChildCount(), 4u); // Those of the first win and those of every win.
    m_Game.Wait(2);
    m_Game.Shot("stage-rewards");
    m_Game.Tap("OPEN_CHEST_WINDOW/Next");
    m_Game.WaitFor("CAMPAIGN_UI");
}

TEST_F(CampaignTest, AWonStageCountsIfTheGameIsClosedAtOnce)
{
    m_Game.Reach("campaign");
    const CoreObjects::Account& account = Player().Account;
    CampaignStops::OpenStage(m_Game, 1);
    m_Game.Tap("PVEDECK_UI/Fight");
    WLBattle& battle = BattleStops::WaitUntilRunning(m_Game);
    battle.BattleAuto();
    m_Game.WaitUntil(
        "the last hit", [&] { return battle.Battle().IsBattleFinish(); }, 600);
    m_Game.Wait(0.5);
    m_Game.Close(); // While the last alien falls.
    m_Game.Reach("lobby");
    EXPECT_NE(account.MissionRecord(), "");
}

TEST_F(CampaignTest, AnInvitationOutlastsAStage)
{
    m_Game.Reach("campaign");
    TestClient inviter(m_Server);
    inviter.LogIn();
    EditPlayer([&](ServerPlayer& player) {
        MakeFriends(player, *m_Server->Accounts.Find(inviter.ID), WLClient::FriendsQueryFilter::Manual);
    });
    CampaignStops::OpenStage(m_Game, 1);
    const Ref<Button> fight = m_Game.WaitFor("PVEDECK_UI/Fight").Get<Button>();
    inviter.Ask(WLClient::NetMatchInvite{inviter.Version(), CoreObjects::EGameType::NonMatchGame, Player().ID()});
    m_Game.WaitFor("INVITE_WINDOW");
    fight->OnClick(); // It was tapped just before that. The fight closes all windows, which is no answer.
    BattleStops::WaitUntilRunning(m_Game).BattleAuto();
    m_Game.WaitFor("BATTLE_RESULT/Continue", 600);
    m_Game.Tap("BATTLE_RESULT/Continue");
    TapThroughReveal();
    m_Game.WaitFor("CAMPAIGN_UI");
    m_Game.Wait(2);
    m_Game.Tap("INVITE_WINDOW/Accept");
    m_Game.WaitFor("BATTLE_OPENING");
}

TEST_F(CampaignTest, FiveStagesInARowOpenTheStarChest)
{
    m_Game.Reach("campaign");
    for (int stage = 1; stage <= 5; ++stage) {
        CampaignStops::OpenStage(m_Game, stage);
        ASSERT_TRUE(CampaignStops::FightOnAuto(m_Game)) << stage;
        CampaignStops::WaitForReturn(m_Game);
    }
    m_Game.Tap("StarChest/Open");
    TapThroughReveal();
    m_Game.WaitFor("StarChest/Reset");
    EXPECT_EQ(m_Game.Text("StarChest/Tips"), "Done for today. New fights tomorrow.");
}

TEST_F(CampaignTest, ALostStageLeadsBackAndChangesNothing)
{
    std::string cleared;
    for (int stage = 1; stage < 14; ++stage)
        cleared += Format(",\"{0}\":[3]", 310000 + 10 * stage);
    cleared = "{" + cleared.substr(1) + "}";
    OpenCampaignWith(cleared, 2);
    m_Game.WaitFor("CAMPAIGN_UI/Unlock");
    CampaignStops::OpenStage(m_Game, 14);
    ASSERT_FALSE(CampaignStops::FightOnAuto(m_Game));

    m_Game.PointOf("Stages/#13/Fight"); // It has scrolled there.
    m_Game.Wait(2);
    m_Game.Shot("campaign-lost");
    EXPECT_TRUE(IsCovered(15));
    EXPECT_EQ(m_Game.Text("StarChest/Progress"), "2/5");
    EXPECT_EQ(Player().Account.MissionRecord(), cleared);
    EXPECT_EQ(KSGameTools::GetProgress(DataCenter::Account()).ID, 310130);
}

TEST_F(CampaignTest, TheTutorialUncoversTheNextStageAndShowsTheWinWhenItChooses)
{
    m_Game.Reach("lobby");
    KSGameData.SetData(UICampaign::DeferUnlockKey, 1);
    OpenCampaignWith(R"({"310010":[3]})", 0);
    m_Game.PointOf("Stages/#0/Fight");
    EditPlayer([](ServerPlayer& player) { player.Account.ChestDailyCrownCount(1); });
    m_Game.Wait(4);
    EXPECT_TRUE(IsCovered(2));
    EXPECT_EQ(m_Game.Text("StarChest/Progress"), "0/5");

    UICampaign& window = *UIWindowManager::FindWindow<UICampaign>("CAMPAIGN_UI");
    window.ShowBlackMask(true);
    window.ShowRewardButtonAnimation();
    window.PlayUfoCollectedAnimation();
    m_Game.WaitForText("StarChest/Progress", "1/5");
    m_Game.Shot("campaign-tutorial");
    EXPECT_TRUE(m_Game.IsShown("BlackMask") && m_Game.IsShown("RewardHighlight"));
    window.ShowBlackMask(false);
    window.PlayUnlockLevelAnimation();
    m_Game.WaitUntilGone("Stages/#1/Cover");

    m_Game.Back(); // It stays uncovered, though the flag is still set.
    m_Game.Tap("Town/Campaign");
    m_Game.PointOf("Stages/#1/Fight");
}

TEST_F(CampaignTest, ClosingBringsUpThePromotionThatWasAskedFor)
{
    m_Game.Reach("campaign");
    KSGameData.SetData(KSGlobalDefine::SAVEKEY_IS_SHOW_INTERSTITIAL_AD_BY_CACHE, true);
    m_Game.Tap("CAMPAIGN_UI/Back");
    m_Game.WaitFor("POPUP_BANNER2");
}

TEST_F(CampaignTest, AFullStarChestStopsBattlesUntilItIsOpenedAndReset)
{
    OpenCampaignWith("", ChestRules::CrownsFull);
    m_Game.WaitFor("StarChest/Open");
    m_Game.Tap("Stages/#0/Fight");
    m_Game.WaitForText("Hint", "Open your star chest first.");
    m_Game.Shot("campaign-full");
    m_Game.Tap("StarChest/Open");
    TapThroughReveal();
    m_Game.WaitFor("StarChest/Reset");
    m_Game.Shot("campaign-claimed");

    EditPlayer([](ServerPlayer& player) { player.Account.Diamond(19); });
    m_Game.Tap("Stages/#0/Fight");
    m_Game.Answer();
    m_Game.WaitUntil("the offer", [&] { return m_Game.Message() == "You don't have enough stones."; });
    m_Game.Answer(2);

    EditPlayer([](ServerPlayer& player) { player.Account.Diamond(20); });
    m_Game.Tap("StarChest/Reset");
    m_Game.Answer();
    m_Game.WaitUntilGone("StarChest/Reset");
    EXPECT_EQ(Player().Account.Diamond(), 0);
    CampaignStops::OpenStage(m_Game, 1);
}

TEST_F(CampaignTest, MidnightStartsANewStarChest)
{
    OpenCampaignWith("", ChestRules::CrownsClaimed);
    m_Game.WaitFor("StarChest/Reset");
    m_Game.SkipPastMidnight();
    m_Game.WaitUntilGone("StarChest/Reset");
    EXPECT_EQ(m_Game.Text("StarChest/Progress"), "0/5");
    CampaignStops::OpenStage(m_Game, 1);
}

TEST_F(CampaignTest, ALinkScrollsToItsStageAndARefusalFreesTheButton)
{
    m_Game.Reach("lobby");
    LobbyLinks::ShowCampaignAt(310100);
    m_Game.PointOf("Stages/#9/Cover");
    m_Game.Shot("campaign-boss");
    m_Game.Back();

    LobbyLinks::ShowCampaignBattle(310030);
    m_Game.Tap("PVEDECK_UI/Fight");
    EXPECT_TRUE(m_Game.WaitForMessage().ends_with("(1035)"));
    m_Game.Answer();
    m_Game.PointOf("PVEDECK_UI/Fight");
    m_Game.Back();

    EditPlayer([](ServerPlayer& player) { player.Account.ChestDailyCrownCount(ChestRules::CrownsClaimed); });
    LobbyLinks::ShowCampaignBattle(310030);
    EXPECT_TRUE(m_Game.WaitForMessage().starts_with("Fill another star chest today"));
}

TEST_F(CampaignTest, TheDeckWindowCommitsOnlyWhatThePlayerPicks)
{
    m_Game.Reach("campaign");
    EditPlayer([](ServerPlayer& player) { player.Account.Deck(5); });
    CampaignStops::OpenStage(m_Game, 1);
    m_Game.Wait(1);
    EXPECT_EQ(TimesSent<WLClient::NetUpdateDeck>(), 0);

    LoseRequest<WLClient::NetUpdateDeck>();
    LoseAnswerTo<WLClient::NetMissionAccept>();
    m_Game.Tap("PVEDECK_UI/Decks/#2");
    m_Game.Tap("PVEDECK_UI/Fight");
    m_Game.Tap("PVEDECK_UI/Decks/#1"); // Too late for this battle.
    BattleStops::WaitUntilRunning(m_Game);
    EXPECT_EQ(Player().Account.Deck(), 2);
    EXPECT_EQ(TimesSent<WLClient::NetMissionAccept>(), 2);
}

TEST_F(CampaignTest, AnIncompleteDeckAsksForNoBattle)
{
    m_Game.Reach("campaign");
    EditPlayer([](ServerPlayer& player) {
        auto& deck = *player.Server.Records.getCoreObject<CoreObjects::CardDeck>(player.Account.DeckList().First());
        deck.CardList({deck.CardList().First()});
    });
    CampaignStops::OpenStage(m_Game, 1);
    m_Game.Tap("PVEDECK_UI/Fight");
    m_Game.WaitForText("Hint", "Your deck needs a weapon and three aliens.");
    EXPECT_EQ(TimesSent<WLClient::NetMissionAccept>(), 0);
}

TEST_F(CampaignTest, AnOpponentWhoIsNoAccountOfTheServerIsNeverAskedFor)
{
    m_Game.Reach("campaign");
    CampaignStops::OpenStage(m_Game, 1);
    UIWindowManager::FindWindow<UIPVEDeck>("PVEDECK_UI")->AssignByPVP(7, Player().Account.DeckList().First(), "<b>Ann");
    EXPECT_EQ(m_Game.Text("PVEDECK_UI/Title"), "<b>Ann");
    m_Game.Tap("PVEDECK_UI/Fight");
    EXPECT_TRUE(m_Game.WaitForMessage().ends_with("(1041)"));
    m_Game.Answer();
    m_Game.PointOf("PVEDECK_UI/Fight");
    EXPECT_EQ(TimesSent<WLClient::NetPVPRequest>(), 0);
}

TEST_F(CampaignTest, LockWindowsLeadToTheCampaignOrItsLock)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) { player.Account.MissionRecord(R"({"310010":[3],"310020":[1]})"); });
    ShowPvpLocked();
    m_Game.WaitFor("PVP_LOCK_UI");
    m_Game.Back();
    m_Game.Wait(2);
    EXPECT_FALSE(m_Game.IsShown("CAMPAIGN_UI"));
    ShowPvpLocked();
    m_Game.WaitForText("PVP_LOCK_UI/Progress", "2/5");
    m_Game.PointOf("PVP_LOCK_UI/OK");
    m_Game.Shot("lock");
    m_Game.Tap("PVP_LOCK_UI/OK");
    m_Game.Tap("CAMPAIGN_UI/Back");

    EditPlayer([](ServerPlayer& player) { player.Account.Tutorial_SpecialSteps(0); });
    ShowBranchLockUI(0);
    m_Game.WaitForText("BRANCH_LOCK_UI/Progress", "2/3");
    m_Game.Tap("BRANCH_LOCK_UI/OK");
    m_Game.WaitForText("CAMPAIGN_LOCK_UI/Progress", "3/4");
    m_Game.Tap("CAMPAIGN_LOCK_UI/OK");
    m_Game.Wait(2);
    EXPECT_EQ(UIWindowManager::Instance->Count(), 0);
}

TEST_F(CampaignTest, TheUnlockClipRunsTheButtonsCountUp)
{
    m_Game.Reach("lobby");
    SceneObject& button = *m_Game.WaitFor("Town").Find("Screen/Controls/CampaignUnlock");
    button.Active(true);
    UICampaignLockAnimationHelper::Instance->Object().Get<Animator>()->Play("CampaignButtonUnlocked");
    m_Game.WaitForText("UnlockCount", "3 / 4");
    m_Game.WaitForText("FullCount", "4/4");
    m_Game.WaitUntilGone("CampaignUnlock");
}

TEST_F(CampaignTest, PracticeRemembersItsRace)
{
    m_Game.Reach("lobby");
    StoredSettings::SetInt("SimulateRace", 7);
    ShowExerciseWindow();
    m_Game.Tap("EXERCISE_WINDOW/Devil/Info");
    m_Game.WaitUntil("the race's card", [] { return UIWindowManager::Instance->Count() == 2; });
    m_Game.Wait(1);
    EXPECT_FALSE(m_Game.IsShown("CARDINFO_WINDOW/Toolbar"));
    m_Game.Back();
    m_Game.Tap("EXERCISE_WINDOW/Devil");
    m_Game.Shot("exercise");
    m_Game.Tap("EXERCISE_WINDOW/Field"); // Offers its training the first time.
    m_Game.WaitForMessage();
    m_Game.Back();
    m_Game.Wait(1);
    m_Game.Tap("EXERCISE_WINDOW/Fight");
    EXPECT_EQ(BattleStops::WaitUntilRunning(m_Game).Session().Setup.Players[1].Race, KSGlobalEnum::RACE_TYPE::DEVIL);
    EXPECT_EQ(StoredSettings::Int("SimulateRace"), 1);
}

TEST_F(CampaignTest, AnExpeditionOpponentShowsItsChest)
{
    m_Game.Reach("lobby");
    UILobby::Instance->DoWork(ShowWindow("EXPEDITION_WINDOW"));
    m_Game.Tap("EXPEDITION_WINDOW/Opponents/#1");
    m_Game.Wait(0.5);
    m_Game.Shot("expedition");
    EXPECT_NE(m_Game.Text("Prize/Name"), "");
}
