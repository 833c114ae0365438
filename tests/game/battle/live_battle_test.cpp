// The client's side of a match on the battle server.
#include "coreobjects/records/battle/units.h"
#include "datacenters/data_center.h"
#include "engine/core/world.h"
#include "engine/graphics/screen.h"
#include "engine/services/stored_settings.h"
#include "kit/audio/audio_manager.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "net/client/matches/battle_link.h"
#include "net/client/matches/matchmaking.h"
#include "server/matches/server_match.h"
#include "tests/game/battle/battle_test.h"
#include "tests/server/test_client.h"

namespace {

class LiveBattleTest : public BattleTest
{
protected:
    WLBattle& EnterMatch()
    {
        const auto request = WLClient::MatchRequest(WLClient::MatchType::NormalGame);
        return BattleStops::WaitUntilRunning(m_Game);
    }
};

TEST_F(LiveBattleTest, AMatchNeitherStopsNorSpeedsUpNorCanBeLeft)
{
    StoredSettings::SetInt(SettingOf(KSGlobalDefine::SAVEKEY_BATTLE_SPEEDUP, BattleKind::Live), 2);
    WLBattle& battle = EnterMatch();
    m_Game.Wait(2);
    battle.BattleSpeedUp();
    World::Current().Get<Input>().OnFocus(false);
    m_Game.Back();

    const int frame = battle.Battle().GameFrame();
    m_Game.Wait(4);
    EXPECT_NEAR(battle.Battle().GameFrame() - frame, 4 * 32, 8);
    EXPECT_EQ(m_Game.Message(), "");
    EXPECT_EQ(Time::Scale(), 1);
}

TEST_F(LiveBattleTest, ADisconnectedPlayerRejoinsTheSameBattleAndRegainsControl)
{
    AudioManager::Instance->skipPlaySound(true);
    EnterMatch();
    m_Game.Wait(20);
    const int frameOfCut = WLBattle::Instance->Battle().GameFrame();
    CutLink();
    EXPECT_EQ(m_Game.WaitForMessage(), WLLocalization::Get(1091040));
    m_Game.Wait(5);
    m_Game.Answer();
    m_Game.WaitUntil("the module to go", [] { return !WLBattle::Instance; });

    WLBattle& battle = BattleStops::WaitUntilRunning(m_Game);
    m_Game.Wait(2);
    const BattleSimulation& shown = battle.Battle();
    EXPECT_GT(shown.GameFrame(), frameOfCut + 5 * 32);
    EXPECT_FALSE(shown.Player(battle.Session().MainID).IsAuto);
    EXPECT_TRUE(AudioManager::Instance->skipPlaySound());
    for (const KSWardlineAI* const unit : shown.Units.AliveAIs())
        EXPECT_NE(battle.Scene().ViewOf(unit), nullptr);

    battle.BattleAuto();
    WaitForResult();
    BattleSimulation unbroken(shown.Tables, battle.Session().Setup);
    for (const KSLSActionList& turn : battle.Turns().ConfirmedActions())
        unbroken.PlayTurn(turn);
    EXPECT_EQ(shown.Hash(), unbroken.Hash());
    EXPECT_TRUE(battle.IsSettled());
}

TEST_F(LiveBattleTest, ACheckInThatLosesTheLinkIsRepeatedWithoutAsking)
{
    LoseAnswerTo<WLClient::NetMatchCheckIn>();
    EnterMatch();
    EXPECT_EQ(TimesSent<WLClient::NetMatchCheckIn>(), 2);
}

TEST_F(LiveBattleTest, AMatchThatTheServerCancelsShowsNoResult)
{
    EnterMatch();
    WLClient::Receive(WLClient::NetMatchOverAck{0, true, {}});
    EXPECT_EQ(m_Game.WaitForMessage(), WLLocalization::Get(1079001));
    EXPECT_FALSE(m_Game.IsShown("BATTLE_RESULT"));
}

TEST_F(LiveBattleTest, AMissingResultTimesOutAfterTenSeconds)
{
    WLBattle& battle = EnterMatch();
    WLClient::Battle().OnMatchOver.Remove(battle);
    battle.BattleAuto();
    m_Game.WaitUntil(
        "the end", [&] { return battle.gameState() == WLBattle::State::FINISH; }, 600);

    m_Game.Wait(9.5);
    EXPECT_FALSE(m_Game.IsShown("Verdict"));
    m_Game.WaitFor("Verdict", 1);
    m_Game.PointOf("BATTLE_RESULT/Continue");
    m_Game.Shot("unconfirmed");
    EXPECT_TRUE(m_Game.IsShown("Summary/Unconfirmed"));
    EXPECT_FALSE(m_Game.IsShown("Summary/TrophyChange"));
    m_Game.Tap("BATTLE_RESULT/Continue");
    WaitForLobby();
}

TEST_F(LiveBattleTest, AMatchThatNobodyCanWinEndsInADrawOnBothEnds)
{
    const auto armourEverybody = [] {
        for (const CoreObjects::Unit* const row : SheetRows<CoreObjects::Unit>()) {
            CoreObjects::Unit& unit = *ResolveID<CoreObjects::Unit>(row->ID());
            unit.MinHP(100000);
            unit.Defence(100);
        }
    };
    armourEverybody();
    EditPlayer([&](ServerPlayer& player) {
        armourEverybody();
        player.Account.Trophy(100);
    });
    const int gold = Player().Account.Gold();
    const WLBattle& battle = EnterMatch();

    m_Game.FrameRate(1);
    m_Game.WaitUntil(
        "the end", [&] { return battle.gameState() == WLBattle::State::FINISH; }, 31 * 60);
    m_Game.FrameRate(30);
    m_Game.WaitFor("Verdict/Drawn");
    m_Game.Wait(1);
    m_Game.Shot("draw");
    m_Game.PointOf("BATTLE_RESULT/Continue");
    m_Game.Shot("draw-summary");

    EXPECT_TRUE(m_Game.IsShown("Summary/Drawn"));
    EXPECT_EQ(m_Game.Text("Summary/Change"), "+0");
    EXPECT_FALSE(m_Game.IsShown("Summary/Winner"));
    EXPECT_FALSE(m_Game.IsShown("Summary/Rewards"));
    EXPECT_EQ(Player().Account.BattleCount(), 1);
    EXPECT_EQ(std::pair(Player().Account.Trophy(), Player().Account.Gold()), std::pair(100, gold));
}

TEST_F(LiveBattleTest, ASpectatorJoinsLateCheersChangesTheViewAndLeaves)
{
    using namespace WLClient;
    TestClient player(m_Server);
    player.LogIn();
    const std::int32_t match = player.StartProtectedMatch();
    m_Game.Wait(15);

    WLBattleData::Instance().ViewAccountID = player.ID;
    MatchResume(match, WLBattleData::Attribute::Watch);
    const WLBattle& battle = BattleStops::WaitUntilRunning(m_Game);
    m_Game.WaitForText("Spectators/Count", "1");
    m_Game.Wait(0.5);
    EXPECT_NEAR(battle.Battle().GameFrame(), m_Server->Matches.Find(match)->Battle().GameFrame(), 32);

    m_Game.Tap("Watch/CheerRoad");
    m_Game.WaitFor("BattleScene/Cheer");
    EXPECT_EQ(player.Receive<NetMatchRecvAudienceAction>().action, AudienceAction::RoadCheer);
    EXPECT_LT(battle.Scene().ScreenPointOf(m_Game.WaitFor("BattleScene/Cheer").WorldPosition()).y,
              battle.Scene().ScreenPointOf(Vec3(0)).y);
    m_Game.Wait(0.4);
    m_Game.Shot("cheer");

    const SceneObject& camera = battle.Scene().battleCamera().Object();
    const Vec3 firstView = camera.Position();
    int views = 0;
    do {
        m_Game.Tap("Playback/View");
        m_Game.Wait(0.6);
        m_Game.Shot("view" + std::to_string(++views));
        for (const UnitView* const view : battle.Scene().UnitViews())
            EXPECT_TRUE((Rect{{0, 0}, Screen::Size()}).Contains(battle.Scene().ScreenPointOf(view->Position())))
                << views;
    } while (glm::distance(camera.Position(), firstView) > 2 && views < 10);
    EXPECT_EQ(views, 3);

    m_Game.Tap("Playback/Leave");
    WaitForLobby();
    EXPECT_TRUE(m_Server->Matches.Find(match));
}

} // namespace
