// The client's side of a match on the battle server.
#include "engine/core/world.h"
#include "engine/services/stored_settings.h"
#include "kit/audio_manager.h"
#include "kit/saved_keys.h"
#include "kit/wl_localization.h"
#include "net/client/matches/battle_link.h"
#include "net/client/matches/matchmaking.h"
#include "tests/game/battle/battle_test.h"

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
    StoredSettings::SetInt(KSGlobalDefine::SAVEKEY_BATTLE_SPEEDUP, 2);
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

TEST_F(LiveBattleTest, APlayerWhoIsCutOffComesBackIntoTheSameBattleAndHasControlAgain)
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

TEST_F(LiveBattleTest, AMatchThatTheServerCallsOffShowsNoResult)
{
    EnterMatch();
    WLClient::Receive(WLClient::NetMatchOverAck{0, true, {}});
    EXPECT_EQ(m_Game.WaitForMessage(), WLLocalization::Get(1079001));
    EXPECT_FALSE(m_Game.IsShown("BATTLE_RESULT"));
}

} // namespace
