// Playback controls, the spectator's panel, emotes, messages and floating texts.
#include "battle/hud/battle_hud.h"
#include "battle/hud/command/skill_panel.h"
#include "battle/hud/score/score_strip.h"
#include "battle/hud/units/face_snapshot.h"
#include "battle/hud/units/floating_combat_text.h"
#include "battle/hud/units/fly_to_target.h"
#include "battle/hud/units/unit_overlays.h"
#include "driver/object_query.h"
#include "engine/core/world.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/image.h"
#include "kit/layers.h"
#include "kit/localization.h"
#include "net/client/matches/battle_link.h"
#include "net/client/matches/matchmaking.h"
#include "tests/game/battle/battle_test.h"
#include "tests/server/test_client.h"

namespace {

class HudPanelsTest : public BattleTest
{
protected:
    static BattleSession Recorded(BattleKind kind)
    {
        BattleSession session = BattleSession::ForScenario("field");
        session.Kind = kind;
        session.Players[1].AILevels.reset();
        session.Turns.resize(400);
        session.Turns[1].ActionList = {KSLSAction::CreateAt(WLBattlePlayerID::FromIndex(1),
                                                            KSLSAction::Type::CardDeploy, 5, 17, KSLSAction::Card{})};
        return session;
    }
};

TEST_F(HudPanelsTest, FromTheFirstPictureEachBarIsOverItsUnit)
{
    const BattleScene& scene = Enter(Practice({Grumm, Vega}, {Sporg})).Scene();
    const auto bars = World::Current().Root().GetInChildren<UnitOverlay>();
    EXPECT_EQ(bars.size(), 3u);
    for (const UnitOverlay* const bar : bars) {
        const Vec2 head = scene.ScreenPointOf(bar->View()->Point(UnitModel::BarPoint).WorldPosition());
        EXPECT_NEAR(bar->Object().WorldPosition().x, head.x, 2) << bar->Object().Name();
    }
}

TEST_F(HudPanelsTest, AMeleeAttackersBarsAreInFrontUntilItsTurnIsOver)
{
    WLBattle& battle = Enter(Practice({Gnasher}, {Grumm, Sporg}));
    battle.BattleAuto();
    const KSWardlineAI& own = battle.Battle().Units.Get(0);
    const SceneObject& bars = m_Game.WaitFor("Bars/Unit0");
    EXPECT_EQ(bars.SiblingIndex(), 0u);
    m_Game.WaitUntil("its attack", [&] { return own.State() == StateID::PERFORM_ATTACK; });
    EXPECT_EQ(bars.SiblingIndex(), 2u);
    m_Game.WaitUntil("the end of its turn", [&] { return battle.Battle().Units.CommandWait() != &own; });
    EXPECT_EQ(bars.SiblingIndex(), 0u);
}

TEST_F(HudPanelsTest, AReplayShowsAllHandsAndFollowsItsControls)
{
    WLBattle& battle = Enter(Recorded(BattleKind::Replay));
    for (const float scale : {2.0f, 4.0f, 0.5f, 1.0f, 2.0f}) {
        m_Game.Tap("Playback/Speed");
        EXPECT_EQ(Time::Scale(), scale);
    }
    m_Game.Tap("Playback/Pause");
    m_Game.Frame();
    const int frame = battle.Battle().GameFrame();
    m_Game.Wait(5);
    EXPECT_EQ(battle.Battle().GameFrame(), frame);
    EXPECT_TRUE(m_Game.IsShown("OpponentHand/Slot0/Picture"));
    EXPECT_FALSE(m_Game.IsShown("Switches") || m_Game.IsShown("Emotes/Emote"));
    m_Game.Shot("hud-replay");
    m_Game.Tap("Playback/Pause");
    EXPECT_EQ(Time::Scale(), 2);

    m_Game.Wait(4);
    EXPECT_EQ(m_Game.WaitFor("Playback/Buttons").Get<Group>()->Alpha(), 0);
    m_Game.TapAt({270, 400});
    m_Game.Tap("Playback/Leave");
    WaitForLobby();
    EXPECT_EQ(Time::Scale(), 1);
}

TEST_F(HudPanelsTest, APausedReplayCanBeSeenFromItsOtherViews)
{
    constexpr std::int64_t Basalt = 203020; // Its special skill has a shot of its own, which hides its team.
    BattleSession session = Practice({Basalt, Grumm}, {Sporg, Gob});
    session.Kind = BattleKind::Replay;
    session.Turns.resize(4000);
    session.Turns[1].ActionList = {KSLSAction::CreateAuto(WLBattlePlayerID::FromIndex(0), true),
                                   KSLSAction::CreateAuto(WLBattlePlayerID::FromIndex(1), true)};
    const BattleScene& scene = Enter(session).Scene();
    const auto isAnyHidden = [&] {
        return std::ranges::any_of(scene.UnitViews(),
                                   [](const UnitView* unit) { return unit->Object().Scale().x < 0.5f; });
    };
    m_Game.WaitUntil("the skill's shot", isAnyHidden, 300);
    m_Game.TapAt({270, 400});
    m_Game.Tap("Playback/Pause");
    const Vec3 shot = scene.battleCamera().Object().WorldPosition();
    m_Game.Tap("Playback/View");
    EXPECT_NE(scene.battleCamera().Object().WorldPosition(), shot);
    EXPECT_FALSE(isAnyHidden());
}

TEST_F(HudPanelsTest, ALongPressInAReplayListsAUnitsBuffs)
{
    constexpr std::int64_t Silence = 4130;
    BattleSession session = Practice({Sporg}, {Gob});
    session.Kind = BattleKind::Replay;
    session.Turns.resize(400);
    WLBattle& battle = Enter(session);
    m_Game.WaitFor("Bars/Unit0/Content");
    m_Game.Wait(2);
    auto& sporg = const_cast<KSWardlineAI&>(battle.Battle().Units.Get(0));
    sporg.Buffs.BindBUFF(*battle.Battle().Tables.Skills.FindBuff(Silence), nullptr, 1, 0);
    m_Game.Press(battle.Scene().ScreenPointOf(battle.Scene().ViewOf(&sporg)->GetModelHitPoint()));
    m_Game.WaitFor("BuffTooltip/Name", 2);
    m_Game.Shot("hud-replay-buffs");
}

TEST_F(HudPanelsTest, InALiveMatchTheTimeBarEndsWithTheChoiceAndAStallIsMarked)
{
    const auto request = WLClient::MatchRequest(WLClient::MatchType::NormalGame);
    WLBattle& battle = BattleStops::WaitUntilRunning(m_Game);
    const Image& bar = *m_Game.WaitFor("TimeLeft", 60).Get<Image>();
    EXPECT_NEAR(bar.Amount(), 1, 0.02);
    m_Game.Wait(5);
    EXPECT_NEAR(bar.Amount(), 0.5, 0.03);
    m_Game.Shot("hud-live");
    m_Game.WaitUntil("the unit to choose by itself", [&] { return !battle.UnitAwaitingCommand(); });
    EXPECT_NEAR(bar.Amount(), 0, 0.02);
    EXPECT_FALSE(m_Game.IsShown("NetworkError"));

    WLClient::Battle().OnReceiveAction.Remove(battle); // The connection is up, but no turn arrives.
    m_Game.WaitFor("NetworkError", 3);
    m_Game.Shot("hud-stalled");
    m_Game.Wait(9);
    EXPECT_EQ(m_Game.Message(), "");
    EXPECT_EQ(m_Game.WaitForMessage(1), WLLocalization::Get(1091040));
}

TEST_F(HudPanelsTest, ASpectatorOfARunningMatchCanOnlyLookCheerAndLeave)
{
    using namespace WLClient;
    TestClient player(m_Server);
    player.LogIn();
    const std::int32_t match = player.StartProtectedMatch();
    WLBattleData::Instance().ViewAccountID = player.ID;
    MatchResume(match, WLBattleData::Attribute::Watch);

    BattleStops::WaitUntilRunning(m_Game);
    m_Game.WaitForText("Spectators/Count", "1");
    m_Game.Wait(8); // The player's unit waits for a command by now.
    EXPECT_FALSE(m_Game.IsShown("SkillPanel/Special") || m_Game.IsShown("Switches") || m_Game.IsShown("Emotes/Emote"));
    m_Game.Tap("Watch/CheerHome");
    m_Game.Wait(0.6);
    EXPECT_EQ(TimesSent<NetMatchAudienceAction>(), 1);
    EXPECT_FALSE(m_Game.WaitFor("Playback/Pause").Get<Button>()->Interactable());
    m_Game.Shot("hud-watched");
    m_Game.Tap("Playback/Leave");
    WaitForLobby();
}

TEST_F(HudPanelsTest, TheSpectatorsPanelListsPlayedCardsAndCheersEveryFiveSeconds)
{
    // Over a replay, which needs no running match; the card is played before the panel is there.
    Enter(Recorded(BattleKind::Replay));
    m_Game.Tap("Playback/Cards");
    m_Game.Wait(1);
    WLBattleData::Instance().WatchCount = 12;
    m_Game.WaitFor("Controls").Find("Watch")->Active(true);
    m_Game.WaitForText("Spectators/Count", "12");
    EXPECT_EQ(m_Game.WaitFor("OpponentCards").ChildCount(), 1u);
    EXPECT_EQ(m_Game.WaitFor("PlayerCards").ChildCount(), 0u);
    m_Game.Shot("hud-watch");

    for (const auto& [seconds, sent] : {std::pair(0.0, 1), {4.0, 1}, {1.2, 2}}) {
        m_Game.Wait(seconds);
        m_Game.Tap("Watch/CheerRoad");
        m_Game.Wait(0.1);
        EXPECT_EQ(TimesSent<WLClient::NetMatchAudienceAction>(), sent);
    }
}

TEST_F(HudPanelsTest, EmotesShowInTheSendersBubbleUnlessUnknownOrMuted)
{
    BattleSession session = BattleSession::ForScenario("two-against-two");
    session.Setup.Players[1].Race = KSGlobalEnum::RACE_TYPE::DEVIL;
    WLBattle& battle = Enter(session);
    const auto send = [&](int player, int caster) {
        battle.Send(KSLSAction::Create(WLBattlePlayerID::FromIndex(player), KSLSAction::Type::Emote, caster));
        m_Game.Wait(0.8);
    };
    for (const int unknown : {4, 256 + 6, 512, 1023})
        send(1, unknown);
    EXPECT_FALSE(m_Game.IsShown("OpponentBubble"));

    m_Game.Tap("Emotes/Emote");
    m_Game.Wait(0.3);
    m_Game.Shot("hud-emotes");
    m_Game.Tap("PhraseList/#1");
    EXPECT_FALSE(m_Game.IsShown("Picker"));
    send(1, 3);
    EXPECT_EQ(m_Game.Text("PlayerBubble/Text"), "Well played!");
    EXPECT_EQ(m_Game.WaitFor("OpponentBubble/Picture").Get<Image>()->Sprite(),
              LoadAsset<Picture>("battle/emotes/devil-startle"));
    m_Game.Shot("hud-bubbles");

    m_Game.Tap("Emotes/Emote");
    m_Game.Tap("ShowOpponent");
    send(2, 0);
    send(3, 0);
    EXPECT_TRUE(m_Game.IsShown("PartnerBubble"));
    EXPECT_FALSE(m_Game.IsShown("SecondOpponentBubble"));
}

TEST_F(HudPanelsTest, QueuedMessagesTakeTurnsAndTheClockShowsWhenItIsSet)
{
    Enter(Practice({Grumm}, {Grumm}));
    for (const bool connected : {false, true})
        WLClient::Battle().OnPlayerConnectionChanged(WLBattlePlayerID::FromIndex(1), connected);
    m_Game.Wait(1.5);
    m_Game.WaitFor("BATTLE_HUD")
        .Get<WLBattleHUD>()
        ->Message()
        .ShowMessageImmediate(WLBattleMessage::Animations::CountDownL1, {"3"});
    EXPECT_EQ(m_Game.Text("Messages/Count"), "3");
    EXPECT_EQ(m_Game.Text("Messages/Notice"), WLLocalization::Get(1500600034));
    m_Game.WaitForText("Messages/Notice", WLLocalization::Get(1500600035), 1.5);
    m_Game.WaitUntilGone("Messages/Notice", 3);

    ScoreStrip& score = *m_Game.WaitFor("Score").Get<ScoreStrip>();
    for (const auto& [seconds, text] : {std::pair(74.2f, "1:15"), {9, "0:09"}, {0, "0:00"}}) {
        score.RemainTime(seconds);
        EXPECT_EQ(m_Game.Text("Score/Time"), text);
    }
    const AudioSource& music = *AudioManager::Instance->Object().Find("BGM")->Get<AudioSource>();
    const BattleSceneComponent& arena = WLBattle::Instance->Scene().bscom();
    WLBattle::Instance->OnDoubleGame();
    m_Game.Wait(2);
    EXPECT_TRUE(music.IsPlaying() && music.Sound() == arena.BattleFinal60BGM);
    WLBattle::Instance->OnExtraGame();
    m_Game.Wait(2);
    EXPECT_TRUE(music.IsPlaying() && music.Sound() == arena.BattleExtraBGM);
    EXPECT_TRUE(m_Game.IsShown("Score/Alarm"));
    EXPECT_EQ(m_Game.Text("TimeTitle"), "Extra time");
}

TEST_F(HudPanelsTest, TextsOfOneFrameAreAllShownAndTheirObjectsReused)
{
    Enter(Practice({Grumm}, {Grumm})).Pause(true);
    SceneObject& emitter = m_Game.WaitFor("Marks/Texts").Child(0);
    KSFloatingCombatText& texts = *emitter.Get<KSFloatingCombatText>();
    for (int round = 0; round < 2; ++round) {
        for (const char* const number : {"-1", "-2", "-3"})
            texts.Show(number, "", ETextType::Damage);
        m_Game.Wait(0.8);
        std::vector<std::string> shown;
        for (const Label* const label : emitter.GetInChildren<Label>())
            shown.push_back(label->Text());
        EXPECT_EQ(shown, (std::vector<std::string>{"-1", "-2", "-3"}));
        m_Game.WaitUntil("the texts to end", [&] { return texts.IsIdle(); });
    }
    EXPECT_EQ(emitter.ChildCount(), 3u);
}

TEST_F(HudPanelsTest, ARealTimeUnitShowsOneSumOfItsHitsAndNothingOfItsLifetime)
{
    constexpr std::int64_t Sentry = 208420;
    WLBattle& battle = Enter(Practice({Sentry}, {Sentry}));
    KSWardlineAI &own = *battle.Battle().Units.AliveAIs().front(), &other = *battle.Battle().Units.AliveAIs().back();
    own.Position = {0, 0, -12}; // Out of each other's reach.
    other.Position = {0, 0, 12};
    m_Game.WaitUntil("the lifetime to run", [&] { return own.HP.Current < own.HP.Maxmal; });
    m_Game.Wait(0.3);
    EXPECT_FALSE(m_Game.IsShown("Texts/Number"));

    for (const int damage : {10, 20, 30}) {
        own.UnderAttack(nullptr, damage, true);
        m_Game.Wait(0.2);
    }
    EXPECT_EQ(ObjectQuery::FindAll("Texts/Number").size(), 1u);
    m_Game.WaitForText("Texts/Number", "-50", 1);
}

TEST_F(HudPanelsTest, ShieldAndFusionBarsFollowTheirPointsAndValuesShowOnDemand)
{
    constexpr std::int64_t Shield = 4080;
    WLBattle& battle = Enter(Practice({Grumm, Sporg}, {Gob}));
    WaitForTurn();
    auto &grumm = const_cast<KSWardlineAI&>(battle.Battle().Units.Get(0)),
         &sporg = const_cast<KSWardlineAI&>(battle.Battle().Units.Get(1));
    EXPECT_FALSE(m_Game.IsShown("Bars/Shield") || m_Game.IsShown("Bars/Fusion") || m_Game.IsShown("Bars/HP/Value"));

    sporg.Buffs.BindBUFF(*battle.Battle().Tables.Skills.FindBuff(Shield), &sporg, 1, 0);
    grumm.Bonds.SetFusionSPAI(&sporg);
    m_Game.WaitFor("Marks").Get<UnitOverlays>()->IsShowHPValue(true);
    m_Game.Wait(0.5);
    m_Game.Shot("hud-shields");
    const int points = sporg.Buffs.ShieldPoints().Current;
    EXPECT_EQ(m_Game.Text("Bars/Unit1/Shield/Value"), std::to_string(points));
    EXPECT_EQ(m_Game.Text("Bars/Unit0/HP/Value"), std::to_string(grumm.HP.Current));
    EXPECT_FLOAT_EQ(m_Game.WaitFor("Bars/Unit0/Fusion/Fill").Get<Image>()->Amount(),
                    static_cast<float>(points) / sporg.HP.Maxmal);

    sporg.UnderAttack(nullptr, points * 2, false);
    m_Game.WaitUntilGone("Bars/Unit1/Shield", 1);
}

TEST_F(HudPanelsTest, ALockedHUDTakesNoTaps)
{
    WLBattle& battle = Enter(Practice({Grumm}, {Gob}));
    const Vec2 attack = m_Game.PointOf("SkillPanel/Attack");
    WLBattleHUD& hud = *m_Game.WaitFor("BATTLE_HUD").Get<WLBattleHUD>();
    for (const bool interactable : {false, true}) {
        hud.interactable(interactable);
        m_Game.Wait(0.5);
        m_Game.TapAt(attack);
        m_Game.Wait(0.5);
        EXPECT_NE(hud.Object().GetInChildren<SkillPanel>().front()->IsSkillPanelShow(), interactable);
        EXPECT_EQ(battle.UnitAwaitingCommand() == nullptr, interactable);
    }
}

TEST_F(HudPanelsTest, AHomingObjectStartsAwayAndArrivesAndAFaceIsRenderedForOneFrame)
{
    SceneObject& root = Instantiate(*Template::Decode(R"(
children:
  - { name: Target, position: [200, 0, 0], layer: 10 }
  - { name: Flier, FlyToTarget: { Target: Target } }
  - { name: Camera, active: false, FaceRT: { Target: Target } }
)",
                                                      "test"));
    const Ref<SceneObject> flier = root.Find("Flier");
    flier->Get<KSFlyToTarget>()->Fly();
    m_Game.Wait(0.2);
    EXPECT_LT(flier->Position().x, 0);
    m_Game.WaitUntil(
        "its arrival", [&] { return !flier; }, 5);

    root.Find("Camera")->Get<UIFaceRT>()->Picture(0.1f);
    int frames = 0;
    for (int frame = 0; frame < 10; ++frame) {
        m_Game.Frame();
        frames += root.Find("Target")->Layer() == KSGlobalDefine::LAYER_MODEL_UI;
    }
    EXPECT_EQ(frames, 1);
    EXPECT_EQ(root.Find("Target")->Layer(), 10);
    EXPECT_FALSE(root.Find("Camera")->Active());
}

} // namespace
