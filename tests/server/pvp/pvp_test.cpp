/*
 * Plays ranked battles by hand: the client asks for the group board, requests a battle against
 * somebody and then reports a result itself. A result counts only after an accepted request for
 * the same opponent, and it uses that request up. The cases set trophies directly on the server,
 * then compare what both accounts gain and lose, including the limits for one day.
 */
#include "coreobjects/records/cards.h"
#include "datacenters/game_config.h"
#include "server/matches/trophies.h"
#include "tests/server/pvp/cleared_stages.h"
#include "tests/server/served_test.h"

using CoreObjects::EBattleResult;
using namespace WLClient;

namespace {

struct PVP : ServedTest
{
    // Clears exactly as many stages as the lock asks for, so challenges are open at the start of
    // each case. The case about the lock sets one stage fewer.
    PVP() { SetClearedStages(Player().Account, KSGameConfigDataCenter::GConfig().PvPLock()); }

    KSLeaderboardInfo Board()
    {
        return Client.Ask(NetLeaderboardGet{ELeaderboardType::Group, ELeaderboardLocation::Global}).page;
    }
};

TEST_F(PVP, ALonePlayerFindsOpponentsWithWholeDecksAtEveryLevel)
{
    for (const int trophies : {0, 500, 1500, 2800}) {
        Player().Account.Trophy(trophies);
        const KSLeaderboardInfo board = Board();
        EXPECT_EQ(board.Previous.size(), 3u);
        // Highest first; equal trophies may stand next to each other.
        EXPECT_TRUE(std::ranges::is_sorted(board.Current, std::greater{}, [](auto& entry) { return entry.trophy; }));
        EXPECT_EQ(std::ranges::count(board.Current, Client.ID, [](auto& entry) { return entry.accID; }), 1);
        ASSERT_GE(board.Current.size(), 6u);
        for (const auto& entry : board.Current) {
            if (entry.accID == Client.ID)
                continue;
            // The answer holds only the deck's id. The deck and its cards are looked up in the
            // client's own records, so they must have been sent too.
            const CoreID id = Client.Ask(NetPVPPreBattle{entry.accID}).opponentCardDeck;
            const auto* const deck = Client.Records.getCoreObject<CoreObjects::CardDeck>(id);
            ASSERT_TRUE(deck);
            // Collects templates, not card ids: a card that was in the deck twice would leave the
            // set with fewer than four.
            std::set<std::int64_t> cards;
            for (const CoreID& card : deck->CardList())
                cards.insert(Client.Records.getCoreObject<CoreObjects::CardEntity>(card)->Template());
            EXPECT_EQ(cards.size(), 4u) << entry.name;
        }
    }
    // The player still has the 2800 trophies of the last round here.
    EXPECT_EQ(Board().Rank, 6);

    // Opponents found on the board are accounts in the store. After a restart the board has to
    // find them again instead of adding new ones.
    const std::size_t accounts = Server->Accounts.All().size();
    Restart();
    Board();
    EXPECT_EQ(Server->Accounts.All().size(), accounts);
}

TEST_F(PVP, TheLockRefusesChallengesButNeitherTheBoardNorLiveMatches)
{
    SetClearedStages(Player().Account, KSGameConfigDataCenter::GConfig().PvPLock() - 1);
    const std::int64_t rival = Board().Current.at(0).accID;
    EXPECT_EQ(CodeOf(NetPVPPreBattle{rival}), ErrorCode::ERROR_NOT_QUALIFIED);
    EXPECT_EQ(CodeOf(NetPVPRequest{rival}), ErrorCode::ERROR_NOT_QUALIFIED);
    // The request above was refused, so there is no challenge that this result could belong to,
    // and the trophies stay at 0.
    EXPECT_EQ(CodeOf(NetPVPResult{EBattleResult::Success, rival}), ErrorCode::ERROR_PVP_OPPONENT_NOT_JOIN);
    EXPECT_EQ(Client.Account().Trophy(), 0);
    EXPECT_EQ(CodeOf(NetMatchRequest{Client.Version(), MatchType::NormalGame}), ErrorCode::SUCCEED);
}

TEST_F(PVP, OneResultForEachChallengeMovesTrophiesBetweenBoth)
{
    TestClient other(Server);
    other.LogIn();
    CoreObjects::Account& defender = Server->Accounts.Find(other.ID)->Account;
    defender.Trophy(220);
    Player().Account.Trophy(100);
    const NetPVPResult victory{EBattleResult::Success, other.ID};

    EXPECT_EQ(CodeOf(victory), ErrorCode::ERROR_PVP_OPPONENT_NOT_JOIN);
    EXPECT_EQ(CodeOf(NetPVPRequest{Client.ID}), ErrorCode::ERROR_PVP_OPPONENT_NOT_FOUND);
    EXPECT_EQ(Client.Ask(NetPVPRequest{other.ID}).pvpPlayerDetail->Trophy(), 220);
    // The challenge to the other player is open at this point. A result that names somebody else
    // is refused and doesn't use it up, since the victory after it still counts.
    EXPECT_EQ(CodeOf(NetPVPResult{EBattleResult::Success, Board().Previous[0].accID}),
              ErrorCode::ERROR_PVP_OPPONENT_NOT_JOIN);
    EXPECT_EQ(CodeOf(victory), ErrorCode::SUCCEED);
    EXPECT_EQ(CodeOf(victory), ErrorCode::ERROR_PVP_OPPONENT_NOT_JOIN);
    // The victory moves 40 trophies: 100 + 40 for the winner and 220 - 40 for the defender.
    EXPECT_EQ(Client.Account().Trophy(), 140);
    EXPECT_EQ(defender.Trophy(), 180);

    // Leaving is a defeat.
    Client.Ask(NetPVPRequest{other.ID});
    Client.Ask(NetPVPResult{EBattleResult::Exit, other.ID});
    // The stake is worked out from the trophies before this battle, 180 for the defender who wins
    // and 140 for the player who loses. The highest count stays at 140.
    EXPECT_EQ(Client.Account().Trophy(), 140 - TrophiesAtStake(180, 140));
    EXPECT_EQ(Client.Account().HighestTrophy(), 140);
    EXPECT_EQ(defender.DefenseCount(), 2);
    EXPECT_EQ(defender.DefenseWins(), 1);
}

// The client reports the result, so an absent player must not depend on its honesty.
TEST_F(PVP, OnlyNeighboursCanBeChallengedAndLittleIsTakenInADay)
{
    CoreObjects::Account& absent = Server->Accounts.Create("absent").Account;
    absent.Trophy(3000);
    Board();
    // The player has 0 trophies and the other 3000, too far apart for a challenge.
    EXPECT_EQ(CodeOf(NetPVPRequest{absent.SerialNumber()}), ErrorCode::ERROR_PVP_OPPONENT_NOT_FOUND);
    EXPECT_EQ(CodeOf(NetPVPPreBattle{absent.SerialNumber()}), ErrorCode::ERROR_PVP_OPPONENT_NOT_FOUND);

    // Puts the client 50 trophies below the absent player, wins ten times and returns the gain.
    // Each request must be accepted, even when a limit is reached and the victory brings nothing
    // more.
    const auto winOften = [&](TestClient& client) {
        CoreObjects::Account& account = Server->Accounts.Find(client.ID)->Account;
        SetClearedStages(account, KSGameConfigDataCenter::GConfig().PvPLock());
        account.Trophy(2950);
        client.Ask(NetLeaderboardGet{ELeaderboardType::Group, ELeaderboardLocation::Global});
        for (int battle = 0; battle < 10; ++battle) {
            EXPECT_EQ(client.Ask(NetPVPRequest{absent.SerialNumber()}).errorCode, ErrorCode::SUCCEED);
            client.Ask(NetPVPResult{EBattleResult::Success, absent.SerialNumber()});
        }
        return account.Trophy() - 2950;
    };
    EXPECT_EQ(winOften(Client), 90);
    EXPECT_EQ(absent.Trophy(), 3000 - 90);
    TestClient second(Server);
    second.LogIn();
    EXPECT_EQ(winOften(second), 90);
    // Two limits meet here. Each winner gains at most 90 from this opponent, but the opponent
    // loses 150 in all: 90 to the first and only 60 to the second. The second still gets the full
    // 90.
    EXPECT_EQ(absent.Trophy(), 3000 - 150);
    PassTime(Day);
    winOften(Client);
    EXPECT_EQ(absent.Trophy(), 3000 - 150 - 90);
}

TEST_F(PVP, VictoriesThatAClientReportsLeadOnlySoFarInADay)
{
    const auto reportAgainstEverybody = [&](EBattleResult result) {
        // Entries that refuse the challenge are skipped, among them the player's own.
        for (const auto& entry : Board().Current)
            if (CodeOf(NetPVPRequest{entry.accID}) == ErrorCode::SUCCEED)
                Client.Ask(NetPVPResult{result, entry.accID});
    };
    const auto winAgainstEverybody = [&] {
        const int before = Player().Account.Trophy();
        for (int round = 0; round < 20; ++round)
            reportAgainstEverybody(EBattleResult::Success);
        return Player().Account.Trophy() - before;
    };
    Player().Account.Trophy(0);
    reportAgainstEverybody(EBattleResult::Defeat); // Costs nothing, so it brings no room either.
    // Twenty rounds against the whole board stop at 600. Had the defeats at 0 trophies counted as
    // losses, the sum could go beyond that.
    EXPECT_EQ(winAgainstEverybody(), 600);
    PassTime(Day);
    EXPECT_GT(winAgainstEverybody(), 0);

    // Nor do the defeats that others report.
    PassTime(Day);
    const int before = Player().Account.Trophy();
    for (int i = 0; i < 8; ++i) {
        TestClient loser(Server);
        loser.LogIn();
        CoreObjects::Account& account = Server->Accounts.Find(loser.ID)->Account;
        SetClearedStages(account, KSGameConfigDataCenter::GConfig().PvPLock());
        // Each loser starts level with the player, however far the player has risen by then, so
        // that the challenge is accepted. Eight losers with five defeats each make 40 victories
        // for the defender, which again stop at 600.
        account.Trophy(Player().Account.Trophy());
        for (int battle = 0; battle < 5; ++battle) {
            loser.Ask(NetPVPRequest{Client.ID});
            loser.Ask(NetPVPResult{EBattleResult::Defeat, Client.ID});
        }
    }
    EXPECT_EQ(Player().Account.Trophy(), before + 600);
}

} // namespace
