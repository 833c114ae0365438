// How opponents without a player think: strategies, the conditions in which they are used, and where cards are placed.
//
// Codes that several fields share:
// - Players: 0 the opponent itself, 1 the first player of the other side, 2 all of the other side, 3 both of its own.
// - Comparison: 0 less, 1 less or equal, 2 equal, 3 greater or equal, 4 greater. The field's value stands on the right.
// - Units: 0 of the Unit row in the next field (0 all), 1 with the Buff in it, 2 cores (0 all, 1 phantoms).
// - Area: KSGlobalEnum::CARD_DEPLOY_RULE.
// - Choice among the units: 0 at random, 1 the strongest whose HP compare true (next field: 0 in ten-thousandths of the
//   most, 1 as they are), 2 the first whose distance to a core does (next field: 0 of its own side, 1 of the other).
#pragma once

#include "coreobjects/record_class.h"

#include <array>
#include <string>

namespace CoreObjects {

// One strategy: up to six things to do, with their places and priorities, and up to six conditions that must all hold.
class StrategySetting : public CoreObject
{
    RECORD(StrategySetting)
    FIELD(int, AILevel)     // used by opponents whose range of levels has it
    FIELD(int, SelfRace)    // 0 any; otherwise only if the opponent's KSGlobalEnum::RACE_TYPE + 1 is this
    FIELD(int, EnemyRace)   // likewise for the player whom it fights
    FIELD(int, MaxPriority) // strategies are tried from the highest one down; at least the highest Priority below

    FIELDS(6, int, ConditionID, "Condition{0}ID", "StrategyCondition") // checked in this order; 0: none

    FIELDS(6, int, Type, "Type{0}")
    FIELDS(6, int, CardID, "Card{0}ID")
    FIELDS(6, int, PositionID, "Position{0}ID", "StrategyPosition") // where a card is deployed
    FIELDS(6, int, Priority, "Priority{0}") // of all that can be done, what has the highest priority is done
    FIELDS(6, int, Weight, "Weight{0}")     // how likely it is among those of the same priority

    // One thing to do.
    struct Usage
    {
        int Type = 0;
        int CardID = 0;
        int PositionID = 0;
        int Priority = 0;
        int Weight = 0;

        // A slot that isn't filled in.
        bool IsEmpty() const { return Type == 0 && CardID == 0 && Priority == 0 && Weight == 0; }
    };
    std::array<Usage, 6> Usages() const;
};

// One condition. What the parameters mean depends on its type:
// - 0, time has passed since the strategy was used: 1 the seconds for the first time, 2 for the next ones.
// - 1, crystals: 1 players (only one of them counts), 2 comparison, 3 value.
// - 2, goals: as above.
// - 3, uses of the race card: as above.
// - 4, has a card: 1 players, 2 where (0 in hand, 1 next, 2 in the deck, 3 selected), 3 to 7 the Cards.
// - 5, seconds of the battle: 1 comparison, 2 value.
// - 6, there is a target: 1 players, 2 and 3 units, 4 area, 5 and 6 choice, 7 comparison, 8 value. The attached
//   condition can count the units around it.
class StrategyCondition : public CoreObject
{
    RECORD(StrategyCondition)
    FIELD(int, ConditionType)
    FIELD(int, Parameter1)
    FIELD(int, Parameter2)
    FIELD(int, Parameter3)
    FIELD(int, Parameter4)
    FIELD(int, Parameter5)
    FIELD(int, Parameter6)
    FIELD(int, Parameter7)
    FIELD(int, Parameter8)
    FIELD(int, AttachedCondType) // 0 none, 1 count all units, 2 count some
    FIELD(int, AttachedPara1)    // players
    FIELD(double, AttachedPara2) // the radius
    FIELD(int, AttachedPara3)    // with 1 the comparison, with 2 the units
    FIELD(int, AttachedPara4)    // with 1 the value, with 2 what belongs to the units
    FIELD(int, AttachedPara5)    // with 2 the comparison
    FIELD(int, AttachedPara6)    // with 2 the value
};

// Where a card is deployed. PositionType: 0 near a unit that the parameters tell; without them 1 anywhere on the other
// side, 2 by what the unit is good at, 3 where a spell does most.
//
// Parameter6: 0 around that unit by the rule Parameter7, 1 in one of the grid's cells Parameter7, as "12 13", 2 so far
// from it toward the nearest core of the other side.
class StrategyPosition : public CoreObject
{
    RECORD(StrategyPosition)
    FIELD(int, PositionType)
    FIELD(int, Parameter1) // players
    FIELD(int, Parameter2) // units
    FIELD(int, Parameter3) // what belongs to the units
    FIELD(int, Parameter4) // area
    FIELD(int, Parameter5) // choice
    FIELD(int, Parameter6)
    FIELD(std::string, Parameter7)
};

} // namespace CoreObjects
