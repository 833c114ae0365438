#include "base/format.h"
#include "coreobjects/records/cards.h"
#include "datacenters/game_config.h"
#include "net/protocol/messages/leaderboards.h"
#include "net/protocol/messages/pvp.h"
#include "tests/game/battle/battle_test.h"
#include "tests/server/pvp/cleared_stages.h"

namespace {

struct PVPPageTest : BattleTest
{
    void Unlock(int trophies, int cardLevel)
    {
        EditPlayer([&](ServerPlayer& player) {
            SetClearedStages(player.Account, KSGameConfigDataCenter::GConfig().PvPLock());
            player.Account.Trophy(trophies);
            for (auto* const card : player.Server.Records.AllIn<CoreObjects::CardEntity>(player.Account.CardBackpack()))
                card->Lv(cardLevel);
        });
    }

    // Taps the plain attack at every turn, until the result offers to continue.
    void FightByHand()
    {
        m_Game.Tap("PVEDECK_UI/Fight");
        BattleStops::WaitUntilRunning(m_Game);
        const auto isOver = [&] { return m_Game.IsShown("BATTLE_RESULT"); };
        while (!isOver()) {
            m_Game.WaitUntil("a turn or the result", [&] { return isOver() || m_Game.IsShown("SkillPanel/Attack"); });
            if (!isOver())
                m_Game.Tap("SkillPanel/Attack");
            m_Game.Frame();
        }
        m_Game.PointOf("BATTLE_RESULT/Continue");
    }

    void ReturnToPage()
    {
        m_Game.Tap("BATTLE_RESULT/Continue");
        m_Game.Reach("lobby");
        m_Game.Tap("PageBar/Arena");
    }
};

TEST_F(PVPPageTest, StaysLockedUntilEnoughStagesAreCleared)
{
    m_Game.Tap("PageBar/Arena/Lock");
    m_Game.WaitFor("PVP_LOCK_UI");
    EXPECT_EQ(TimesSent<WLClient::NetLeaderboardGet>(), 0);

    RestartBoth();
    m_Game.Reach("pvp");
    m_Game.Tap("Board/Row 0/Challenge");
    m_Game.WaitFor("PVP_LOCK_UI");
}

TEST_F(PVPPageTest, BeatingARivalsDeckRaisesTheRank)
{
    Unlock(20, 8);
    LoseAnswerTo<WLClient::NetLeaderboardGet>();
    m_Game.Tap("PageBar/Arena");
    m_Game.WaitForText("Podium/First/Name", "Polaris");
    EXPECT_EQ(m_Game.Text("Board/Row 0/Rank"), "24");
    EXPECT_EQ(m_Game.Text("Board/Row 5/Name"), "Recruit");
    EXPECT_EQ(m_Game.Text("Board/Row 5/Rank"), "29");
    EXPECT_FALSE(m_Game.WaitFor("Board/Row 5/Challenge").Get<Button>()->Interactable());
    m_Game.Wait(1);
    m_Game.Shot("pvp-page");

    m_Game.Tap("Board/Row 4/Challenge");
    m_Game.PointOf("PVEDECK_UI/Fight");
    m_Game.Shot("pvp-deck");
    FightByHand();
    const int gained = Player().Account.Trophy() - 20;
    EXPECT_GE(gained, 30); // The rival had at least as many.
    m_Game.WaitForText("Victory/Change", Format("+{0}", gained));
    m_Game.Shot("pvp-victory");

    ReturnToPage();
    m_Game.WaitForText("Board/Row 5/Rank", "28");
    m_Game.Tap("PVPPage/Buttons/Record");
    m_Game.WaitForText("PVP_RECORD_WINDOW/Best/Wins/Value", "1");
    EXPECT_EQ(m_Game.Text("PVP_RECORD_WINDOW/Current/Score/Value"), std::to_string(20 + gained));
    m_Game.Wait(1);
    m_Game.Shot("pvp-record");
}

TEST_F(PVPPageTest, ADefeatCostsItsTrophiesOnceEvenWhenTheAnswerIsLost)
{
    Unlock(5000, 1); // The third place.
    m_Game.Tap("PageBar/Arena");
    m_Game.WaitForText("Board/Row 2/Name", "Recruit");
    const std::string rivals = m_Game.Text("Board/Row 1/Trophies");
    m_Game.Tap("Board/Row 1/Challenge");
    LoseAnswerTo<WLClient::NetPVPResult>();
    FightByHand();
    const int lost = 5000 - Player().Account.Trophy();
    EXPECT_TRUE(lost > 0 && lost <= 30) << lost; // The rival had at least as many.
    m_Game.WaitForText("Defeat/Change", Format("-{0}", lost));
    m_Game.Shot("pvp-defeat");

    ReturnToPage();
    m_Game.WaitForText("Board/Row 2/Trophies", Format("4,{0}", 1000 - lost));
    EXPECT_EQ(m_Game.Text("Board/Row 1/Trophies"), rivals);
    EXPECT_EQ(std::pair(Player().Account.BattleCount(), Player().Account.CareerWins()), std::pair(1, 0));
}

TEST_F(PVPPageTest, ARefusedChallengeStartsNoBattleAndCanBeRepeated)
{
    using WLClient::ErrorCode;
    Unlock(20, 1);
    m_Game.Tap("PageBar/Arena");
    m_Server->Refused[WLClient::NetPVPPreBattle::Op] = ErrorCode::ERROR_PVP_OPPONENT_NOT_FOUND;
    m_Game.Tap("Board/Row 4/Challenge");
    m_Game.Wait(1);
    EXPECT_FALSE(m_Game.IsShown("PVEDECK_UI"));

    m_Server->Refused = {{WLClient::NetPVPRequest::Op, ErrorCode::ERROR_PVP_EXCEED_TIME}};
    m_Game.Tap("Board/Row 4/Challenge");
    m_Game.Tap("PVEDECK_UI/Fight");
    EXPECT_NE(m_Game.WaitForMessage().find("1041"), std::string::npos);
    m_Game.Answer();

    m_Server->Refused.clear();
    m_Game.Tap("PVEDECK_UI/Fight");
    EXPECT_EQ(BattleStops::WaitUntilRunning(m_Game).Session().OpponentPlayer().Name, "Rook");
}

TEST_F(PVPPageTest, OnASlowLinkTheDeckComesOnceAndOnlyToWhoeverWaitsForIt)
{
    Unlock(20, 1);
    m_Game.Reach("pvp");
    DelayAnswers(1);
    m_Game.Tap("Board/Row 3/Challenge");
    m_Game.Tap("Board/Row 4/Challenge");
    m_Game.WaitForText("PVEDECK_UI/Title", m_Game.Text("Board/Row 3/Name"));
    m_Game.Wait(2);
    EXPECT_EQ(m_Game.Text("PVEDECK_UI/Title"), m_Game.Text("Board/Row 3/Name"));
    m_Game.Back();

    m_Game.Tap("Board/Row 4/Challenge");
    m_Game.Tap("PageBar/Cards");
    m_Game.Wait(2);
    EXPECT_FALSE(m_Game.IsShown("PVEDECK_UI"));
}

TEST_F(PVPPageTest, ItsButtonsLeadToTheArenasAPracticeBattleAndTheCards)
{
    m_Game.Reach("pvp");
    for (const auto& [button, window] : {std::pair("Arenas", "ARENAINFO_WINDOW"), {"Practice", "EXERCISE_WINDOW"}}) {
        m_Game.Tap(Format("PVPPage/Buttons/{0}", button));
        m_Game.WaitFor(window);
        m_Game.Wait(1);
        m_Game.Shot(Format("pvp-{0}", button));
        m_Game.Back();
    }
    m_Game.Tap("PVPPage/Buttons/Deck");
    m_Game.PointOf("Tools/Sort");
}

} // namespace
