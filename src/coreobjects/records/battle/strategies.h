// The AI opponent's tables: strategies, their conditions, and card placement.
//
// Codes that several fields share:
// - Players: 0 the AI itself, 1 the first player of the other side, 2 all of the other side, 3 both of its own.
// - Comparison: 0 less, 1 less or equal, 2 equal, 3 greater or equal, 4 greater. The field's value is the right
// operand.
// - Units: 0 of the Unit row in the next field (0 all), 1 with the Buff in it, 2 cores (0 all, 1 phantoms).
// - Area: KSGlobalEnum::CARD_DEPLOY_RULE.
// - Choice among the units: 0 at random, 1 the strongest whose HP compare true (next field: 0 in ten-thousandths of the
//   most, 1 as they are), 2 the first whose distance to a core does (next field: 0 of its own side, 1 of the other).
#pragma once

#include "coreobjects/record_class.h"

#include <array>
#include <string>

namespace CoreObjects {

// One strategy: up to six actions, with their positions and priorities, and up to six conditions that must all hold.
class StrategySetting : public CoreObject
{
    RECORD(StrategySetting)
    FIELD(int, AILevel)     // used by AIs whose level range includes it
    FIELD(int, SelfRace)    // 0 any; otherwise only if the AI's KSGlobalEnum::RACE_TYPE + 1 is this
    FIELD(int, EnemyRace)   // same for the enemy player
    FIELD(int, MaxPriority) // strategies are tried in descending order; must be at least the highest Priority below

    FIELDS(6, int, ConditionID, "Condition{0}ID", "StrategyCondition") // checked in this order; 0: none

    FIELDS(6, int, Type, "Type{0}")
    FIELDS(6, int, CardID, "Card{0}ID")
    FIELDS(6, int, PositionID, "Position{0}ID", "StrategyPosition") // where a card is deployed
    FIELDS(6, int, Priority, "Priority{0}") // the possible action with the highest priority wins
    FIELDS(6, int, Weight, "Weight{0}")     // random weight among actions of equal priority

    // One action.
    struct Usage
    {
        int Type = 0;
        int CardID = 0;
        int PositionID = 0;
        int Priority = 0;
        int Weight = 0;

        // An unused slot.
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
    FIELD(int, AttachedPara3)    // type 1: the comparison; type 2: the units
    FIELD(int, AttachedPara4)    // type 1: the value; type 2: the units' argument
    FIELD(int, AttachedPara5)    // type 2: the comparison
    FIELD(int, AttachedPara6)    // type 2: the value
};

// Where a card is deployed. PositionType: 0 near a unit selected by the parameters; ignoring them, 1 anywhere on the
// other side, 2 by the unit's characteristic, 3 where a spell is most effective.
//
// Parameter6: 0 around that unit by the rule Parameter7, 1 in one of the grid's cells Parameter7, as "12 13", 2 at that
// distance from it toward the nearest core of the other side.
class StrategyPosition : public CoreObject
{
    RECORD(StrategyPosition)
    FIELD(int, PositionType)
    FIELD(int, Parameter1) // players
    FIELD(int, Parameter2) // units
    FIELD(int, Parameter3) // the units' argument
    FIELD(int, Parameter4) // area
    FIELD(int, Parameter5) // choice
    FIELD(int, Parameter6)
    FIELD(std::string, Parameter7)
};

} // namespace CoreObjects
