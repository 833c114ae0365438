// Loading skills, their trigger conditions, their casts and their projectiles.
#include "simulation/units/skills/columns.h"
#include "tests/simulation/units/skills/skill_bench.h"

namespace {

using enum SKILL_TRIGGER;

class Casting : public SkillBench
{
protected:
    static constexpr int Hurt = 1; // an Effect: 100 damage

    Casting() { Effect(Hurt, "1 1 0 100"); }

    // Counts only the casts since the last call, because Events hands its entries out once.
    int Casts() { return static_cast<int>(Events(BattleEvent::Kind::SkillCast).size()); }

    // Gives a new unit Skill 1, which does nothing but count as cast.
    KSWardlineAI& WithTrigger(std::string_view trigger, const Fields& more = {})
    {
        Skill(1, trigger, "6", {}, more);
        Start();
        KSWardlineAI& unit = Spawn(Me);
        unit.Skills.CreateSkill(&SkillRow(1));
        return unit;
    }
};

TEST_F(Casting, TableErrorsNameTheirRow)
{
    Skill(1, "6", "4 4 1 wide 0 0 0", {});
    Skill(2, "11", "15", {77});
    Skill(3, "6", "7", {}, {{"TriggeredSkill", 4}});
    Skill(4, "6", "7", {}, {{"ComboSkill", 3}});
    Skill(5, "15 1", "14 1 2 0", {3}, {{"ExcludedCondID", "9"}});
    Effect(2, "28");
    Effect(3, "15");
    Buff(1, "22");
    Row("Projectile", 1, {{"Speed", 0.0}});
    Row("SkillScopeExcluded", 1, {{"ExcludedType", 3}, {"ExcludedPara1", "1"}});

    // The comparison is exact, so the order of the tables and rows counts too. Skill 2 has three
    // faults and gets three lines: one fault doesn't stop the reading of a row. Skills 3 and 4
    // lead to each other, one by TriggeredSkill and one by ComboSkill, and both are named. Effect
    // 3 passes by itself; the mismatch only shows in Skill 5, which joins it to a scope it can't
    // use.
    const std::vector<std::string> expected{
        "SkillScopeExcluded:1: its list of filters leads back to it",
        "Projectile:1: Speed is too low: it would never arrive",
        "Buff:1: KSWLBuff BuffData[1] BuffEffect[22] Miss...",
        "Effect:2: KSEffect EffectData[2] EffectType[28] Miss...",
        "Skill:1: ScopeCond3 \"wide\" is not a number",
        "Skill:2: KSUnitSkill SkillData[2] TiggerCond1[11] Miss...",
        "Skill:2: KSSkill SkillData[2] ScopeType[15] Miss...",
        "Skill:2: KSSkill Skill[2] Effect1ID[77] Miss...",
        "Skill:3: its TriggeredSkill or ComboSkill leads back to it",
        "Skill:4: its TriggeredSkill or ComboSkill leads back to it",
        "Skill:5: [KSSelfHPSkillCond::Initial] trigger condition 3 not found",
        "Skill:5: [KSSkillConditionScope::Initial] scope condition 4 not found",
        "Skill:5: [KSScopeExcludedDataCenter] CreateSkillScopeExcluded[9] Miss...",
        "Skill:5: Scope Type Not Match",
    };
    EXPECT_EQ(Compile(), expected);
}

TEST_F(Casting, ACommandIsReadyAfterItsActionsUnlessSilenced)
{
    Buff(1, "15");
    KSWardlineAI& unit = WithTrigger("13 1", {{"CD", 3.0}, {"Silenced", 1}});
    EXPECT_FALSE(unit.Skills.CheckCondition(TRIGGER_ACTION));
    // The 1 in the trigger is the wait before the first cast. The CD of 3 counts only after a
    // Reset, where one Calculate leaves 2 of 3.
    unit.Skills.Calculate();
    EXPECT_TRUE(unit.Skills.CheckCondition(TRIGGER_ACTION));

    unit.Skills.Reset(TRIGGER_ACTION);
    unit.Skills.Calculate();
    EXPECT_EQ(unit.Skills.Display(TRIGGER_ACTION).RemainCD, 2);
    EXPECT_FLOAT_EQ(unit.Skills.Display(TRIGGER_ACTION).Fraction, 2.f / 3);

    unit.Skills.Calculate(2);
    EXPECT_TRUE(unit.Skills.CheckCondition(TRIGGER_ACTION));
    Bind(unit, 1);
    EXPECT_FALSE(unit.Skills.CheckCondition(TRIGGER_ACTION));
}

TEST_F(Casting, AnInstantSkillIsCastOnceAndAPassiveOneByItsCount)
{
    KSWardlineAI& instant = WithTrigger("0 0");
    instant.Skills.CastSkill(TRIGGER_CD);
    EXPECT_EQ(Casts(), 1);
    EXPECT_FALSE(instant.Skills.GetSkill(TRIGGER_CD));

    KSWardlineAI& passive = WithTrigger("0 2");
    for (int action = 0; action < 7; ++action) {
        // With a count of 2 the casts fall on actions 2, 4 and 6, so seven actions give three.
        passive.Skills.Calculate();
        passive.Skills.CastSkill(TRIGGER_CD);
    }
    EXPECT_EQ(Casts(), 3);
}

TEST_F(Casting, AKillSkillThatFindsNobodyInRangeWaitsForTheNextKill)
{
    KSWardlineAI& unit = WithTrigger("5 3 1 2 4");
    std::string casts;
    // The skill is due with every third kill. The third finds nobody in range and keeps its claim,
    // so kill 4 casts once an enemy stands there. That uses three kills of the four, and with the
    // one left over kill 6 is due again.
    for (int kill = 1; kill <= 6; ++kill) {
        if (kill == 4)
            Spawn(Enemy, {0, 0, 2});
        unit.GetLastHit();
        casts += std::to_string(Casts());
    }
    EXPECT_EQ(casts, "000101");
}

TEST_F(Casting, ConditionsFireWhenTheirColumnsSaySo)
{
    Buff(1, "0");
    Buff(2, "0", {{"BuffType", 3}});
    using Act = std::function<void(KSWardlineAI&)>;
    // The unit has 1000 health. A hit of 494 leaves 50.6 %, which rounds to 51 and misses the
    // limit of 50. The absolute limit is strict: 700 leaves exactly 300 and casts nothing, 701
    // leaves 299 and does.
    const auto hit = [](int damage) -> Act {
        return [=](KSWardlineAI& unit) { unit.UnderAttack(nullptr, damage, true); };
    };
    const auto walk = [](double seconds) -> Act {
        return [=](KSWardlineAI& unit) {
            unit.MoveTime = FInt32(seconds);
            unit.Skills.CastSkill(TRIGGER_MOVE);
        };
    };
    // The unit with the skill receives the buff here, while in binds it is the source and a new
    // enemy receives it. The number is captured by value, since the parameter is gone when the
    // returned function runs.
    const auto bound = [&](int buff) -> Act { return [this, buff](KSWardlineAI& unit) { Bind(unit, buff); }; };
    const auto binds = [&](int buff) -> Act {
        return [this, buff](KSWardlineAI& unit) { Bind(Spawn(Enemy), buff, &unit); };
    };
    // Three enemies stand within the range of 4 and one at 5 outside it. Kind 1 leaves out the
    // flier and finds two, so it holds for 2 and not for 3; kind 3 counts all three. Only one
    // carries Buff 1, so "0 1 1" casts and "0 1 2" doesn't.
    const Act amongEnemies = [&](KSWardlineAI& unit) {
        Bind(Spawn(Enemy, {0, 0, 1}), 1);
        Spawn(Enemy, {0, 0, 2});
        Spawn(Enemy, {0, 0, 2}, Flier);
        Spawn(Enemy, {0, 0, 5});
        unit.Skills.CastSkill(TRIGGER_AREA_CHECK);
    };
    // No frame passes between the fifteen, and only 10 of them lead to a cast.
    const Act manyCriticals = [](KSWardlineAI& unit) {
        for (int i = 0; i < 15; ++i)
            unit.Skills.TriggerAttackResultSkill({.IsCritical = true});
    };
    const struct
    {
        const char* Trigger;
        Act Event;
        int Casts;
    } cases[] = {
        {"1 2", walk(1.9), 0},
        {"1 2", walk(2), 1},
        {"2 0", hit(1000), 1},
        {"2 1", hit(1000), 0}, // only as a passenger
        {"4 3 4 1 2", amongEnemies, 1},
        {"4 3 4 1 3", amongEnemies, 0},
        {"4 3 4 3 3", amongEnemies, 1},
        {"4 3 4 2 -1", amongEnemies, 0},
        {"4 0.25 4 3 -1", amongEnemies, 1},
        {"4 3 4 0 1 1", amongEnemies, 1},
        {"4 3 4 0 1 2", amongEnemies, 0},
        {"15 1 1 50", hit(494), 0},
        {"15 1 1 50", hit(495), 1}, // 50.5 % counts as 50
        {"15 0 0 300", hit(700), 0},
        {"15 0 0 300", hit(701), 1},
        {"16 0", manyCriticals, 10},
        {"16 0", binds(1), 0},
        {"16 1 1 2", binds(2), 1},
        {"16 1 0 2", binds(1), 0},
        {"17 1 3 0", bound(2), 1},
        {"17 1 3 0", bound(1), 0},
        {"17 1 2 0", bound(1), 1},
    };
    for (const auto& test : cases) {
        test.Event(WithTrigger(test.Trigger));
        EXPECT_EQ(Casts(), test.Casts) << test.Trigger;
    }
}

TEST_F(Casting, ACooldownConditionFiresAfterItsDelayAndThenByItsPeriod)
{
    struct Case
    {
        const char* Columns;
        double CD;
        std::vector<int> Frames;
        bool IsKept;
    };
    // An enemy comes into range in frame 20.
    for (const Case& test : {Case{"3 0.25 0", 0.5, {8, 24, 40}, true}, Case{"3 0.25 1 2 4", 0.5, {20, 36}, true},
                             Case{"3 0.25 0", 3600, {8}, false}})
    {
        Skill(50, test.Columns, "6", {}, {{"CD", test.CD}, {"TiggerProb", 10000}});
        Start();
        std::vector<std::string> faults;
        // Builds the condition straight from the columns and gives it a state of its own, so that
        // Check can be asked frame by frame.
        Columns columns(Get<CoreObjects::Skill>(50), "TiggerCond", m_Tables->Skills, faults);
        const KSSkillTriggerCond condition = KSCDSkillCond(columns);
        KSWardlineAI& unit = Spawn(Me);
        KSUnitSkill& skill = Give(unit, 50);
        TriggerState state;
        std::vector<int> frames;
        // 0.25 s are 8 frames and 0.5 s are 16, so the first case fires in 8, 24 and 40. In the
        // second the delay has run out before frame 20, so the skill fires as soon as the enemy is
        // there and again 16 frames later. With a CD of 3600 it fires once and the unit loses the
        // skill.
        for (int frame = 1; frame <= 40; ++frame) {
            if (frame == 20)
                Spawn(Enemy, {1, 0, 0});
            if (condition.Check(skill, state))
                frames.push_back(frame);
        }
        EXPECT_EQ(frames, test.Frames) << test.Columns;
        EXPECT_EQ(unit.Skills.GetSkill(SkillRow(50)) != nullptr, test.IsKept);
    }
}

TEST_F(Casting, ASkillThatHealsAtLowHealthDoesNotTriggerItself)
{
    Effect(2, "27 1 0 10");
    Skill(1, "15 1 1 50", "0", {2}, {{"CD", 3.0}});
    Start();
    KSWardlineAI& unit = Spawn(Me);
    Give(unit, 1);
    unit.UnderAttack(nullptr, 800, true);
    // The hit leaves 200 and one cast adds 10. At 210 the health is still under half, so a heal
    // that set off the skill again would show as 220 or more.
    EXPECT_EQ(unit.HP.Current, 210);
}

TEST_F(Casting, SkillsThatTriggerThemselvesTerminate)
{
    // Triggers Skill 2 twice, each time for certain, so the casts double from level to level.
    // Exactly MaxNestedCasts are still expected, so the limit counts the casts of a whole chain
    // and not its depth.
    Effect(2, "14 2 10000 2 10000");
    Row("Projectile", 1, {{"Speed", 100.0}});
    Skill(1, "13", "0", {}, {{"TriggeredSkill", 1}});
    Skill(2, "13", "13 1", {2});
    Skill(3, "13", "13 1", {}, {{"TriggeredSkill", 3}, {"ProjectileID", 1}, {"ProjectileType", 1}});
    Start();
    KSWardlineAI& unit = Spawn(Me);
    Spawn(Me);
    // Skill 1 comes again at the end to show that finished chains give their count back.
    for (const int skill : {1, 2, 1}) {
        Cast(unit, skill);
        EXPECT_EQ(Casts(), SkillRuntime::MaxNestedCasts) << skill;
    }
    Cast(unit, 3);
    // Skill 3 goes on through projectiles that land in later frames, so here the number in flight
    // is what must stay bounded.
    Run(40);
    EXPECT_LE(m_Battle->Skills.Projectiles().size(), SkillRuntime::MaxProjectiles);
}

TEST_F(Casting, AHomingShotIsPredictedAndLandsAfterItsCasterIsGone)
{
    Row("Projectile", 1, {{"Speed", 1.0}});
    Skill(1, "6", "7", {Hurt}, {{"ProjectileID", 1}, {"ProjectileType", 2}});
    Start();
    KSWardlineAI& caster = Spawn(Me);
    KSWardlineAI& target = Spawn(Enemy, {0, 0, 4});
    Cast(caster, 1);
    EXPECT_EQ(Casts(), 0) << "it has no target";

    caster.SetTarget(&target);
    Cast(caster, 1);
    EXPECT_EQ(target.PredictHp(), 900);
    caster.UnderAttack(nullptr, 1000, true);
    // Four units at a speed of 1 take 128 frames: two frames before that nothing has landed, and
    // four after it the damage is there.
    Run(4 * 32 - 2);
    ASSERT_FALSE(caster.Exists());
    EXPECT_EQ(target.HP.Current, 1000);
    Run(6);
    EXPECT_EQ(target.HP.Current, 900);
    // Still 900 and not 800: the damage predicted at launch is settled when the shot lands.
    EXPECT_EQ(target.PredictHp(), 900);
    EXPECT_TRUE(m_Battle->Skills.Projectiles().empty());
}

TEST_F(Casting, EachKindOfFlightHitsItsOwnTargets)
{
    Row("Projectile", 1, {{"Speed", 8.0}});
    // Passes its target at 2, hits the next enemy at 4 and ends after 5 units.
    Row("Projectile", 2, {{"Speed", 8.0}, {"Type", 1}, {"Para1", 5.0}, {"Para2", 1.0}});
    // Flies 9 units out and back to the caster, so it ends at 0. It passes the units in line
    // twice, yet hurts each once.
    Row("Projectile", 3, {{"Speed", 8.0}, {"Type", 2}, {"Para1", 9.0}, {"Para2", 1.0}});
    const struct
    {
        const char* Scope;
        int Projectile;
        int Aim;
        std::vector<int> Damage; // of the enemies at 2, 4 and 8, and of one aside
        double EndsAt;
        // A 1 makes the skill call itself on landing: the shot goes from 2 to 4 to 8, and the
        // enemy aside is out of its reach.
        int Triggered = 0;
    } cases[] = {
        {"13 3", 1, 1, {100, 100, 100, 100}, 8},
        {"4 4 1 2 0 0 0", 1, 0, {100, 100, 0, 0}, 2},
        {"7", 2, 2, {100, 100, 0, 0}, 5},
        {"7", 3, 2, {100, 100, 100, 0}, 0},
        {"5 4 3 4 0", 1, 1, {100, 100, 100, 0}, 8, 1},
    };
    for (const auto& test : cases) {
        Skill(1, "6", test.Scope, {Hurt},
              {{"ProjectileID", test.Projectile}, {"ProjectileType", test.Aim}, {"TriggeredSkill", test.Triggered}});
        Start();
        KSWardlineAI& caster = Spawn(Me);
        const UnitList enemies{&Spawn(Enemy, {0, 0, 2}), &Spawn(Enemy, {0, 0, 4}), &Spawn(Enemy, {0, 0, 8}),
                               &Spawn(Enemy, {7, 0, 0})};
        caster.SetTarget(enemies[0]);
        Cast(caster, 1);
        // The longest flight, 9 units out and 9 back at a speed of 8, takes 72 frames.
        Run(100);

        std::vector<int> damage;
        for (const KSWardlineAI* const enemy : enemies)
            damage.push_back(1000 - enemy->HP.Current);
        EXPECT_EQ(damage, test.Damage) << test.Scope;
        const std::vector<BattleEvent> arrivals = Events(BattleEvent::Kind::ProjectileArrived);
        ASSERT_FALSE(arrivals.empty());
        EXPECT_NEAR(arrivals.back().Position.z.ToDouble(), test.EndsAt, 0.01) << test.Scope;
    }
}

TEST_F(Casting, ABounceStartsWhereTheLastOneLanded)
{
    Row("Projectile", 1, {{"Speed", 8.0}});
    Skill(1, "13", "5 4 2 5 0", {Hurt}, {{"ProjectileID", 1}, {"ProjectileType", 1}, {"TriggeredSkill", 1}});
    Start();
    KSWardlineAI& caster = Spawn(Me);
    Spawn(Enemy, {0, 0, 2});
    Spawn(Enemy, {0, 0, 4});
    // The second chain must hit both enemies again, so what a chain has hit is remembered for that
    // chain alone.
    for (int chain = 0; chain < 2; ++chain) {
        Cast(caster, 1);
        Run(40);
        const std::vector<BattleEvent> launches = Events(BattleEvent::Kind::ProjectileLaunched);
        ASSERT_EQ(launches.size(), 2u);
        EXPECT_EQ(launches[0].Position, FVector3::Zero);
        EXPECT_EQ(launches[1].Position, (FVector3{0, 0, 2}));
    }
}

TEST_F(Casting, ACardCastsItsSpecialSkillsWhoseConditionsHoldAtItsCell)
{
    Skill(1, "0", "4 4 1 1 0 0 0", {Hurt}, {{"SkillType", 0}});
    // Its condition needs two enemies near the cell. The first cast therefore deals the 100 of
    // Skill 1 alone, the second 100 from each skill: 900, then 700.
    Skill(2, "1 1 4 1 2", "4 4 1 1 0 0 0", {Hurt}, {{"SkillType", 0}});
    Row("Card", 10, {{"Type", 4}, {"CallID", 1}, {"SpecialSkillID", "2"}, {"MaxLV", 5}});
    m_Setup.Players[0].Deck = {{Dummy, 1}, {10, 1}};
    Start();
    const DeckCard& card = *m_Battle->Cards.GetPlayerCards(Me).FindCard(10);
    const KSWardlineAI& enemy = Spawn(Enemy, {5, 0, 5});
    m_Battle->Skills.CastCard(Me, card, {5, 0, 5});
    EXPECT_EQ(enemy.HP.Current, 900);
    Spawn(Enemy, {5, 0, 5});
    m_Battle->Skills.CastCard(Me, card, {5, 0, 5});
    EXPECT_EQ(enemy.HP.Current, 700);
}

} // namespace
