// How buffs stack, age and end, and what each kind does to its carrier.
#include "tests/simulation/units/skills/skill_bench.h"

namespace {

class Buffs : public SkillBench
{
protected:
    KSWardlineAI& Carrier(std::initializer_list<int> buffs, int level = 1)
    {
        // Start comes first, so a test writes its rows before it calls this, and each call gives a
        // carrier in a battle of its own.
        Start();
        KSWardlineAI& unit = Spawn(Me, {}, Dummy, level);
        for (const int buff : buffs)
            Bind(unit, buff);
        return unit;
    }

    // How often something must happen until the unit's first buff expires; 0: never.
    static int TimesUntilOver(KSWardlineAI& unit, const std::function<void()>& event)
    {
        const KSWLBuff& buff = *unit.Buffs.List().at(0);
        // The limit lies far above the largest count expected here, 54 frames, so a result of 0
        // can't be a buff that is just slow.
        for (int times = 1; times <= 400; ++times) {
            event();
            if (buff.Dissolve())
                return times;
        }
        return 0;
    }
};

TEST_F(Buffs, ValuesFollowTheirColumnsAndTheCardsLevel)
{
    // Shares are in ten-thousandths: 2000 turns 150 into 180. At level 3, 100 growing by 0.1 a
    // level gives 100 * 1.1 * 1.1 = 121, hence 271. The fourth row runs from 10 at level 1 to 21
    // at level 9, so level 5 lies halfway at 15.5, and 165.5 is rounded to 166.
    const struct
    {
        const char* Columns;
        int Level; // of 9
        int Attack;
    } attacks[] = {{"5 0 1 2000", 1, 180},  {"5 0 0 20", 1, 170},     {"5 1 2 100 0.1", 3, 271},
                   {"5 1 0 10 21", 5, 166}, {"5 1 1 0 -10000", 9, 0}, {"5 2 0 20", 1, 150}};
    for (const auto& test : attacks) {
        Buff(1, test.Columns);
        EXPECT_EQ(Carrier({1}, test.Level).Buffs.GetFinalAttack(150), test.Attack) << test.Columns;
    }

    using enum BUFF_EFFECT;
    for (const BUFF_EFFECT effect : {MOVE_SPEED, ATK_SPEED, ATK_RANGE, DEFENCE, CRITICAL, CRITICAL_COE}) {
        Buff(1, Format("{0} 0 0 1.5", static_cast<int>(effect)));
        Buff(2, Format("{0} 0 1 -5000", static_cast<int>(effect)));
        const BuffHost& buffs = Carrier({1, 2}).Buffs;
        // The share is taken from the base and not from the base plus the flat part: 4 + 1.5 - 4 *
        // 0.5 = 3.5, where (4 + 1.5) * 0.5 would be 2.75.
        EXPECT_EQ(buffs.Final(effect, 4), FInt32(3.5));
        EXPECT_EQ(buffs.Final(effect == DEFENCE ? CRITICAL : DEFENCE, 4), 4);
    }
}

TEST_F(Buffs, TheRuleOfTheNewBuffDecidesHowItStacks)
{
    // One second is 32 frames, of which 10 have passed when the second buff arrives, so 22 are
    // left. Rule 0 keeps both side by side, rule 1 leaves one with a full 32 frames, rule 2 turns
    // the new one away, and rule 3 adds up values and times: 10 + 10 attack and 22 + 32 = 54
    // frames.
    const struct
    {
        int Rule;
        int Attack;
        int FramesLeft;
    } cases[] = {{0, 120, 22}, {1, 110, 32}, {2, 110, 22}, {3, 120, 54}};
    for (const auto& test : cases) {
        Buff(1, "5 0 0 10", {{"BuffRule", test.Rule}, {"MinDurationTime", 1.0}});
        KSWardlineAI& unit = Carrier({1});
        for (int frame = 0; frame < 10; ++frame)
            unit.Buffs.DoBuffFrame();
        Bind(unit, 1);
        EXPECT_EQ(unit.Buffs.GetFinalAttack(100), test.Attack) << test.Rule;
        EXPECT_EQ(Events(BattleEvent::Kind::BuffRefused).size(), test.Rule == 2 ? 1u : 0u);
        EXPECT_EQ(TimesUntilOver(unit, [&] { unit.Buffs.DoBuffFrame(); }), test.FramesLeft) << test.Rule;
    }
}

TEST_F(Buffs, EachCancelConditionCountsOnlyItsOwnEvents)
{
    // The index of an event is the BuffCancel2 type that counts it. The last one, a mere frame,
    // belongs to no case and must end none of the buffs.
    const std::function<void(KSWardlineAI&)> events[] = {
        [](KSWardlineAI& unit) { unit.Buffs.DoBuff(); },
        [](KSWardlineAI& unit) { unit.Skills.CastSkill(SKILL_TRIGGER::TRIGGER_ATTACK); },
        [](KSWardlineAI& unit) { unit.UnderAttack(nullptr, 1, false); },
        [](KSWardlineAI& unit) { unit.PushBack(FVector3::Forward, 1); },
        [](KSWardlineAI& unit) { unit.Buffs.DoBuffFrame(); },
    };
    const struct
    {
        int Type;
        const char* Columns;
        int Times;
    } cases[] = {{0, "3", 3}, {1, "0 2", 2}, {1, "1 2 5", 4}, {2, "0 5", 5}, {3, "0 1", 1}};
    for (const auto& test : cases) {
        Buff(1, "0", {{"BuffCancel2", std::to_string(test.Type)}});
        Numbered("Buff", 1, "", "Cancel2Cond", test.Columns);
        for (int event = 0; event < std::ssize(events); ++event) {
            // A new carrier for each event keeps the counts apart. It has level 5, so the columns
            // "1 2 5" lie halfway between 2 and 5, and 3.5 is rounded to 4 casts.
            KSWardlineAI& unit = Carrier({1}, 5);
            EXPECT_EQ(TimesUntilOver(unit, [&] { events[event](unit); }), event == test.Type ? test.Times : 0)
                << test.Columns << ", event " << event;
        }
    }
}

TEST_F(Buffs, TheTooltipCountsDownToTheLastAction)
{
    Buff(1, "0", {{"BuffCancel1", "0"}, {"Cancel1Cond1", "3"}});
    BuffHost& buffs = Carrier({1}).Buffs;
    // The number shown is what is left after the coming action. At 0 Hide is already true while
    // the buff is still listed; the DoBuff that follows takes it out.
    for (const int left : {2, 1, 0}) {
        buffs.HideBuffIcon();
        EXPECT_EQ(buffs.List().at(0)->GetAIAction(), left);
        EXPECT_EQ(buffs.List().at(0)->Hide(), left == 0);
        buffs.DoBuff();
    }
    EXPECT_TRUE(buffs.List().empty());
}

TEST_F(Buffs, ARemovedBuffHasNoEffectAndEndsWithTheFrame)
{
    Buff(1, "5 0 0 100");
    KSWardlineAI& unit = Carrier({1});
    EXPECT_EQ(unit.Buffs.GetFinalAttack(50), 150);
    unit.Buffs.RemoveBuff(BUFF_TYPE::REMOVABLE_BUFF, "");
    EXPECT_EQ(unit.Buffs.GetFinalAttack(50), 50);
    EXPECT_TRUE(Events(BattleEvent::Kind::BuffEnded).empty());
    Run(1);
    EXPECT_EQ(Events(BattleEvent::Kind::BuffEnded).size(), 1u);
}

TEST_F(Buffs, ImmunityComesBeforeShieldsAndShieldsBreakInOrder)
{
    Buff(1, "2 0 0 100");
    Buff(2, "2 0 1 500");
    Buff(3, "3 0", {{"BuffCancel1", "2"}, {"Cancel1Cond1", "0"}, {"Cancel1Cond2", "2"}});
    KSWardlineAI& unit = Carrier({1, 2, 3});
    std::vector<std::pair<int, int>> shieldAndHP;
    // The immunity lasts for two hits and takes both 500s whole. The shields hold 100 and 5 % of
    // 1000 health, 150 together. After the 30, the hit of 80 is more than the first shield has
    // left and goes on into the second; the last 50 meets 40 points, so 10 reach the health.
    for (const int damage : {500, 500, 30, 80, 50}) {
        unit.UnderAttack(nullptr, damage, false);
        shieldAndHP.emplace_back(unit.Buffs.ShieldPoints().Current, unit.HP.Current);
    }
    EXPECT_EQ(shieldAndHP,
              (std::vector<std::pair<int, int>>{{150, 1000}, {150, 1000}, {120, 1000}, {40, 1000}, {0, 990}}));
    EXPECT_FALSE(unit.Buffs.HasBuffWithType(BUFF_EFFECT::SHIELD));
}

TEST_F(Buffs, ShieldsThatStackGrowUpToTheFullHealth)
{
    Buff(1, "2 0 0 600", {{"BuffRule", 3}});
    EXPECT_EQ(Carrier({1, 1}).Buffs.ShieldPoints().Current, 1000);
}

TEST_F(Buffs, ImmunityRemovesAndRefusesWhatItCovers)
{
    for (int type = 0; type <= 5; ++type)
        Buff(10 + type, "0", {{"BuffType", type}, {"BuffClass", type < 2 ? "good" : "bad"}});
    for (const auto& [columns, left] :
         {std::pair("3 0", "012345"), std::pair("3 1", "01245"), std::pair("3 2", "01245"), std::pair("3 3 bad", "012"),
          std::pair("3 4", "02345")})
    {
        Buff(1, columns, {{"BuffType", 0}});
        // Both orders must end alike: bound first, the immunity refuses what comes; bound last, it
        // removes what is there. It has type 0 itself, which none of the columns remove.
        for (const bool immuneFirst : {true, false}) {
            const KSWardlineAI& unit =
                immuneFirst ? Carrier({1, 10, 11, 12, 13, 14, 15}) : Carrier({10, 11, 12, 13, 14, 15, 1});
            std::string types;
            for (int type = 0; type <= 5; ++type)
                types += unit.Buffs.HasBuff(10 + type) ? std::to_string(type) : "";
            EXPECT_EQ(types, left) << columns;
        }
    }
}

TEST_F(Buffs, MaxHPTakesBackExactlyWhatItGave)
{
    Buff(1, "8 0 1 2000", {{"BuffRule", 3}});
    Buff(2, "8 0 0 -300");
    KSWardlineAI& unit = Carrier({2});
    unit.HP.Current = 500;
    // The flat -300 has left the maximum at 1000. The share raises current and maximal health
    // alike, 500 to 600 and 1000 to 1200, and the second time it works on the raised values: 600 *
    // 1.2 = 720 and 1200 * 1.2 = 1440.
    Bind(unit, 1);
    EXPECT_EQ(std::pair(unit.HP.Current, unit.HP.Maxmal), std::pair(600, 1200));
    Bind(unit, 1);
    EXPECT_EQ(std::pair(unit.HP.Current, unit.HP.Maxmal), std::pair(720, 1440));
    unit.Buffs.RemoveAllBuff();
    // All 440 points go from the maximum, while the current health stays, as 720 still fits below
    // 1000.
    EXPECT_EQ(std::pair(unit.HP.Current, unit.HP.Maxmal), std::pair(720, 1000));
}

TEST_F(Buffs, DamageOverTimeTicksByItsIntervalAndMayKill)
{
    Buff(1, "9 0 0 -400", {{"Interval", 0.5}});
    Buff(2, "0", {{"EndTriggeredSkill", 1}});
    Skill(1, "14", "6", {});
    KSWardlineAI& unit = Carrier({1, 2});
    for (int frame = 1; frame <= 48; ++frame) {
        // Half a second is 16 frames, so the ticks fall in frames 16, 32 and 48 and leave 600, 200
        // and nothing. The check precedes the frame, hence frame - 1.
        EXPECT_EQ(unit.HP.Current, 1000 - (frame - 1) / 16 * 400);
        unit.Buffs.DoBuffFrame();
    }
    EXPECT_TRUE(unit.IsDead);
    EXPECT_TRUE(unit.Buffs.List().empty());
    EXPECT_EQ(Events(BattleEvent::Kind::SkillCast).size(), 1u) << "the end skill of the other buff";
}

TEST_F(Buffs, ALentSkillGoesWithItsLastLoanAndNeverTakesAnOwnOne)
{
    Skill(1, "5", "6", {});
    Buff(1, "16 1 10000", {{"MinDurationTime", 0.0}});
    Buff(2, "16 1 10000");
    for (const bool owned : {true, false}) {
        KSWardlineAI& unit = Carrier({});
        if (owned)
            Give(unit, 1);
        // Two buffs lend the same skill, so one loan that ends must not take it while the other
        // runs.
        Bind(unit, 1);
        Bind(unit, 2);
        unit.Buffs.DoBuff();
        EXPECT_TRUE(unit.Skills.GetSkill(SkillRow(1)));
        unit.Buffs.RemoveAllBuff();
        EXPECT_EQ(unit.Skills.GetSkill(SkillRow(1)) != nullptr, owned);
    }
}

TEST_F(Buffs, NearToFarReplacesRangeAndAttack)
{
    Skill(1, "6", "6", {});
    Buff(1, "7 0 1 5000");
    Buff(2, "17 6 1");
    KSWardlineAI& unit = Carrier({1, 2});
    // The 6 of Buff 2 takes the place of the base 1 before the share is added: 6 * 1.5 = 9.
    EXPECT_EQ(unit.Buffs.Final(BUFF_EFFECT::ATK_RANGE, 1), 9);
    EXPECT_EQ(unit.Buffs.HasRangeBuff(), &SkillRow(1));
    unit.Buffs.RemoveAllBuff();
    EXPECT_FALSE(unit.Skills.GetSkill(SkillRow(1)));
}

TEST_F(Buffs, TheLastFreezeThawsAndTheLastTauntCounts)
{
    Buff(1, "11", {{"BuffType", 3}});
    Buff(2, "11", {{"BuffType", 3}});
    Buff(3, "21");
    KSWardlineAI& unit = Carrier({1, 2});
    unit.Buffs.RemoveBuff(BUFF_TYPE::REMOVABLE_DEBUFF, "1");
    EXPECT_FALSE(unit.AreSkillChecksEnabled());
    unit.Buffs.RemoveBuff(BUFF_TYPE::REMOVABLE_DEBUFF, "");
    EXPECT_TRUE(unit.AreSkillChecksEnabled());

    KSWardlineAI& second = Spawn(Enemy);
    Bind(unit, 3, &Spawn(Enemy));
    Bind(unit, 3, &second);
    unit.Buffs.DoBuff();
    EXPECT_EQ(unit.HiTarget(), &second);
    unit.Buffs.RemoveAllBuff();
    Bind(unit, 3, &unit);
    EXPECT_FALSE(unit.HiTarget());
}

TEST_F(Buffs, WeightInvisibilityAndLifeStealLastAsLongAsTheirBuffs)
{
    Buff(1, "12 6");
    Buff(2, "18 2");
    Buff(3, "10 0 1 2500");
    Buff(4, "13");
    Buff(5, "1");
    KSWardlineAI& unit = Carrier({1, 2, 3});
    const auto state = [&] {
        return std::tuple(unit.Weight.value(), unit.IsCanBeTarget(), unit.Buffs.HidesModel(),
                          unit.Buffs.LifeSteal(100));
    };
    // Of 100 damage, 2500 ten-thousandths come back as 25.
    EXPECT_EQ(state(), std::tuple(6, false, true, 25));
    unit.Buffs.RemoveAllBuff();
    Bind(unit, 4);
    Bind(unit, 5);
    EXPECT_EQ(state(), std::tuple(3, true, false, 0));
}

} // namespace
