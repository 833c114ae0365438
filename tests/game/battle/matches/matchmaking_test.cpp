#include "battle/matchmaking/lobby_matches.h"
#include "battle/matchmaking/match_invitations.h"
#include "battle/matchmaking/match_wait_windows.h"
#include "driver/stops/campaign_stops.h"
#include "lobby/lobby.h"
#include "net/client/all_requests.h"
#include "server/economy/goods.h"
#include "server/people/friends.h"
#include "tests/game/battle/battle_test.h"
#include "tests/server/pvp/cleared_stages.h"
#include "tests/server/test_client.h"
#include "ui/windows/window_manager.h"

using CoreObjects::EGameType;
using WLClient::NetMatchRequest;

namespace {

struct Matchmaking : BattleTest
{
    // Only friends and members of the guild may invite each other.
    void LogInFriend(TestClient& client)
    {
        client.LogIn();
        EditPlayer([&](ServerPlayer& player) {
            MakeFriends(player, *m_Server->Accounts.Find(client.ID), WLClient::FriendsQueryFilter::Manual);
        });
    }

    // Back in the lobby, which tells of it in a moment.
    void RiseInAStage()
    {
        EditPlayer([](ServerPlayer& player) { SetClearedStages(player.Account, 1); });
        m_Game.Tap("Town/Campaign");
        CampaignStops::OpenStage(m_Game, 2);
        m_Game.Tap("PVEDECK_UI/Fight");
        BattleStops::WaitUntilRunning(m_Game);
        Player().Account.Level(2);
        m_Game.Back();
        m_Game.Answer(2);
        m_Game.Tap("BATTLE_RESULT/Continue");
        WaitForLobby();
    }
};

Routine KeepTheSlotBusy() { co_await Seconds(5); }

} // namespace

TEST_F(Matchmaking, PlayLeadsToTrophiesGoldAndAChestThatSurviveARestart)
{
    const int gold = Player().Account.Gold();
    m_Game.Tap("Town/Battle");
    m_Game.WaitForText("GEN_MATCH_WINDOW/Message", "Looking for an opponent…");
    m_Game.Wait(1);
    m_Game.Shot("search");
    m_Game.WaitForText("GEN_MATCH_WINDOW/Message", "Opponent found!");
    m_Game.Wait(0.5);
    m_Game.Shot("found");
    m_Game.Back(); // Too late.
    m_Game.Frame();
    EXPECT_TRUE(m_Game.IsShown("GEN_MATCH_WINDOW"));
    m_Game.WaitForText("BATTLE_OPENING/Friends/Name", "Recruit");
    m_Game.Wait(1);
    m_Game.Shot("opening");
    BattleStops::PlayToEnd(m_Game);
    if (!WLBattle::Instance->HasWon()) { // At 0 trophies a defeat changes nothing.
        m_Game.Tap("BATTLE_RESULT/Continue");
        m_Game.Reach("victory");
    }
    m_Game.PointOf("BATTLE_RESULT/Continue");
    m_Game.Shot("summary");
    EXPECT_EQ(m_Game.Text("Summary/Change"), "+30");
    EXPECT_EQ(m_Game.Text("Summary/Items/#1/Count"), "+20");
    m_Game.Tap("BATTLE_RESULT/Continue");
    WaitForLobby();
    EXPECT_EQ(TimesSent<WLClient::NetMissionResolve>() + TimesSent<WLClient::NetPVPResult>(), 0);
    m_Game.Wait(2);
    m_Game.Shot("after-victory");
    EXPECT_FALSE(m_Game.IsShown("Banner/Text")) << "The player knows how it ended.";

    RestartBoth();
    const CoreObjects::Account& account = *WLClient::Account();
    EXPECT_EQ(account.Trophy(), 30);
    EXPECT_EQ(account.Gold(), gold + 20);
    EXPECT_NE(account.ChestList()[1].ID, 0);
}

TEST_F(Matchmaking, TheTownShowsTheNewArenaAfterAPromotion)
{
    EditPlayer([](ServerPlayer& player) { player.Account.Trophy(299); });
    m_Game.Tap("Town/Battle");
    BattleStops::PlayToEnd(m_Game);
    Player().Account.Trophy(329); // Whichever side won.
    m_Game.Tap("BATTLE_RESULT/Continue");
    m_Game.Reach("lobby");

    ASSERT_EQ(WLClient::Account()->Trophy(), 329);
    m_Game.WaitFor("ArenaInfo/Emblem", 5);
}

TEST_F(Matchmaking, ADisconnectedPlayerRejoinsTheMatch)
{
    m_Game.Reach("match");
    const std::int64_t match = WLBattle::Instance->Session().MatchID;
    m_Game.Wait(10);
    RestartServer();
    m_Game.Answer();
    m_Game.WaitUntil("the battle to go", [] { return !WLBattle::Instance; });
    EXPECT_EQ(BattleStops::WaitUntilRunning(m_Game).Session().MatchID, match);
    BattleStops::PlayToEnd(m_Game);
    EXPECT_EQ(Player().Account.BattleCount(), 1);
    EXPECT_EQ(Player().Account.CareerWins(), WLBattle::Instance->HasWon());
}

TEST_F(Matchmaking, APlayerWhoClosedTheGameLearnsHowTheMatchEnded)
{
    EditPlayer([](ServerPlayer& player) { player.Account.Trophy(100); });
    m_Game.Reach("match");
    const std::int64_t match = WLBattle::Instance->Session().MatchID;
    m_Game.Close();
    m_Server.ServeUntil([&] { return m_Server->Accounts.Online.empty(); });
    m_Server.Time.Advance(61);
    m_Server.Step();
    ASSERT_FALSE(m_Server->Matches.Find(match));
    m_Game.Reach("lobby");
    const bool hasWon = WLClient::Account()->Trophy() > 100;
    m_Game.WaitForText("Banner/Text", hasWon ? "Your interrupted match ended in victory: +30 trophies"
                                             : "Your interrupted match ended in defeat: −30 trophies");
    m_Game.Wait(0.5);
    m_Game.Shot("missed-result");
}

TEST_F(Matchmaking, TheAIJoinsAMatchOfFourThatMovesNoTrophies)
{
    EditPlayer([](ServerPlayer& player) { player.Account.Trophy(700); });
    m_Game.Tap("Town/Battle2v2");
    m_Game.WaitForText("MATCH_WINDOW/Remaining", "At most 20 s left");
    m_Game.Shot("search-2v2");
    m_Game.WaitFor("MATCH_WINDOW/Coin4/Lit");
    m_Game.WaitFor("BATTLE_OPENING/Rivals/Second");
    m_Game.Wait(1);
    m_Game.Shot("opening-2v2");
    BattleStops::PlayToEnd(m_Game);
    m_Game.Shot("summary-2v2");
    EXPECT_FALSE(m_Game.IsShown("Summary/TrophyChange"));
    EXPECT_EQ(Player().Account.Trophy(), 700);
}

TEST_F(Matchmaking, TheEstimateIncludesTheWaitAfterAMatchThatWasLeft)
{
    m_Server->Matches.KeepFromPlaying(Player().ID(), m_Server->Now() + 60);
    m_Game.Tap("Town/Battle2v2");
    m_Game.WaitForText("MATCH_WINDOW/Remaining", "At most 80 s left");
    m_Game.WaitFor("MATCH_WINDOW/Coin4/Lit", 80);
}

TEST_F(Matchmaking, TwoNewPlayersMeetOnOppositeSidesOfAMatchOfFour)
{
    TestClient other(m_Server);
    other.LogIn();
    other.Ask(NetMatchRequest{other.Version(), WLClient::MatchType::NormalGame2v2});
    m_Game.Wait(5);
    m_Game.Tap("Town/Battle2v2");

    m_Game.WaitUntil("the check-in", [&] { return m_Game.Message() == "Waiting for your opponent…"; });
    const BattleSession& session = WLBattle::Instance->Session();
    EXPECT_EQ(session.MatchID, other.Receive<WLClient::NetMatchedAck>().info.MatchID);
    EXPECT_EQ(session.OpponentPlayer().AccountID, other.ID);
}

TEST_F(Matchmaking, ASpectatorSeesTheSummaryAndGetsNothing)
{
    TestClient player(m_Server);
    player.LogIn();
    player.Ask(NetMatchRequest{player.Version(), WLClient::MatchType::ProtectedNormalGame});
    const std::int64_t match = player.Receive<WLClient::NetMatchedAck>().info.MatchID;
    WLBattleData::Instance().ViewAccountID = player.ID;
    WLClient::MatchResume(match, WLBattleData::Attribute::Watch);

    // The player never joins, so the server simulates the match after a minute.
    m_Game.WaitFor("BATTLE_RESULT/Continue", 600);
    EXPECT_EQ(m_Game.IsShown("Own/Winner"), m_Server->Accounts.Find(player.ID)->Account.Trophy() > 0);
    EXPECT_FALSE(m_Game.IsShown("Summary/Rewards"));
    m_Game.Tap("BATTLE_RESULT/Continue");
    WaitForLobby();
    EXPECT_EQ(Player().Account.BattleCount(), 0);
}

TEST_F(Matchmaking, ClosingTheWindowEndsTheSearch)
{
    m_Game.Tap("Town/Battle");
    m_Game.Tap("GEN_MATCH_WINDOW/Close");
    m_Game.Wait(5);
    EXPECT_EQ(TimesSent<NetMatchRequest>(), 0); // A protected match is requested only after three seconds.

    EditPlayer([](ServerPlayer& player) { player.Account.Trophy(800); });
    m_Game.Tap("Town/Battle");
    m_Game.Tap("GEN_MATCH_WINDOW/Close");
    m_Game.Wait(15);
    EXPECT_EQ(TimesSent<NetMatchRequest>(), 1);
    EXPECT_FALSE(m_Server->Matches.FindFor(Player()));
    EXPECT_FALSE(UILobby::Instance->IsWorking());
}

TEST_F(Matchmaking, GiftsThatComeLateEndNoSearch)
{
    EditPlayer([](ServerPlayer& player) { player.Account.Trophy(800); });
    DelayAnswers(2);
    m_Game.Tap("Strip/Portrait");
    m_Game.Tap("Frame/LoginGifts");
    m_Game.Tap("Town/Battle");
    m_Game.Wait(4);
    EXPECT_TRUE(LobbyMatches::IsMatching());

    m_Game.Tap("GEN_MATCH_WINDOW/Close");
    m_Game.Tap("Strip/Portrait");
    m_Game.Tap("Frame/LoginGifts");
    m_Game.Tap("Strip/Portrait"); // Whoever looks into the menu again still waits for them.
    m_Game.WaitFor("NEWBIE_LOGIN_REWARD_WINDOW");
}

TEST_F(Matchmaking, FullChestSlotsAskFirstAndALostLinkIsNoSecondRequest)
{
    EditPlayer([](ServerPlayer& player) {
        player.Account.Trophy(800);
        Grant(player, {.Things = {{{"ChestConfig", 520001001}, 3}}});
    });
    m_Game.Tap("Town/Battle");
    m_Game.Answer(2);
    m_Game.Wait(1);
    EXPECT_FALSE(LobbyMatches::IsMatching());

    LoseAnswerTo<NetMatchRequest>();
    m_Game.Tap("Town/Battle");
    m_Game.Answer(1);
    m_Game.WaitUntil("the failure", [&] { return m_Game.Message().starts_with("The search for a match has ended"); });
    EXPECT_FALSE(LobbyMatches::IsMatching());
    EXPECT_EQ(TimesSent<NetMatchRequest>(), 1);
}

TEST_F(Matchmaking, ABusySlotDropsNoAnswerToAnInvitation)
{
    TestClient inviter(m_Server);
    LogInFriend(inviter);
    const auto invite = [&](EGameType type) {
        UILobby::Instance->DoWork(KeepTheSlotBusy());
        EXPECT_EQ(inviter.Ask(WLClient::NetMatchInvite{inviter.Version(), type, Player().ID()}).errorCode,
                  WLClient::ErrorCode::SUCCEED);
    };

    invite(EGameType::NormalGame2v2);
    m_Game.PointOf("INVITE_WINDOW/Accept");
    m_Game.Shot("invited");
    m_Game.Tap("INVITE_WINDOW/Close");
    m_Game.Wait(6);
    inviter.Receive<WLClient::NetMatchInvitedCancelAck>();

    invite(EGameType::NonMatchGame);
    m_Game.Tap("INVITE_WINDOW/Accept");
    m_Game.WaitFor("BATTLE_OPENING");
    EXPECT_EQ(WLBattle::Instance->Session().OpponentPlayer().AccountID, inviter.ID);
}

TEST_F(Matchmaking, ALevelUpWaitsForTheSearchAndItsMatch)
{
    RiseInAStage();
    m_Game.Tap("Town/Battle");
    m_Game.WaitUntil("the battle", [this] {
        EXPECT_FALSE(m_Game.IsShown("ACCOUNT_UPGRADE_UI"));
        return WLBattle::Instance != nullptr;
    });
    BattleStops::PlayToEnd(m_Game);
    m_Game.Tap("BATTLE_RESULT/Continue");
    WaitForLobby();
    m_Game.WaitFor("ACCOUNT_UPGRADE_UI");

    m_Game.Close(); // Without having closed it first.
    m_Game.Launch();
    for (const char* const gift : {"NEWBIE_LOGIN_REWARD_WINDOW", "MONTHLY_LOGIN_REWARD_WINDOW"}) {
        m_Game.WaitFor(gift);
        m_Game.Back();
    }
    m_Game.WaitFor("ACCOUNT_UPGRADE_UI");
    m_Game.Tap("ACCOUNT_UPGRADE_UI/OK");
    m_Game.Wait(1);
    EXPECT_FALSE(m_Game.IsShown("CAMPAIGN_UI"));
}

TEST_F(Matchmaking, ALevelUpWithdrawsNoInvitation)
{
    TestClient invited(m_Server);
    LogInFriend(invited);
    RiseInAStage();
    MatchInvitations::InviteMatch(EGameType::NonMatchGame, invited.ID);
    m_Game.Wait(4);
    EXPECT_TRUE(m_Game.IsShown("INVITE_WINDOW"));
    m_Game.Back();
    m_Game.Tap("ACCOUNT_UPGRADE_UI/OK");
    m_Game.WaitFor("CAMPAIGN_UI"); // Where he comes from.
}

TEST_F(Matchmaking, AnInvitationWaitsForTheSearchAndAWindowOverItIsNoAnswer)
{
    TestClient inviter(m_Server);
    LogInFriend(inviter);
    const auto inviteInSearch = [&] {
        m_Game.Tap("Town/Battle");
        m_Game.WaitFor("GEN_MATCH_WINDOW");
        inviter.Ask(WLClient::NetMatchInvite{inviter.Version(), EGameType::NonMatchGame, Player().ID()});
    };
    inviteInSearch(); // A new player's search begins without the server.
    m_Game.WaitForText("Message/Hint", "The search for a match has ended.");
    EXPECT_FALSE(UIWindowManager::Instance->IsStacked(*UIWindowManager::FindWindow("GEN_MATCH_WINDOW")));
    m_Game.Tap("INVITE_WINDOW/Close");
    m_Game.Wait(6); // The next invitation by the same player isn't shown sooner.

    EditPlayer([&](ServerPlayer& player) { player.Account.Trophy(800); });
    inviteInSearch();
    m_Game.Wait(2);
    EXPECT_FALSE(m_Game.IsShown("INVITE_WINDOW"));
    m_Game.Tap("GEN_MATCH_WINDOW/Close");
    m_Game.WaitFor("INVITE_WINDOW");

    UIWindowManager::LoadWindow("ADVANTAGE_UI")->Show();
    m_Game.Wait(2);
    EXPECT_FALSE(m_Game.IsShown("INVITE_WINDOW"));
    m_Game.Back();
    m_Game.Tap("INVITE_WINDOW/Accept");
    m_Game.WaitFor("BATTLE_OPENING");
}

TEST_F(Matchmaking, ARefusedInvitationAndARefusedAcceptanceAreTold)
{
    TestClient other(m_Server);
    LogInFriend(other);
    m_Server->Refused[WLClient::NetMatchInvite::Op] = WLClient::ErrorCode::ERROR_MATCH_INVITE_WAITING;
    MatchInvitations::InviteMatch(EGameType::NonMatchGame, other.ID);
    m_Game.WaitForText("Message/Hint", "This player can't be invited at the moment.");
    m_Server->Refused = {{WLClient::NetMatchInvited::Op, WLClient::ErrorCode::ERROR_MATCH_INVITE_NOT_FOUND}};
    other.Ask(WLClient::NetMatchInvite{other.Version(), EGameType::NonMatchGame, Player().ID()});
    m_Game.Tap("INVITE_WINDOW/Accept");
    m_Game.WaitForText("Message/Hint", "The invitation was withdrawn.");
}

TEST_F(Matchmaking, AnInviterWaitsForAnOfflineFriendAndHearsWhenThatOneLeavesTheWait)
{
    TestClient invited(m_Server);
    LogInFriend(invited);
    invited.Disconnect();
    m_Game.Wait(1);
    MatchInvitations::InviteMatch(EGameType::NormalGame2v2, invited.ID);
    m_Game.WaitForText("INVITE_WINDOW/Detail", "Offline");
    invited.LogIn(invited.Code);
    m_Game.WaitForText("INVITE_WINDOW/Detail", "Online");
    m_Game.Shot("inviting");

    EXPECT_EQ(invited.Ask(WLClient::NetMatchInviteNotify{}).accID, Player().ID());
    invited.Ask(WLClient::NetMatchInvited{invited.Version()});
    m_Game.WaitFor("MATCH_WINDOW/Coin2/Lit");
    EXPECT_EQ(m_Game.WaitFor("MATCH_WINDOW").Get<UIMatchWindow>()->DisplayedCoins(), 2);
    invited.Send(WLClient::NetMatchInviteWaitMatchedCancel{});
    m_Game.WaitForText("Message/Hint", "The invitation was withdrawn.");
    EXPECT_FALSE(LobbyMatches::IsMatching());
}

TEST_F(Matchmaking, TheInviterHearsThatItWasDeclinedAndMayTryAgain)
{
    TestClient invited(m_Server);
    LogInFriend(invited);
    MatchInvitations::InviteMatch(EGameType::NonMatchGame, invited.ID);
    m_Game.WaitFor("INVITE_WINDOW");
    invited.Ask(WLClient::NetMatchInvitedCancel{});
    m_Game.WaitForText("Message/Hint", "Your invitation was declined.");
    m_Game.WaitUntilGone("INVITE_WINDOW");

    MatchInvitations::InviteMatch(EGameType::NonMatchGame, invited.ID);
    m_Game.WaitFor("INVITE_WINDOW");
    invited.Ask(WLClient::NetMatchInvite{invited.Version(), EGameType::NonMatchGame, Player().ID()});
    m_Game.Wait(1);
    m_Game.Shot("inviting-back");
    EXPECT_EQ(invited.Ask(WLClient::NetMatchInvited{invited.Version()}).errorCode, WLClient::ErrorCode::SUCCEED);
    m_Game.WaitFor("BATTLE_OPENING");
}

TEST_F(Matchmaking, WhoeverInvitesBackSeesTheInvitationThatWaits)
{
    TestClient other(m_Server);
    LogInFriend(other);
    const WLClient::NetMatchInvite invite{other.Version(), EGameType::NonMatchGame, Player().ID()};
    other.Ask(invite);
    m_Game.Tap("INVITE_WINDOW/Close"); // By mistake.
    m_Game.Wait(1);
    other.Ask(invite);
    m_Game.Wait(1);
    EXPECT_FALSE(m_Game.IsShown("INVITE_WINDOW"));
    MatchInvitations::InviteMatch(EGameType::NonMatchGame, other.ID);
    m_Game.PointOf("INVITE_WINDOW/Accept");
    m_Game.Shot("invited-back");
    EXPECT_FALSE(m_Game.IsShown("Message/Hint"));
    m_Game.Tap("INVITE_WINDOW/Accept");
    m_Game.WaitFor("BATTLE_OPENING");
}

TEST_F(Matchmaking, AnInvitationEndsWithTheInvitersConnection)
{
    TestClient invited(m_Server);
    LogInFriend(invited);
    MatchInvitations::InviteMatch(EGameType::NonMatchGame, invited.ID);
    m_Game.WaitFor("INVITE_WINDOW");
    CutLink();
    m_Game.WaitForText("Message/Hint", "The invitation was withdrawn.");
    m_Game.WaitUntilGone("INVITE_WINDOW");
}

TEST_F(Matchmaking, AnInvitationCanBeWithdrawnWithoutItsWindow)
{
    TestClient invited(m_Server);
    LogInFriend(invited);
    WLClient::MatchInvite(EGameType::NonMatchGame, invited.ID);
    m_Game.Wait(1);
    invited.Receive<WLClient::NetMatchInviteNotifyAck>();
    MatchInvitations::InviteCancel();
    m_Game.Wait(1);
    invited.Receive<WLClient::NetMatchInviteCancelAck>();
}

TEST_F(Matchmaking, ATrainingLoadsItsModuleAsAnExerciseUnlessItsSearchIsClosed)
{
    const TrainingData training{.ModuleName = "LOBBY"};
    const auto loadsWithin = [&](double seconds) {
        const Ref<UILobby> before = UILobby::Instance;
        m_Game.Wait(seconds);
        const bool isLoading = !before || WLModuleManager::Instance->isLoading();
        m_Game.Reach("lobby");
        return isLoading;
    };
    LobbyMatches::Match(training);
    m_Game.Tap("GEN_MATCH_WINDOW/Close");
    EXPECT_FALSE(loadsWithin(5));

    LobbyMatches::Match(training);
    m_Game.WaitForText("GEN_MATCH_WINDOW/Message", "Opponent found!", 4);
    EXPECT_TRUE(loadsWithin(1));
    EXPECT_TRUE(WLModuleManager::Instance->IsExerciseTraining());

    m_Game.Wait(3);
    LobbyMatches::Exersise(training);
    EXPECT_TRUE(loadsWithin(1));
    EXPECT_EQ(TimesSent<NetMatchRequest>(), 0);
}

TEST_F(Matchmaking, AnArenaUnlocksAtItsThreshold)
{
    // Six arenas from the highest down, as no season runs: the fourth is arena 2, from 300 trophies on.
    for (const int trophies : {300, 299}) {
        EditPlayer([&](ServerPlayer& player) {
            player.Account.Trophy(trophies);
            player.Account.CurrentSeason({});
        });
        m_Game.Tap("Town/ArenaInfo");
        m_Game.PointOf(trophies == 300 ? "Ladder/#3/Chest" : "Ladder/#4/Chest"); // The player's own is in view.
        EXPECT_EQ(m_Game.Text("Ladder/#3/Score"), "300+");
        EXPECT_EQ(m_Game.IsShown("Ladder/#3/Lock"), trophies == 299);
        if (trophies == 300)
            m_Game.Back();
    }
    m_Game.ScrollTo("Ladder/#3/Cards/#0");
    m_Game.Shot("arenas");
    m_Game.Tap("Ladder/#3/Cards/#0");
    EXPECT_EQ(m_Game.WaitForMessage(), "In chests from arena 2 on");
}
