#include "battle/result/result_report.h"
#include "datacenters/game_config.h"
#include "lobby/lobby.h"
#include "net/protocol/messages/missions.h"
#include "server/economy/open_chest.h"
#include "server/matches/trophies.h"
#include "server/requests.h"
#include "tests/game/battle/battle_test.h"
#include "ui/windows/window_manager.h"

using CoreObjects::EBattleResult;
using WLClient::NetMissionResolve;
using WLClient::NetPVPResult;

namespace {

// Fakes the server's mission requests, to record the reports and vary the answers.
struct Reports
{
    std::vector<NetMissionResolve> Missions; // Only the first is accepted.
    std::vector<std::int64_t> Chests{520101001, 520100001};
    std::vector<NetPVPResult> PVP;
} s_Reports;

WLClient::NetMissionResolveAck TakeMissionReport(ServerPlayer& player, const NetMissionResolve& report)
{
    RefuseUnless(s_Reports.Missions.empty(), WLClient::ErrorCode::ERROR_DATA_NOT_FOUND);
    s_Reports.Missions.push_back(report);
    if (report.result == EBattleResult::Success) {
        for (const std::int64_t chest : s_Reports.Chests)
            OpenChest(player, chest);
        Grant(player, {.Experience = 1});
    }
    return {};
}

WLClient::NetPVPResultAck TakePVPReport(ServerPlayer& player, const NetPVPResult& report)
{
    s_Reports.PVP.push_back(report);
    MoveTrophies(player, -20); // Someone has beaten the player's own deck meanwhile.
    return {WLClient::ErrorCode::SUCCEED, {}, {MoveTrophies(player, 30)}};
}

struct BattleResult : BattleTest
{
    BattleResult() { s_Reports = {}; }

    // The first stage of the campaign.
    static BattleSession Stage() { return BattleSession::ForMission("", {"Mission", 310010}); }

    void Win(BattleSession session)
    {
        for (CoreObjects::ScriptedCard& card : session.Setup.Players[0].Deck)
            card.Level = 10;
        session.Setup.Players[0].IsAI = true;
        Enter(std::move(session));
        WaitForResult();
    }
    void GiveUp(BattleSession session)
    {
        Enter(std::move(session));
        m_Game.Back();
        m_Game.Answer(2);
        WaitForResult();
    }

    // Returns how many chests were revealed on the way.
    int ContinueToLobby()
    {
        m_Game.Tap("BATTLE_RESULT/Continue");
        int reveals = 0;
        const Ref<WLBattle> battle = WLBattle::Instance;
        UIWindowManager::Instance->onWindowShown.Add(*battle, [&] { ++reveals; });
        for (int tap = 0; battle && tap < 100; ++tap) {
            m_Game.Wait(1);
            if (battle && m_Game.IsShown("OPEN_CHEST_WINDOW/Next"))
                m_Game.TapAt({270, 900});
        }
        WaitForLobby();
        return reveals;
    }

    ReplacedRequest<TakeMissionReport, NetMissionResolve> m_Missions;
    ReplacedRequest<TakePVPReport, NetPVPResult> m_PVP;
};

} // namespace

TEST_F(BattleResult, AFirstClearReportsItsStarsAndRevealsBothChestsAtOnce)
{
    DelayAnswers(8);
    Win(Stage());
    m_Game.WaitFor("Victory/Star3/Lit");
    m_Game.Wait(1);
    EXPECT_FALSE(m_Game.IsShown("BATTLE_RESULT/Continue")); // Not before the server has the result.
    m_Game.PointOf("BATTLE_RESULT/Continue");
    DelayAnswers(0);
    m_Game.Shot("campaign-victory");
    ASSERT_EQ(s_Reports.Missions.size(), 1u);
    EXPECT_EQ(s_Reports.Missions[0].result, EBattleResult::Success);
    EXPECT_EQ(s_Reports.Missions[0].custom.at(CoreObjects::EMissionCustomKey::Star), 3);
    EXPECT_EQ(ContinueToLobby(), 1);
}

TEST_F(BattleResult, ATapSkipsTheViewOfTheWinners)
{
    Enter(Practice({Grumm}, {Gob}));
    m_Game.Back();
    m_Game.Answer(2);
    m_Game.Wait(1.5);
    EXPECT_FALSE(m_Game.IsShown("BATTLE_RESULT"));
    m_Game.TapAt({270, 480});
    EXPECT_TRUE(m_Game.IsShown("BATTLE_RESULT"));
}

TEST_F(BattleResult, AMissingChestDoesntBlockThePlayer)
{
    s_Reports.Chests.clear();
    Win(Stage());
    EXPECT_EQ(ContinueToLobby(), 0);
}

TEST_F(BattleResult, AWinWhoseReportIsLostIsSentAgain)
{
    LoseRequest<NetMissionResolve>();
    Win(Stage());
    EXPECT_EQ(ContinueToLobby(), 1);
    EXPECT_EQ(TimesSent<NetMissionResolve>(), 2);
}

TEST_F(BattleResult, AWinWhoseAnswerIsLostIsNoError)
{
    LoseAnswerTo<NetMissionResolve>();
    Win(Stage());
    EXPECT_EQ(ContinueToLobby(), 1);
    EXPECT_EQ(s_Reports.Missions.size(), 1u);
}

TEST_F(BattleResult, ARefusedWinShowsAnErrorAndLeadsToTheLobby)
{
    s_Reports.Missions.emplace_back();
    Win(Stage());
    EXPECT_NE(m_Game.WaitForMessage().find("1036"), std::string::npos);
    m_Game.Answer();
    WaitForLobby();
}

TEST_F(BattleResult, ADefeatShowsTheEnemyAndHasAWayOut)
{
    LoseAnswerTo<NetMissionResolve>();
    GiveUp(Stage());
    m_Game.PointOf("BATTLE_RESULT/Continue");
    m_Game.Shot("defeat");
    EXPECT_TRUE(m_Game.IsShown("Defeat/Cards/#1"));
    EXPECT_EQ(s_Reports.Missions.at(0).result, EBattleResult::Defeat);
    EXPECT_EQ(ContinueToLobby(), 0);
}

TEST_F(BattleResult, OnlyBattlesOfThePVPPageReportAnOpponent)
{
    BattleSession session = Practice({Grumm, Vega}, {Gob});
    Win(session);
    ContinueToLobby();
    EXPECT_EQ(TimesSent<NetMissionResolve>() + TimesSent<NetPVPResult>(), 0);

    session.Kind = BattleKind::PVP;
    session.Players[1].AccountID = -77;
    Win(session);
    m_Game.WaitForText("Victory/Change", "+30");
    ASSERT_EQ(s_Reports.PVP.size(), 1u);
    EXPECT_EQ(s_Reports.PVP[0].opponentAccID, -77);
}

TEST_F(BattleResult, SummonedUnitsDontChangeTheStars)
{
    const BattleTables tables(KSGameConfigDataCenter::GConfig());
    BattleSimulation battle(tables, Stage().Setup);
    battle.CreateSummonUnit({0, 0}, *tables.FindCard(Gob)->Unit, 1, 10, {});
    ASSERT_EQ(battle.Units.GetAlives(0), 5);
    for (int fallen = 0; const int stars : {3, 2, 2, 1}) {
        EXPECT_EQ(StarsOf(battle, 0), stars) << fallen << " have fallen";
        battle.ScoreGoal(battle.Units.Get(fallen++));
    }
}

TEST_F(BattleResult, ALeftBattleIsReportedDespiteALostConnectionAndARefusalIsShown)
{
    const auto report = [&](const BattleSession& session) {
        UILobby::Instance->PostWork(TryOnYouExit(session));
        m_Game.Wait(5);
    };
    BattleSession challenge = Practice({Grumm}, {Gob});
    challenge.Players[1].AccountID = 77;
    report(challenge);
    ASSERT_EQ(s_Reports.PVP.size(), 1u);
    EXPECT_EQ(s_Reports.PVP[0].result, EBattleResult::Exit);

    LoseRequest<NetMissionResolve>();
    report(Stage());
    ASSERT_EQ(s_Reports.Missions.size(), 1u);
    EXPECT_EQ(s_Reports.Missions[0].result, EBattleResult::Exit);
    EXPECT_EQ(m_Game.Message(), "");

    report(Stage());
    EXPECT_EQ(m_Game.Message(), KSGlobalString::SVError(ClientErrors::MissionResolve));
}
