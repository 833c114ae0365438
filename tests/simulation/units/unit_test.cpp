/*
 * Checks single units of a battle: health by level, the damage formula, predicted hits, death, the
 * lists units are filed in and the refusal of bad unit data. A battle test writes its table rows
 * first, then calls Start and spawns its units, and drives them by direct calls or through Run,
 * which lets battle time pass. The data test compiles its rows and starts no battle. Unless a row
 * says otherwise, the expected numbers rest on a unit with 1000 HP at level 1.
 */
#include "tests/simulation/battle_bench.h"

using Units = BattleBench;

TEST_F(Units, HPGrowsWithTheLevel)
{
    // Growth compounds and is rounded: level 3 has 1000 * 1.1^2 = 1210 HP and level 9 has 1000 *
    // 1.1^8 = 2143.59, so 2144. Linear growth would give 1800.
    Unit(Dummy, {{"HpMultiplier", 0.1}});
    Start();
    for (const auto& [level, hp] : {std::pair(1, 1000), {3, 1210}, {9, 2144}})
        EXPECT_EQ(Spawn(Me, {}, Dummy, level).HP.Current, hp);
}

TEST_F(Units, DamageGoesThroughAdvantageCriticalHitAndDefence)
{
    // Sub type 4 against the victim's type and a critical hit each multiply by 1.5. A critical
    // half goes to the even number: 7 gives 10.5, then 10, but 9 gives 13.5, then 14. Defence
    // takes its percentage and the fraction is cut: 1 * 0.99 gives 0, and 100 * 1.5 * 1.5 * 0.5 =
    // 112.5 gives 112. Negative damage must not heal, and INT32_MAX must not wrap round when
    // multiplied.
    const struct
    {
        int SubType;
        double Critical;
        double Defence;
        int Damage;
        int Lost;
    } cases[] = {{0, 0, 25, 7, 5},    {0, 0, 1, 1, 0},
                 {0, 0, 100, 900, 0}, {4, 0, 0, 7, 10},
                 {1, 0, 0, 7, 7},     {0, 100, 0, 7, 10},
                 {0, 100, 0, 9, 14},  {4, 100, 50, 100, 112},
                 {0, 0, 150, -50, 0}, {4, 100, 0, INT32_MAX, 1000}};
    for (const auto& [subType, critical, defence, damage, lost] : cases) {
        Unit(14, {{"SubType", subType}, {"Critical", critical}});
        Unit(15, {{"Defence", defence}});
        Start();
        KSWardlineAI& victim = Spawn(Enemy, {}, 15);
        victim.UnderAttack(&Spawn(Me, {}, 14), damage, false);
        EXPECT_EQ(1000 - victim.HP.Current, lost) << damage;
    }
}

TEST_F(Units, CriticalHitsComeAtTheirRateAndLeaveTheFirstGeneratorAlone)
{
    Unit(14, {{"Critical", 25.0}, {"MinHP", 100000}});
    Start();
    KSWardlineAI& unit = Spawn(Me, {}, 14);
    // A copy, which keeps the state from before the hits. If both give the same next number, the
    // hits drew none from the battle's generator.
    KSRandom before = m_Battle->Random;
    for (int hit = 0; hit < 4000; ++hit)
        unit.UnderAttack(&unit, 2, false);
    // A critical hit takes 3 instead of 2, so 4000 hits at 25% take about 8000 + 1000. The margin
    // of 100 is more than three standard deviations (about 27 each).
    EXPECT_NEAR(100000 - unit.HP.Current, 2 * 4000 + 1000, 100);
    EXPECT_EQ(m_Battle->Random.Next(), before.Next());
}

TEST_F(Units, APredictedHitHidesItsVictimUntilItLandsOrExpires)
{
    Start();
    KSWardlineAI& attacker = Spawn(Me);
    KSWardlineAI& victim = Spawn(Enemy);
    victim.UnderLockOn(&attacker, 500);
    victim.UnderLockOn(&attacker, 500);
    EXPECT_FALSE(victim.IsCanBeTarget());
    // The two predictions use up all 1000 HP. This hit takes 500 and settles one of them, so 500
    // HP less the other 500 leaves 0, until that one lapses at the 64th step.
    victim.UnderAttack(&attacker, 500, false);
    EXPECT_EQ(victim.PredictHp(), 0);
    Run(63);
    EXPECT_FALSE(victim.IsCanBeTarget());
    Run(1);
    EXPECT_EQ(victim.PredictHp(), 500);
    victim.RecoveryHP(-100);
    EXPECT_EQ(victim.PredictHp(), 400);
    victim.RecoveryHP(5000);
    EXPECT_EQ(victim.PredictHp(), 1000);
}

TEST_F(Units, ADeadUnitDiesOnceAndIsRemovedInSteps)
{
    Start();
    KSWardlineAI& attacker = Spawn(Me);
    KSWardlineAI& victim = Spawn(Enemy);
    attacker.SetTarget(&victim);
    Run(1);
    victim.IsGuideCheat = true;
    victim.UnderAttack(&attacker, 5000, false);
    EXPECT_EQ(victim.HP.Current, 1);
    victim.IsGuideCheat = false;
    // With 1 HP left this hit kills. The calls after it reach a dead unit and must neither count a
    // second kill nor revive it.
    victim.UnderAttack(&attacker, 1, false);
    victim.UnderAttack(&attacker, 1, false);
    victim.RecoveryHP(100);
    victim.PushBack(FVector3::Back, 1);
    EXPECT_EQ(attacker.TotalKillCount, 1);
    EXPECT_EQ(victim.HP.Current, 0);
    EXPECT_EQ(victim.State(), StateID::DEATH);
    EXPECT_EQ(m_Battle->Units.GetAlives(1), 0);

    Run(6);
    EXPECT_TRUE(Events(Kind::UnitHidden).empty());
    Run(1);
    EXPECT_EQ(Events(Kind::UnitHidden).size(), 1u);
    // 7 steps have passed since the death, so the target is dropped at step 71 in all.
    EXPECT_EQ(RunUntil([&] { return !attacker.Target(); }), 71 - 7);
    EXPECT_FALSE(m_Battle->Units.HasDeathAI());
}

TEST_F(Units, ListsHoldTheNewestFirstAndOddKindsAreFiledSafely)
{
    using namespace KSGlobalEnum;
    Unit(14, {{"FlyUnit", 2}});
    Unit(15, {{"UnitType", 99}});
    Start();
    KSWardlineAI& first = Spawn(Me);
    KSWardlineAI& burrowed = Spawn(Me, {}, 14);
    Spawn(Me, {}, 15).UnderAttack(nullptr, 1000, true);
    KSWLAIManager& units = m_Battle->Units;
    EXPECT_EQ(units.OfType(0, UNIT_TYPE::ARMY), (UnitList{&burrowed, &first}));
    // Filing a unit again moves it to the front and leaves no second entry.
    units.AddAIToMap(first, 6);
    EXPECT_EQ(units.OfType(0, UNIT_TYPE::ARMY), (UnitList{&first, &burrowed}));
    EXPECT_EQ(std::ranges::count(units.OfMoveType(0, UNIT_MOVE_TYPE::GROUND), &burrowed), 0);
}

TEST_F(Units, EventsListTheUnitsThatACameraHidesAndASpellHits)
{
    Start();
    const KSWardlineAI *attacker = &Spawn(Me), *ally = &Spawn(Me), *bystander = &Spawn(Enemy, {4, 0, 0});
    const UnitList targets{&Spawn(Enemy, {2, 0, 0})};
    using Found = std::vector<const KSWardlineAI*>;
    const Found hidden[] = {{ally, bystander}, {}, {ally}, {bystander}};
    for (int mode = 0; mode < 4; ++mode)
        EXPECT_EQ(m_Battle->Units.UnitsHiddenBy(*attacker, targets, mode), hidden[mode]);
    // The radius is 1.5, yet the unit at x = 2 is found; the one at x = 4 is not.
    EXPECT_EQ(m_Battle->Units.UnitInSkillRange(1, {}, FInt32(1.5)), Found{targets[0]});
}

TEST_F(Units, DataThatCouldStallABattleIsRefusedWithItsRow)
{
    const struct
    {
        Fields Unit;
        std::string Clips;
        std::string Fault;
    } cases[] = {
        {{{"DisplayedSkill1", Smash}}, "ATTACK1=1@0.5 ATTACK2=1@0.5", "it has no attack skill"},
        {{}, "ATTACK1=1@0.5", "the clip 'ATTACK2' has no length"},
        {{}, "ATTACK1=1 ATTACK2=1@0.5", "the clip 'ATTACK1' has no hit time"},
        {{}, "ATTACK1=1@0.5,1.1 ATTACK2=1@0.5", "a hit time lies beyond the clip 'ATTACK1'"},
        {{}, "ATTACK1=x", "UnitLogic:203: 'x' is no number"},
        {{{"Logics", "basic"}}, "", "its logics lack the state SEARCH_MOVE"},
        {{{"Logics", "basic tower"}}, "", "its logics lack the state WAITING_ATTACK"},
        {{{"Logics", "basic comand"}}, "", "no UnitLogic is of the set 'comand'"},
    };
    for (const auto& [fields, clips, fault] : cases) {
        Unit(14, {{"Logics", "basic command"}});
        // Overrides fields of the row above, so that one fault is left to report. A clip reads
        // name=length@hit times.
        Row("Unit", 14, fields);
        Row("UnitBody", 14, {{"Clips", clips}});
        EXPECT_EQ(Compile(), std::vector{"Unit:14: " + fault});
        EXPECT_FALSE(m_Tables->FindUnit(14));
    }
}
