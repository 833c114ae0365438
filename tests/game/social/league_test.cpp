// Leagues as their players see them, from the founding to the prizes.
#include "app/web/deep_link.h"
#include "battle/battle_module.h"
#include "datacenters/league_prizes.h"
#include "driver/stops/battle_stops.h"
#include "lobby/lobby.h"
#include "server/leagues/league_matches.h"
#include "server/leagues/leagues.h"
#include "social/league/create_window.h"
#include "social/league/groups_window.h"
#include "social/league/join_window.h"
#include "tests/game/game_test.h"
#include "tests/server/test_client.h"

namespace {

using namespace WLClient;
using enum ErrorCode;

struct LeagueScreens : GameTest
{
    static constexpr int Hour = 60 * 60, Gold = 1000, Stones = 500;

    LeagueScreens()
    {
        m_Game.Reach("lobby");
        m_Friend.LogIn();
        FriendOnServer().Account.PlayerName("Kim");
        for (ServerPlayer* const player : {&Player(), &FriendOnServer()})
            m_Server->Transactions.Run([&] {
                player->Account.HighestTrophy(700);
                player->Account.Gold(Gold);
                player->Account.Diamond(Stones);
            });
        m_Game.SyncRecords();
    }

    ServerPlayer& FriendOnServer() { return *m_Server->Accounts.Find(m_Friend.ID); }
    CoreObjects::League& League() { return *Leagues::Of(Player()); }

    // The page asks for its league only once a minute.
    void ReturnToPage(double seconds)
    {
        m_Game.Tap("PageBar/Town");
        m_Game.SkipTime(seconds);
        m_Friend.LogIn(m_Friend.Code);
        m_Game.Tap("PageBar/League");
    }

    void JoinLeagueOfFriend(int preparingTime)
    {
        const NetLeagueCreate settings{"Comet Cup", "", R"(["Red"])", static_cast<std::uint32_t>(preparingTime), 0,
                                       0,           ""};
        ASSERT_EQ(m_Friend.Ask(settings).errorCode, SUCCEED);
        m_Server->Transactions.Run([this] { Leagues::Join(Player(), *Leagues::Of(FriendOnServer()), 0); });
    }

    void CreateWithGroupsAndPassword()
    {
        m_Game.Tap("PageBar/League");
        m_Game.PointOf("Results/League 0/Join");
        m_Game.Shot("league-search");
        m_Game.Tap("LeaguePage/Open");
        m_Game.Type("LEAGUE_CREATE_WINDOW/LeagueTitle", "Comet Cup");
        m_Game.Type("LEAGUE_CREATE_WINDOW/Passwords/First", "secret");
        m_Game.Type("LEAGUE_CREATE_WINDOW/Passwords/Second", "secrte");
        m_Game.Tap("LEAGUE_CREATE_WINDOW/Create");
        EXPECT_EQ(m_Game.WaitForMessage(), "The password doesn't match.");
        m_Game.Wait(2.5);
        m_Game.Type("LEAGUE_CREATE_WINDOW/Passwords/Second", "secret");

        m_Game.Tap("GroupNumber/Next");
        EXPECT_EQ(m_Game.Text("Names/List"), "Group 1, Group 2");
        m_Game.Tap("LEAGUE_CREATE_WINDOW/Names");
        m_Game.Type("Editing/First", "Red");
        m_Game.Type("Editing/Second", "Red");
        m_Game.Tap("Editing/Confirm");
        m_Game.Type("Editing/Second", "Blue"); // Two groups can't have the same name.
        m_Game.Tap("Editing/Confirm");
        m_Game.Shot("league-create");
        m_Game.Tap("LEAGUE_CREATE_WINDOW/Create");

        m_Game.WaitFor("LEAGUE_JOIN_WINDOW/Join");
        m_Game.Back(); // A host has to choose a group first.
        m_Game.Tap("LEAGUE_JOIN_WINDOW/Second");
        m_Game.Shot("league-host");
        m_Game.Tap("LEAGUE_JOIN_WINDOW/Join");
        m_Game.WaitForText("MyLeague/Title", "Comet Cup");
        EXPECT_EQ(Player().Account.LeagueSubGroup(), 1);
        EXPECT_EQ(Player().Account.Gold(), Gold);
        EXPECT_EQ(League().GroupNames(), R"(["Red","Blue"])");
    }

    void EditAndSave(const std::function<void()>& edit)
    {
        if (!m_Game.IsShown("MyLeague/Detail"))
            m_Game.Tap("MyLeague/Expand");
        m_Game.Shot("league-detail");
        m_Game.Tap("Detail/Edit");
        m_Game.WaitFor("LEAGUE_CREATE_WINDOW/Save");
        edit();
        m_Game.Shot("league-edit");
        m_Game.Tap("LEAGUE_CREATE_WINDOW/Save");
        m_Game.WaitUntilGone("LEAGUE_CREATE_WINDOW");
        m_Game.Wait(0.6);
    }
    ErrorCode FriendJoins(std::string password)
    {
        return m_Friend.Ask(NetLeagueJoin{League().SerialNumber(), 0, std::move(password)}).errorCode;
    }
    void EditAndLetFriendJoin()
    {
        EditAndSave([&] { m_Game.Type("LEAGUE_CREATE_WINDOW/Description", "For all of us"); });
        EXPECT_EQ(m_Game.Text("Detail/Description"), "For all of us");
        m_Game.Tap("LeaguePage/SearchTab");
        m_Game.Tap("LeaguePage/MyLeagueTab");
        m_Game.WaitFor("MyLeague/Title");
        EXPECT_FALSE(m_Game.IsShown("MyLeague/Detail")) << "Its button offers to unfold it.";
        EXPECT_EQ(FriendJoins("wrong"), ERROR_UNAUTHORIZED); // The password has stayed.
        EXPECT_EQ(FriendJoins("secret"), SUCCEED);
        EditAndSave([&] { m_Game.Type("Passwords/First", ""); });
        EXPECT_FALSE(m_Friend.Ask(NetLeagueQuery{"", static_cast<std::int32_t>(League().SerialNumber())})
                         .leagueViews.at(0)
                         ->HasPassword());
    }

    void PlayAgainstFriend()
    {
        ReturnToPage(Hour + 60);
        m_Game.Tap("MyLeague/Match");
        m_Game.Wait(1);
        const int version = m_Friend.Version();
        m_Friend.Ask(NetMatchRequest{version, MatchType::LeagueGame});
        const WLNetGameServerInfo match = m_Friend.Receive<NetMatchedAck>().info;
        m_Friend.Connect({match.Host, static_cast<std::uint16_t>(match.Port)});
        m_Friend.Ask(NetMatchCheckIn{m_Friend.ID, match.MatchID, match.Token});
        m_Friend.Send(NetMatchStart{});
        EXPECT_TRUE(BattleStops::WaitUntilRunning(m_Game).Session().IsLeagueMatch());
        m_Friend.Disconnect(); // The AI goes on.
        m_Game.WaitFor("BATTLE_RESULT", 600);
        m_Game.Tap("BATTLE_RESULT/Continue");
        m_Game.Reach("lobby");
        EXPECT_EQ(Player().Account.Trophy(), 0);
    }

    void WinAndCollectPrizes()
    {
        m_Server->Transactions.Run([&] {
            for (int i = 0; i < 3; ++i)
                LeagueMatches::Settle(Player(), nullptr, MatchOutcome::Victory, m_Server->UtcSeconds());
        });
        ReturnToPage(24 * Hour);
        m_Game.WaitFor("LEAGUE_REWARD_REDEEM_WINDOW/Redeem");
        m_Game.Wait(0.6);
        m_Game.Shot("league-reward");
        LoseAnswerTo<NetLeagueGetReward>();
        m_Game.Tap("LEAGUE_REWARD_REDEEM_WINDOW/Redeem");
        m_Game.WaitFor("LeaguePage/Open"); // In no league any more.
        EXPECT_EQ(m_Friend.Ask(NetLeagueGetReward{true}).errorCode, SUCCEED);
    }

    TestClient m_Friend{m_Server};
};

TEST_F(LeagueScreens, ALeagueIsFoundedPlayedAndPaidOut)
{
    CreateWithGroupsAndPassword();
    EditAndLetFriendJoin();
    PlayAgainstFriend();
    m_Game.Tap("PageBar/League");
    m_Game.WaitFor("Players/Player 1");
    m_Game.Tap("MyLeague/Groups");
    m_Game.WaitFor("Ranking/Second");
    m_Game.Wait(0.6);
    m_Game.Shot("league-groups");
    m_Game.Back();
    m_Game.Tap("MyLeague/Prizes");
    m_Game.WaitFor("LEAGUE_REWARD_DETAIL_WINDOW/Ranks/Prize");
    m_Game.Wait(0.6);
    m_Game.Shot("league-prizes");
    m_Game.Back();
    WinAndCollectPrizes();

    const int paidIn = Stones - Player().Account.Diamond();
    const int gained = Player().Account.Gold() + FriendOnServer().Account.Gold() - 2 * Gold;
    EXPECT_GT(Player().Account.Gold(), Gold);
    EXPECT_LE(gained, LeaguePrizes::HostFeeWorth(paidIn));
}

// The other player hosts it, and a link in the news leads to the page.
TEST_F(LeagueScreens, OneIsFoundByItsNameAndJoinedByItsPassword)
{
    const NetLeagueCreate settings{"Comet Cup", "", R"(["Red","Blue","Green"])", Hour, 0, 1, "secret"};
    ASSERT_EQ(m_Friend.Ask(settings).errorCode, SUCCEED);
    WLDeepLink::linkBehaviour().Next(
        WLDeepLinkData::Parse("brightfall://deeplink.ingame/lobby?cmd=goto&val=page-league"));
    WLDeepLink::Execute();
    m_Game.WaitFor("Results/League 0");
    m_Game.Type("Search/LeagueName", "comet");
    m_Game.Tap("Search/Go");
    m_Game.WaitForText("League 0/Title", "Comet Cup");
    m_Game.Tap("League 0/Join");
    m_Game.Type("LEAGUE_JOIN_WINDOW/Password", "public");
    m_Game.Tap("LEAGUE_JOIN_WINDOW/Third");
    m_Game.Shot("league-join");
    m_Game.Tap("LEAGUE_JOIN_WINDOW/Join");
    EXPECT_EQ(m_Game.WaitForMessage(), "The password doesn't match.");
    EXPECT_EQ(Player().Account.Gold(), Gold);
    m_Game.Wait(2.5);
    m_Game.Type("LEAGUE_JOIN_WINDOW/Password", "secret");
    LoseAnswerTo<NetLeagueJoin>();
    m_Game.Tap("LEAGUE_JOIN_WINDOW/Join");
    m_Game.WaitForText("MyLeague/Title", "Comet Cup");
    m_Game.WaitFor("MyLeague/NoPlayers");
    m_Game.Shot("league-waiting");
    EXPECT_EQ(Player().Account.LeagueSubGroup(), 2);
    EXPECT_EQ(Player().Account.Gold(), Gold - 200);

    ReturnToPage(Hour - 30);
    m_Game.WaitFor("MyLeague/NoPlayers");
    m_Game.WaitFor("MyLeague/Match", 40); // It begins before the player's eyes.
}

TEST_F(LeagueScreens, AHostWhoBeginsEarlierTakesHisPlayersAlong)
{
    JoinLeagueOfFriend(24 * Hour);
    ReturnToPage(2 * Hour);
    m_Game.WaitFor("MyLeague/NoPlayers");
    NetLeagueEditInfo earlier{};
    earlier.flags = NetLeagueEditInfo::PreparingTime;
    earlier.preparingSecs = Hour;
    ASSERT_EQ(m_Friend.Ask(earlier).errorCode, SUCCEED);
    m_Game.WaitFor("MyLeague/Match", 10);
}

TEST_F(LeagueScreens, APrizeWaitsOnItsPageUntilItIsTaken)
{
    JoinLeagueOfFriend(Hour);
    m_Game.SkipTime(26 * Hour);
    DelayAnswers(1);
    m_Game.Tap("PageBar/League");
    m_Game.Tap("PageBar/Town");
    m_Game.Wait(6);
    EXPECT_FALSE(m_Game.IsShown("LEAGUE_REWARD_REDEEM_WINDOW")) << "The player has left the page.";
    DelayAnswers(0);
    m_Game.Tap("PageBar/League");
    m_Game.PointOf("LEAGUE_REWARD_REDEEM_WINDOW/Redeem");
    m_Game.Back();
    m_Game.WaitUntilGone("LEAGUE_REWARD_REDEEM_WINDOW");
    m_Game.Shot("league-finished");
    m_Game.Tap("MyLeague/Result");
    m_Game.PointOf("LEAGUE_REWARD_REDEEM_WINDOW/Redeem");
    m_Game.Back();
    m_Game.WaitUntilGone("LEAGUE_REWARD_REDEEM_WINDOW");
    m_Game.Tap("PageBar/Town");
    m_Game.Tap("PageBar/League");
    m_Game.PointOf("LEAGUE_REWARD_REDEEM_WINDOW/Redeem");
    DelayAnswers(3);
    m_Game.Tap("LEAGUE_REWARD_REDEEM_WINDOW/Redeem");
    m_Game.Back();
    m_Game.Tap("PageBar/Town");
    m_Game.Tap("PageBar/League"); // It asks for a league that is about to go.
    std::string message;
    m_Game.WaitUntil("the other leagues", [&] {
        message = message.empty() ? m_Game.Message() : message;
        return m_Game.IsShown("Results/League 0/Join");
    });
    EXPECT_EQ(message, "");

    DelayAnswers(0);
    m_Game.Tap("Results/League 0/Join");
    m_Game.PointOf("LEAGUE_JOIN_WINDOW/Join");
    DelayAnswers(1);
    m_Game.Tap("LEAGUE_JOIN_WINDOW/Join");
    m_Game.WaitUntilGone("LEAGUE_JOIN_WINDOW");
    EXPECT_FALSE(m_Game.IsShown("MyLeague/Title")) << "It is still that of the last league.";
    m_Game.WaitForText("MyLeague/Title", "Open Sky League");
}

TEST_F(LeagueScreens, ACollectedPrizeIsNotOfferedAgain)
{
    JoinLeagueOfFriend(Hour);
    m_Game.SkipTime(26 * Hour);
    m_Game.Tap("PageBar/League");
    m_Game.PointOf("LEAGUE_REWARD_REDEEM_WINDOW/Redeem");
    m_Game.Back();
    const Vec2 result = m_Game.PointOf("MyLeague/Result");
    DelayAnswers(1);
    m_Game.TapAt(result);
    m_Game.Wait(2.5);
    UILobby::Instance->GetServerTimestamp(); // The window has to wait for it.
    m_Game.Wait(0.7);
    m_Game.TapAt(result); // So the page asks once more.
    m_Game.Wait(2.3);
    m_Game.Tap("LEAGUE_REWARD_REDEEM_WINDOW/Redeem");
    m_Game.Wait(5);
    EXPECT_FALSE(m_Game.IsShown("LEAGUE_REWARD_REDEEM_WINDOW"));
    EXPECT_EQ(m_Game.Message(), "");
}

TEST_F(LeagueScreens, APrizeThatHadToWaitStaysOnItsPage)
{
    JoinLeagueOfFriend(Hour);
    m_Game.SkipTime(26 * Hour);
    m_Game.Tap("PageBar/League");
    m_Game.PointOf("LEAGUE_REWARD_REDEEM_WINDOW/Redeem");
    m_Game.Back();
    DelayAnswers(1);
    m_Game.Tap("MyLeague/Result");
    m_Game.Wait(2.5);
    UILobby::Instance->GetServerTimestamp(); // The window has to wait for it.
    m_Game.Wait(0.6);
    m_Game.Tap("PageBar/Town");
    m_Game.Wait(3);
    EXPECT_FALSE(m_Game.IsShown("LEAGUE_REWARD_REDEEM_WINDOW"));
    m_Game.Tap("PageBar/League");
    m_Game.PointOf("LEAGUE_REWARD_REDEEM_WINDOW/Redeem");
}

TEST_F(LeagueScreens, TheListTellsWhenALeagueBeginsAndEnds)
{
    ASSERT_EQ(m_Friend.Ask(NetLeagueCreate{"Comet Cup", "", R"(["Red"])", Hour, 0, 0, ""}).errorCode, SUCCEED);
    m_Game.Tap("PageBar/League");
    m_Game.Type("Search/LeagueName", "comet");
    m_Game.Tap("Search/Go");
    m_Game.WaitForText("League 0/Title", "Comet Cup");
    m_Game.Wait(1); // Or the whole hour may be left.
    EXPECT_TRUE(m_Game.Text("League 0/Remaining").starts_with("Begins in: 59 m"));
    m_Game.SkipTime(Hour);
    EXPECT_TRUE(m_Game.Text("League 0/Remaining").starts_with("Ends in: 23 h"));
    m_Game.SkipTime(24 * Hour);
    EXPECT_EQ(m_Game.Text("League 0/Remaining"), "Finished");
    EXPECT_FALSE(m_Game.IsShown("League 0/Join"));
}

TEST_F(LeagueScreens, AMatchThatNoLongerCountsSaysSoBeforeItBegins)
{
    m_Game.Reach("league");
    m_Server->Transactions.Run([&] {
        for (int i = 0; i < LeaguePrizes::MatchesPerDay; ++i)
            LeagueMatches::Settle(Player(), nullptr, MatchOutcome::Victory, m_Server->UtcSeconds());
    });
    m_Game.Tap("MyLeague/Match");
    m_Game.WaitForText("Message/Hint", "Only 10 league matches count each day. This one doesn't.", 3);
    m_Game.Wait(1);
    m_Game.Shot("league-uncounted");
}

TEST_F(LeagueScreens, ThePrizesWaitForTheLastMatches)
{
    m_Game.Reach("league");
    m_Server->Transactions.Run([this] { Leagues::Join(FriendOnServer(), League(), 0); });
    EXPECT_EQ(m_Friend.Ask(NetMatchRequest{m_Friend.Version(), MatchType::LeagueGame}).errorCode, SUCCEED);
    m_Server->Transactions.Run(
        [this] { Leagues::Schedule(*m_Server, League(), m_Server->UtcSeconds() - 24 * Hour, 24 * Hour); });
    m_Game.WaitForText("Message/Hint", "The prizes follow once the last matches are over.");
    m_Game.Wait(0.5);
    m_Game.Shot("league-last-matches");
    m_Game.Wait(10);
    m_Game.SkipTime(70); // The friend hasn't come, so the AI has played.
    m_Game.Wait(1);
    DelayAnswers(0.5);
    const Vec2 result = m_Game.PointOf("MyLeague/Result");
    for (int i = 0; i < 10; ++i, m_Game.Wait(0.3))
        m_Game.TapAt(result); // Which doesn't begin anew each time.
    EXPECT_TRUE(m_Game.IsShown("LEAGUE_REWARD_REDEEM_WINDOW/Redeem"));
}

TEST_F(LeagueScreens, LeaguesOpenWithEnoughTrophies)
{
    EditPlayer([](ServerPlayer& player) { player.Account.HighestTrophy(699); });
    m_Game.Tap("PageBar/League");
    m_Game.WaitForText("MyLeague/Tip", "Leagues open in arena 3.");
    EXPECT_FALSE(m_Game.IsShown("LeaguePage/Tabs"));
    m_Game.Wait(0.6);
    m_Game.Shot("league-closed");
    EditPlayer([](ServerPlayer& player) { player.Account.HighestTrophy(700); });
    m_Game.Tap("PageBar/Town");
    m_Game.Tap("PageBar/League");
    m_Game.WaitFor("Results/League 0");
    m_Game.Tap("LeaguePage/MyLeagueTab");
    m_Game.WaitForText("MyLeague/Tip", "You are in no league. Join one or open your own!");
}

// A newer server may offer what this client doesn't know.
TEST_F(LeagueScreens, WhatAClientDoesNotKnowShowsBlank)
{
    KSLeagueView league;
    league->Scale(99);
    league->GroupNames(R"(["Red","Blue"])");
    league->GroupScores(R"([{"9":50},{"1":40},{"x":3},5])");
    league->GroupPlayerCnts("[3");
    ShowLeagueGroupRanking(league);
    EXPECT_EQ(m_Game.Text("Ranking/First/Name"), "Blue");
    EXPECT_EQ(m_Game.Text("Ranking/First/Score"), "40");
    EXPECT_EQ(m_Game.Text("Ranking/Second/Score"), "0");
    m_Game.Back();
    ShowLeagueEditWindow(league);
    EXPECT_EQ(m_Game.Text("LEAGUE_CREATE_WINDOW/Scale/Value"), "");
    m_Game.Back();
    league->GroupNames("{");
    UILobby::Instance->DoWork(Do_ShowLeagueJoinWindow(league, true));
    m_Game.WaitFor("LEAGUE_JOIN_WINDOW/Join");
    EXPECT_FALSE(m_Game.IsShown("LEAGUE_JOIN_WINDOW/First"));
}

} // namespace
