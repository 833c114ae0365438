// Choosing commands: the skill panel, its tooltips and the switches.
#include "base/format.h"
#include "battle/scene/battle_scene.h"
#include "driver/object_query.h"
#include "engine/graphics/screen.h"
#include "engine/ui/group.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"
#include "kit/localization.h"
#include "tests/game/battle/battle_test.h"

namespace {

class SkillPanelTest : public BattleTest
{
protected:
    WLBattle& EnterTurn(BattleSession session)
    {
        WLBattle& battle = Enter(std::move(session));
        battle.OnEvent.Add(battle, [this](const BattleEvent& event) {
            if (event.Type == BattleEvent::Kind::CommandTaken && event.Unit->Side() == 0)
                m_Commands.push_back(static_cast<SKILL_TRIGGER>(event.Value));
        });
        m_Game.WaitFor("SkillPanel");
        return battle;
    }
    Vec2 CentreOf(std::string_view path) { return ObjectQuery::ScreenPointOf(m_Game.WaitFor(path)).value(); }
    void Hold(Vec2 point, double seconds)
    {
        m_Game.Press(point);
        m_Game.Wait(seconds);
        m_Game.Release();
    }

    std::vector<SKILL_TRIGGER> m_Commands;
};

TEST_F(SkillPanelTest, TheSpecialSkillWaitsForItsCooldownAndThenHitsTheTappedEnemy)
{
    using enum SKILL_TRIGGER;
    WLBattle& battle = EnterTurn(Practice({Gnasher}, {Sporg, Grumm}));
    EXPECT_EQ(m_Game.Text("Attacker/Name"), "Gnasher");
    EXPECT_EQ(m_Game.Text("Target/Name"), "Sporg");
    EXPECT_TRUE(m_Game.IsShown("SkillPanel/Up"));
    EXPECT_EQ(m_Game.Text("Special/Turns"), "1");
    m_Game.Wait(0.3);
    m_Game.TapAt(CentreOf("SkillPanel/Special"));
    m_Game.Wait(1);
    EXPECT_TRUE(m_Commands.empty());

    const KSWardlineAI& grumm = battle.Battle().Units.Get(2);
    m_Game.TapAt(battle.Scene().ScreenPointOf(battle.Scene().ViewOf(&grumm)->GetModelHitPoint()));
    m_Game.WaitForText("Target/Name", "Grumm");
    EXPECT_TRUE(m_Game.IsShown("SkillPanel/Down"));

    m_Game.Tap("SkillPanel/Attack");
    m_Game.Frame();
    EXPECT_FALSE(m_Game.IsShown("SkillPanel")) << "The command can't be sent twice.";
    m_Game.WaitFor("Texts/Number");
    EXPECT_EQ(m_Game.Text("Texts/Number"), std::to_string(grumm.HP.Current - grumm.HP.Maxmal));
    m_Game.Wait(0.2);
    m_Game.Shot("hud-hit");

    m_Game.Tap("SkillPanel/Special");
    m_Game.WaitForText("Banner/Name", "Gnasher");
    m_Game.Wait(0.5);
    m_Game.Shot("hud-special");
    EXPECT_EQ(m_Commands, (std::vector{TRIGGER_ATTACK, TRIGGER_ACTION}));
}

TEST_F(SkillPanelTest, ALongPressOnlyExplainsWhateverTheFrameRateAndSpeed)
{
    const KSWardlineAI& grumm = EnterTurn(Practice({Gnasher}, {Grumm})).Battle().Units.Get(1);
    for (const int rate : {30, 60, 120}) {
        m_Game.FrameRate(rate);
        Hold(m_Game.PointOf("SkillPanel/Attack"), 0.6);
        m_Game.Wait(1.5);
        EXPECT_TRUE(m_Game.IsShown("Attack/Tooltip")) << rate;
        m_Game.Wait(1);
        EXPECT_FALSE(m_Game.IsShown("Attack/Tooltip")) << rate;
        m_Game.Tap("Switches/Speed");
    }
    EXPECT_TRUE(m_Commands.empty());

    Hold(m_Game.PointOf("SkillPanel/Attack"), 0.6);
    Hold(m_Game.PointOf("SkillPanel/Target"), 0.6);
    EXPECT_EQ(m_Game.Text("Target/Health/Value"), std::to_string(grumm.HP.Maxmal));
    EXPECT_EQ(m_Game.Text("Target/Defence/Value"), "20%");
    m_Game.Shot("hud-tooltips");

    Hold(m_Game.PointOf("SkillPanel/Attack"), 0.4);
    m_Game.Wait(1);
    EXPECT_EQ(m_Commands.size(), 1u);
}

TEST_F(SkillPanelTest, ASilencedUnitIsMarkedAndItsBuffIsListed)
{
    constexpr std::int64_t Silence = 4130;
    WLBattle& battle = EnterTurn(Practice({Sporg}, {Gob}));
    auto& sporg = const_cast<KSWardlineAI&>(battle.Battle().Units.Get(0));
    sporg.Buffs.BindBUFF(*battle.Battle().Tables.Skills.FindBuff(Silence), nullptr, 1, 0);
    m_Game.WaitFor("Special/Silenced");
    m_Game.WaitFor("Bars/Unit0/Buff1");

    m_Game.Tap("SkillPanel/Special");
    m_Game.Wait(0.5);
    EXPECT_EQ(m_Game.Text("Hint"), WLLocalization::Get(1820002));
    EXPECT_TRUE(m_Commands.empty());

    Hold(battle.Scene().ScreenPointOf(battle.Scene().ViewOf(&sporg)->GetModelHitPoint()), 0.7);
    EXPECT_TRUE(m_Game.Text("BuffTooltip/Name").starts_with(WLLocalization::Get(Silence)));
    m_Game.Shot("hud-silenced");
    m_Game.WaitUntilGone("BuffTooltip", 3);
}

TEST_F(SkillPanelTest, TheRefusalOfATauntedUnitMakesRoomForTheBuffsOfAHeldOne)
{
    constexpr std::int64_t Silence = 4130;
    WLBattle& battle = EnterTurn(Practice({Gnasher}, {Grumm}));
    auto &gnasher = const_cast<KSWardlineAI&>(battle.Battle().Units.Get(0)),
         &grumm = const_cast<KSWardlineAI&>(battle.Battle().Units.Get(1));
    gnasher.SetHiTarget(&grumm);
    grumm.Buffs.BindBUFF(*battle.Battle().Tables.Skills.FindBuff(Silence), &gnasher, 1, 0);
    m_Game.Press(battle.Scene().ScreenPointOf(battle.Scene().ViewOf(&grumm)->GetModelHitPoint()));
    m_Game.WaitForText("Hint", WLLocalization::Get(1820001));
    m_Game.WaitFor("BuffTooltip/Name", 1);
    EXPECT_FALSE(m_Game.IsShown("Hint"));
}

TEST_F(SkillPanelTest, ALineNamesThePlayerWhoIsChoosing)
{
    BattleSession session = Practice({Gnasher}, {Gob});
    session.Setup.Players[1].IsAI = false;
    session.Setup.CommandTimeout = 5;
    session.Players[1].Name = "<b>Nova</b>";
    Enter(session);
    m_Game.WaitForText("Waiting/Text", Format(WLLocalization::Get(1600010005), "<b>Nova</b>"), 30);
    m_Game.Wait(0.5);
    m_Game.Shot("hud-waiting");
    m_Game.WaitUntilGone("Turn/Waiting", 10);
    m_Game.WaitFor("SkillPanel", 30);
    EXPECT_FALSE(m_Game.IsShown("Turn/Waiting"));
}

TEST_F(SkillPanelTest, HelpPanelsAndAutoHideItAndTheScoreFollowsToTheEnd)
{
    BattleSession session = Practice({Gnasher, Grumm, Vega}, {Gob, Sporg});
    session.Players[1].Name = "<size=90>Big</size>";
    WLBattle& battle = EnterTurn(session);
    EXPECT_FALSE(m_Game.WaitFor("Score/Opponent").Get<Label>()->Markup());
    EXPECT_FALSE(m_Game.IsShown("Hand"));
    EXPECT_FALSE(m_Game.IsShown("Score/Time"));

    battle.PlayCrownGet(Screen::Size() / 2.0f, 1);
    EXPECT_EQ(m_Game.WaitFor("Score/Flights").ChildCount(), 1u);
    m_Game.Wait(0.5);
    EXPECT_GT(m_Game.WaitFor("TheirBoard").Get<Group>()->Alpha(), 0.5f);
    EXPECT_LT(m_Game.WaitFor("OurBoard").Get<Group>()->Alpha(), 0.5f);

    for (const std::string panel : {"Info", "Types"}) {
        m_Game.Tap("Switches/" + panel);
        m_Game.WaitUntilGone("SkillPanel", 1);
        m_Game.Shot("hud-" + panel);
        if (panel == "Info")
            m_Game.TapAt({20, 900});
        else
            m_Game.Back();
        m_Game.WaitFor("SkillPanel", 1);
    }
    EXPECT_TRUE(m_Game.Message().empty());
    m_Game.Back();
    m_Game.WaitForMessage(); // Whether to leave.
    m_Game.Back();
    EXPECT_TRUE(m_Game.Message().empty());

    m_Game.Tap("Switches/Auto");
    m_Game.Frame();
    m_Game.WaitUntil(
        "a goal",
        [&] {
            EXPECT_FALSE(m_Game.IsShown("SkillPanel"));
            return battle.MainGoal() == 1;
        },
        120);
    m_Game.Wait(0.3);
    m_Game.Shot("hud-goal");
    m_Game.WaitForText("OurGoals/Count", "1", 2);
    m_Game.Wait(4);
    EXPECT_EQ(m_Game.WaitFor("Marks/Bars").ChildCount(), battle.Scene().UnitViews().size());

    battle.Pause(true);
    m_Game.Wait(1.5);
    for (const KSWardlineAI* const alive : battle.Battle().Units.AliveAIs()) {
        const KSWardlineAI& unit = *alive;
        if (unit.IsDead)
            continue;
        const Image& fill = *m_Game.WaitFor(Format("Bars/Unit{0}/HP/Fill", unit.SID)).Get<Image>();
        EXPECT_FLOAT_EQ(fill.Amount(), static_cast<float>(unit.HP.Current) / unit.HP.Maxmal);
    }
}

} // namespace
