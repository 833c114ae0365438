/*
 * Checks how a row of card statistics becomes a value or a text at a given level. The fixture
 * loads one unit, one effect and one card, sets the level caps and replaces the text lookup, and
 * the rows themselves are built in code by a small helper. One test sends a row of each formula
 * through GetValue; the other follows a single damage row through the calls that format it and
 * compare it with the next level.
 */
#include "datacenters/cards/card_stats.h"

#include "tests/datacenters/game.h"

class CardStats : public Game
{
protected:
    using enum CardStat::Formula;
    static constexpr int Common = 1, Rare = 2;

    CardStats()
    {
        // The numbers are easy to trace. Damage is 100 * 1.1^(level - 1), cut to a whole number:
        // 110 at level 2, 133 at 4, 146 at 5. Hit points are 1000 * 1.5^(level - 1), so 2250 at
        // level 3.
        Load({{"Unit", {{7, {{"MinHP", 1000}, {"HpMultiplier", 0.5}, {"HitSpeed", 2.0}, {"Speed", 6.0}}}}},
              {"Effect", {{8, {{"LevelValue1", 100.0}, {"LevelValue2", 0.1}, {"TowerDamageMultiplier", 0.5}}}}},
              {"Card", {{9, {{"Rarity", Rare}}}}}});
        Load({{"GameConfig", {}}},
             {{"CommonCardMaxLV", 5}, {"CompetitionRulesMaxCommonCardLV", 9}, {"CompetitionRulesMaxRareCardLV", 7}});
        DataCenter::Outside.Text = [](std::int64_t id) { return id == 1 ? "Damage {0:0.0} HP" : "none"; };
    }

    static CardStat Stat(CardStat::Formula formula, int link, std::string parameter = "")
    {
        // The row's text is number 1, the one with a placeholder. What link and parameter mean
        // depends on the formula: link is a unit for UnitHP, an effect for EffectDamage and a text
        // for StringID.
        return {"", 1, formula, std::move(parameter), link, CardStat::Present::All};
    }
};

TEST_F(CardStats, EachFormulaGivesItsValueAtALevel)
{
    // Averages divide damage by the named field: 121 / 2.0 = 60.5 at level 3. Tower damage is 121
    // * 0.5, cut to 60. CustomInterpreted grows its first field by the second, 6 * 1.5^2 = 13.5,
    // cut to 13, and gives 0 if the second is missing. Unknown rows and malformed paths give 0,
    // and an unknown formula gives an empty value.
    const struct
    {
        CardStat Row;
        int Level;
        CardStat::Value Expected;
    } cases[] = {
        {Stat(FixedValue, 0, "fast"), 3, "fast"},
        {Stat(StringID, 2), 3, "none"},
        {Stat(FieldNumber, 0, "Unit:7:HitSpeed:0.5"), 3, 2.0},
        {Stat(FieldNumber, 1, "Unit:7:HitSpeed:0.5"), 3, 1.0},
        {Stat(FieldNumber, 0, "Unit:70:HitSpeed"), 3, 0.0},
        {Stat(FieldNumber, 0, "Unit:x"), 3, 0.0},
        {Stat(LevelInterpreted, 9, "1"), 5, 4},
        {Stat(LevelInterpreted, 9, "-9"), 5, 1},
        {Stat(UnitHP, 7), 3, 2250},
        {Stat(UnitHP, 70), 3, 0},
        {Stat(EffectDamage, 8), 4, 133},
        {Stat(CapEffectDamage, 8), 7, 177},
        {Stat(EffectDamageAvg, 8, "Unit:7:HitSpeed"), 3, 60.5f},
        {Stat(EffectDamageAvg, 8, ""), 3, 0.0f},
        {Stat(EffectTowerDamage, 8), 3, 60},
        {Stat(CustomInterpreted, 0, "Unit:7:Speed,Unit:7:HpMultiplier"), 3, 13},
        {Stat(CustomInterpreted, 0, "Unit:7:Speed"), 3, 0},
        {Stat(LeveledCustomInterpreted, 0, "Unit:7:HitSpeed,Unit:7:Speed"), 2, 3.0},
        {Stat(static_cast<CardStat::Formula>(11), 0), 2, {}},
    };
    for (const auto& [row, level, expected] : cases)
        EXPECT_EQ(row.GetValue(Common, level), expected) << static_cast<int>(row.valueType) << " " << row.parameter;
}

TEST_F(CardStats, ARowShowsTheNextLevelsGainUntilMaxLevel)
{
    const CardStat damage = Stat(EffectDamage, 8);
    // Starts at a value that neither call may leave, so a difference that isn't written shows up.
    float difference = -1;
    EXPECT_EQ(damage.GetNextDifferenceValue(Common, 4, difference), "Damage 133.0 HP");
    EXPECT_EQ(difference, 13);
    // Level 5 is CommonCardMaxLV, so there is no next level to compare with and the gain is 0. One
    // level earlier it is 146 - 133 = 13.
    EXPECT_EQ(damage.GetNextDifferenceValue(Common, 5, difference), "Damage 146.0 HP");
    EXPECT_EQ(difference, 0);
    EXPECT_EQ(damage.GetContent(Common, 2, false), "110");
    // What stands before the placeholder is dropped and what follows it is kept. The number takes
    // the placeholder's one decimal.
    EXPECT_EQ(damage.Attribute2Str(120), "120.0 HP");
}
