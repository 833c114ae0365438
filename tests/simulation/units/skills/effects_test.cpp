// What each kind of effect does.
#include "tests/simulation/units/skills/skill_bench.h"

namespace {

class Effects : public SkillBench
{
protected:
    // Skill 1 applies Effect 1. The caster stands at the centre and aims at an enemy four units ahead.
    void Arrange(std::string_view effect, std::string_view scope = "13 2", const Fields& more = {}, int level = 1)
    {
        // Ends up in a new battle, so a test can call it in a loop, and both pointers move to
        // units of that battle. Rows of other skills must be written before it.
        Effect(1, effect, more);
        Skill(1, "6", scope, {1});
        Start();
        m_Caster = &Spawn(Me, {}, Dummy, level);
        m_Target = &Spawn(Enemy, {0, 0, 4});
        m_Caster->SetTarget(m_Target);
    }
    void Apply() { Cast(*m_Caster, 1); }

    // A skill that does nothing but show that its trigger fired.
    void Witness(int serial, std::string_view trigger) { Skill(serial, trigger, "6", {}); }
    // Hands out each cast once; a test also calls it just to drop the casts so far.
    std::vector<std::int64_t> SkillsCast()
    {
        std::vector<std::int64_t> serials;
        for (const BattleEvent& event : Events(BattleEvent::Kind::SkillCast))
            serials.push_back(event.Serial);
        return serials;
    }

    void DealHand()
    {
        for (const int army : {10, 12, 14}) {
            Row("Card", army, {{"Type", 2}, {"CallID", Dummy}, {"Count", 1}, {"Cost", 2}, {"MaxLV", 1}});
            Row("Card", army + 1, {{"Type", 4}, {"CallID", 50}, {"Cost", 9}, {"MaxLV", 1}});
        }
        Skill(50, "0", "6", {}, {{"SkillType", 0}});
        Row("Card", 101000200, {{"Type", 3}, {"Race", 1}, {"CallID", 51}, {"DeployRule", 3}, {"MaxLV", 1}});
        Skill(51, "5", "6", {52}, {{"SkillType", 1}, {"CD", 9.0}});
        Effect(52, "11");
        m_Setup.Players[0].Deck = {{10, 1}, {11, 1}, {12, 1}, {13, 1}, {14, 1}, {15, 1}};
    }
    PlayerBattleCards& Hand() { return m_Battle->Cards.GetPlayerCards(Me); }
    std::string Costs()
    {
        std::string costs;
        for (const DeckCard& card : Hand().DeckCards)
            costs += std::to_string(card.Cost) + ' ';
        return costs;
    }

    KSWardlineAI* m_Caster = nullptr;
    KSWardlineAI* m_Target = nullptr;
};

TEST_F(Effects, DamageAndRecoveryShareTheirAmounts)
{
    const Fields growing{{"LevelValue1", 100.0}, {"LevelValue2", 0.1}};
    // "0 0" grows by 0.1 a level: 100 * 1.1 * 1.1 = 121 at level 3. "1 1 25" takes 25 % of the
    // full 1000 health and not of the current 500, which would give 125.
    const struct
    {
        const char* Columns;
        int Level;
        int Amount;
    } cases[] = {{"0 0", 1, 100},     {"0 0", 3, 121},     {"1 0 70", 3, 70}, {"1 1 25", 1, 250},
                 {"2 1 2 99", 3, 48}, {"2 1 2 10", 3, 30}, {"2 0 2 99", 3, 0}};
    for (const auto& test : cases) {
        for (const int sign : {-1, 1}) {
            Arrange((sign < 0 ? "1 " : "27 ") + std::string(test.Columns), "13 2", growing, test.Level);
            m_Target->HP.Current = 500;
            Apply();
            EXPECT_EQ(m_Target->HP.Current, 500 + sign * test.Amount) << test.Columns;
        }
    }

    // The area reaches the enemy core too. The multiplier halves the damage for the core alone,
    // and 50.5 counts as 50.
    Arrange("1 1 0 101", "4 4 0 30 0 0 0", {{"TowerDamageMultiplier", 0.5}});
    Apply();
    EXPECT_EQ(m_Target->HP.Current, 899);
    EXPECT_EQ(m_Battle->Units.OfType(1, KSGlobalEnum::UNIT_TYPE::CORE).at(0)->HP.Current, 950);
}

TEST_F(Effects, HealingGrowsWithAttackCanBeBlockedAndNeverLowersPredictedHP)
{
    Buff(1, "5 0 1 5000");
    Buff(2, "3 5 none", {{"BuffClass", "3002"}});
    Arrange("27 1 0 200", "7");
    m_Target->HP.Current = 100;
    Bind(*m_Caster, 1);
    Apply();
    // The 50 % on the caster's attack also raise its healing, so 200 become 300 on top of the 100.
    EXPECT_EQ(m_Target->HP.Current, 400);
    EXPECT_EQ(m_Target->PredictHp(), 400);
    Bind(*m_Target, 2);
    Apply();
    EXPECT_EQ(m_Target->HP.Current, 400);
}

TEST_F(Effects, TheGaugeShiftsWithinItsLimits)
{
    // The gauge stands at 1 of 2. Positive values take from it, negative ones add to it, and
    // shares are taken from the full 2: 25 % are 0.5, hence 1.5. Both fives stop at an end of the
    // gauge.
    for (const auto& [effect, gauge] : {std::pair("26 1 0 0.25", 0.75), std::pair("26 1 0 5", 0.0),
                                        std::pair("26 1 0 -5", 2.0), std::pair("26 1 1 -25", 1.5)})
    {
        Arrange(effect);
        m_Target->HitSpeed.Current = 1;
        Apply();
        EXPECT_NEAR(m_Target->HitSpeed.Current.ToDouble(), gauge, 0.001) << effect;
    }

    Arrange("26 1 0 -0.5", "0");
    m_Caster->ChangeState(StateID::PERFORM_ATTACK);
    m_Caster->HitSpeed.Current = 2;
    Apply();
    // While the attack is performed, the full gauge counts as used up: the 0.5 starts the next one
    // instead of being lost at the limit of 2.
    EXPECT_EQ(m_Caster->HitSpeed.Current, FInt32::Half);
    EXPECT_NE(m_Caster->HitSpeed.Minimal, 0) << "the gauge is kept when its action ends";
}

TEST_F(Effects, BuffsAreBoundAndRemovedByChanceTypeAndClass)
{
    Buff(1, "0");
    Buff(2, "0", {{"BuffType", 3}});
    Buff(3, "0", {{"BuffType", 3}});
    Buff(4, "0", {{"BuffType", 2}});
    Buff(5, "0");
    Buff(6, "0");
    for (const auto& [effect, left] :
         {std::pair("2 5 0 6 10000", "12346"), std::pair("25 2", "234"), std::pair("25 3", "14"),
          std::pair("25 1 3", "124"), std::pair("25 0 3", "1234"), std::pair("13 1 0 4 10000", "123")})
    {
        // Pairs name a buff and its chance in ten-thousandths, so in "2 5 0 6 10000" Buff 5 can't
        // be bound and Buff 6 must be; "13" removes by the same pairs. "25 3" goes by type and
        // takes Buffs 2 and 3, while "25 1 3" takes Buff 3 alone.
        Arrange(effect);
        for (const int buff : {1, 2, 3, 4})
            Bind(*m_Target, buff);
        Apply();
        std::string buffs;
        for (int buff = 1; buff <= 6; ++buff)
            buffs += m_Target->Buffs.HasBuff(buff) ? std::to_string(buff) : "";
        EXPECT_EQ(buffs, left) << effect;
    }
}

TEST_F(Effects, UnitsAreMovedUnlessTooHeavy)
{
    const struct
    {
        const char* Effect;
        const char* Scope;
        bool OfCaster;
        double X, Z;
    } cases[] = {
        {"6 4 3", "13 2", false, 0, 6},      {"6 4 2", "13 2", false, 0, 4}, {"23 0.5 3", "13 2", false, 0, 1.2},
        {"24 90 6 0.5", "13 2", true, 3, 0}, {"9", "0", true, 0, 4},         {"10", "0", true, 0.5, 4.5},
    };
    for (const auto& test : cases) {
        Arrange(test.Effect, test.Scope);
        Apply();
        // Two seconds let the movements finish. "6 4 3" and "6 4 2" differ only in the last
        // column, which in the second falls short of the target's weight. "24" goes 90 degrees
        // aside at a speed of 6 for half a second, thus 3 units.
        Run(64);
        const FVector3 position = (test.OfCaster ? m_Caster : m_Target)->Position;
        EXPECT_NEAR(position.x.ToDouble(), test.X, 0.2) << test.Effect;
        EXPECT_NEAR(position.z.ToDouble(), test.Z, 0.2) << test.Effect;
    }
}

TEST_F(Effects, DeathIsCreditedOnceAndRecyclingIsNoDeath)
{
    Witness(2, "2 0");
    Arrange("22", "7");
    Give(*m_Target, 2);
    Apply();
    Apply();
    EXPECT_EQ(m_Caster->TotalKillCount, 1);
    // The second Apply still counts as a cast of Skill 1, but the dead target neither adds to the
    // kills nor fires its death skill 2 again.
    EXPECT_EQ(SkillsCast(), (std::vector<std::int64_t>{1, 2, 1}));

    Arrange("12", "7");
    Give(*m_Target, 2);
    Apply();
    EXPECT_TRUE(m_Target->WillDestroy);
    EXPECT_EQ(SkillsCast(), std::vector<std::int64_t>{1});
}

TEST_F(Effects, ATauntTurnsItsTargetsOnTheCaster)
{
    Arrange("8", "4 5 0 5 0 0 0");
    Apply();
    EXPECT_EQ(m_Target->HiTarget(), m_Caster);
    EXPECT_FALSE(m_Caster->HiTarget());
}

TEST_F(Effects, SkillsAreGivenTakenAndTriggered)
{
    Witness(2, "5");
    Witness(3, "5");
    Effect(4, "21 0 2");
    Skill(4, "13", "7", {4});
    Effect(5, "14 2 10000 3 10000 2 0");
    Skill(5, "13", "7", {5});
    Arrange("20 2 3 3");
    Apply();
    Cast(*m_Caster, 4);
    EXPECT_EQ(m_Target->Skills.All().size(), 2u) << "its attack and Skill 3";

    SkillsCast();
    Cast(*m_Caster, 5);
    const std::vector<BattleEvent> casts = Events(BattleEvent::Kind::SkillCast);
    // Skill 5 itself, then Skills 2 and 3; the last pair has a chance of 0. The target lost Skill
    // 2 to Skill 4, so the caster casts that one itself.
    ASSERT_EQ(casts.size(), 3u);
    EXPECT_EQ(casts[1].Unit, m_Caster);
    EXPECT_EQ(casts[2].Unit, m_Target) << "a target that has the skill casts its own";
}

TEST_F(Effects, ASummonPointHoldsOneLivingUnit)
{
    // This point has the same offset, 2 0 1, as the summon in Effect 1. While the first unit on it
    // lives, the second Apply adds none.
    Row("UnitBody", Dummy, {{"SummonPoint2", "2,0,1"}});
    Unit(10, {{"MinHP", 500}});
    Arrange("7 10 10000 2 0 1", "0", {{"LevelValue1", 1.0}, {"LevelValue2", 10.0}}, 5);
    m_Caster->HP.Current = 300;
    const int before = m_Battle->Units.Count();
    Apply();
    Apply();
    ASSERT_EQ(m_Battle->Units.Count(), before + 1);
    KSWardlineAI& summoned = m_Battle->Units.Get(before);
    EXPECT_EQ(summoned.Level, 6);
    // The summoned unit starts with its caster's share of health: 300 of 1000 makes 150 of 500.
    EXPECT_EQ(summoned.HP.Current, 150);
    EXPECT_EQ(summoned.Position, (FVector3{2, 0, 1}));

    summoned.UnderAttack(nullptr, 150, true);
    m_Caster->HP.Current = 0; // As while it dies.
    Apply();
    ASSERT_EQ(m_Battle->Units.Count(), before + 2);
    EXPECT_EQ(m_Battle->Units.Get(before + 1).HP.Current, 1) << "Without any it could never die.";
}

TEST_F(Effects, PassengersBoardTogetherShieldTheirVehicleAndOutliveIt)
{
    Buff(1, "0");
    Witness(7, "7");
    Witness(9, "9");
    Unit(10);
    Row("UnitBody", 10, {{"MountPoints", 2}});
    Arrange("15 9 0 0 7 9 0", "8 9 1 1 1");
    KSWardlineAI& vehicle = Spawn(Me, {}, 10);
    KSWardlineAI& near = Spawn(Me, {1, 0, 0});
    KSWardlineAI& far = Spawn(Me, {2, 0, 0});
    Bind(vehicle, 1);
    Bind(near, 1);
    // Only the vehicle and near carry the buff so far. Nobody boards until both seats can be
    // filled, so the later Apply seats both at once, near before far.
    Apply();
    EXPECT_FALSE(near.IsPassenger || vehicle.IsPassenger) << "the vehicle can't fill its own second seat";

    Bind(far, 1);
    Apply();
    EXPECT_EQ(vehicle.Bonds.Passengers(), (UnitList{&near, &far}));
    // The last on the list, far, takes the whole hit and dies of it, and none of the damage passes
    // on to the vehicle.
    vehicle.UnderAttack(nullptr, 1000, true);
    EXPECT_TRUE(far.IsDead);
    EXPECT_EQ(vehicle.HP.Current, 1000);
    EXPECT_EQ(SkillsCast(), (std::vector<std::int64_t>{1, 9}));

    vehicle.UnderAttack(nullptr, 1000, true);
    EXPECT_FALSE(near.IsPassenger || near.Bonds.Vehicle());
    EXPECT_EQ(far.State(), StateID::DEATH);
    EXPECT_EQ(SkillsCast(), (std::vector<std::int64_t>{9, 7}));
}

TEST_F(Effects, LinksEndByDeathOrByAnEffect)
{
    Buff(1, "0");
    Buff(2, "0");
    Witness(8, "8");
    Witness(10, "10");
    Effect(2, "17 3");
    Skill(2, "6", "11", {2});
    for (const bool byDeath : {true, false}) {
        Arrange("16 8 10 - - - -", "10 9 1 1 2 1");
        KSWardlineAI& partner = Spawn(Me, {1, 0, 0});
        Bind(*m_Caster, 1);
        Apply();
        EXPECT_TRUE(m_Caster->Bonds.LinkAi().empty()) << "the second group is missing";
        Bind(partner, 2);
        Apply();
        EXPECT_EQ(partner.Bonds.LinkAi(), UnitList{m_Caster});

        // Drops the casts that made the link, so that the next call shows only its end: 8 for the
        // death of the partner or 2 for the ending skill itself, then 10 in both cases.
        SkillsCast();
        if (byDeath)
            partner.UnderAttack(nullptr, 1000, true);
        else
            Cast(*m_Caster, 2);
        EXPECT_EQ(SkillsCast(), (std::vector<std::int64_t>{byDeath ? 8 : 2, 10}));
        EXPECT_TRUE(m_Caster->Bonds.LinkAi().empty());
        EXPECT_EQ(m_Caster->Position, (byDeath ? FVector3::Zero : m_Target->Position));
    }
}

TEST_F(Effects, CardCostsChangeWithinTheirLimits)
{
    DealHand();
    const struct
    {
        const char* Effect;
        const char* Scope;
        const char* Costs; // four in the hand, the next card, one in the queue
    } cases[] = {
        {"4 3", "2 0 1 0 0", "5 10 5 10 2 10 "}, {"4 -3", "2 0 5 0 0", "0 6 0 6 2 9 "},
        {"4 -1", "2 0 2 0 0", "2 8 2 8 2 8 "},   {"4 -1", "2 0 3 0 0", "1 9 1 9 2 9 "},
        {"4 -1", "2 4 1 0 0", "2 9 2 9 2 9 "},   {"4 -1", "0", "2 9 2 9 2 9 "},
    };
    // The next card, fifth in the list, keeps its cost in all cases, even when the queued sixth
    // changes. Costs stay within 0 and 10: 9 + 3 gives 10 and 2 - 3 gives 0. The last two rows
    // find no card to change.
    for (const auto& test : cases) {
        Arrange(test.Effect, test.Scope);
        Apply();
        EXPECT_EQ(Costs(), test.Costs) << test.Scope;
    }

    Arrange("4 -9", "2 0 1 1 2");
    Apply();
    // Minus 9 takes any cost here to 0, so the zeros count the picked cards, whichever they are.
    EXPECT_EQ(std::ranges::count(Hand().DeckCards, 0, &DeckCard::Cost), 2) << "two at random";
}

TEST_F(Effects, PlayersGainCrystalsHastenTheirRaceCardAndHideACard)
{
    DealHand();
    Arrange("3 2", "1 0");
    const int mine = m_Battle->Cost.CurrCost(Me);
    const int theirs = m_Battle->Cost.CurrCost(Enemy);
    Apply();
    EXPECT_EQ(m_Battle->Cost.CurrCost(Me), mine + 2);
    EXPECT_EQ(m_Battle->Cost.CurrCost(Enemy), theirs);

    Arrange("5 -5", "0");
    ASSERT_FALSE(Hand().RaceCooldown.value().IsReady());
    Apply();
    EXPECT_TRUE(Hand().RaceCooldown->IsReady());

    // Arrange has begun another battle, so the crystals gained above are gone. Card 10, the one to
    // be hidden, costs 2.
    m_Battle->Cost.AddCurrCost(Me, 2);
    m_Battle->Skills.CastRaceCard(Me, *Hand().RaceCard, 10, {});
    EXPECT_EQ(Hand().AmbushCard, &Hand().DeckCards[0]);
}

} // namespace
