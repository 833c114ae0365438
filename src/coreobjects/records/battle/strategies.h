// The AI opponent's tables: strategies, their conditions, and card placement.
//
// Codes that several fields share:
// - Players: 0 the AI itself, 1 the first player of the other side, 2 all of the other side, 3 all of its own.
// - Comparison: the battle's figure is 0 less than the value in the next field, 1 less or equal, 2 equal, 3 greater or
//   equal, 4 greater.
// - Units: 0 of the Unit row in the next field (0 all), 1 with the Buff in it, 2 cores (0 all, 1 phantoms).
// - Area: only units that stand where a card with this KSGlobalEnum::CARD_DEPLOY_RULE may be played. Not for cores.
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

    // 0 play a card at the position, 1 select it, 2 turn it, 3 send the emote CardID, 4 play the spell that does the
    // most damage, 5 the unit that suits the enemies best, 6 hand a card to the human race card.
    FIELDS(6, int, Type, "Type{0}")
    // A Card. Or any card with DeployRule 1 (10; 11 only units, 12 only buildings) or 2 (14, 15, 16), any spell (13),
    // unit (17), building (18), or any card at all (19).
    FIELDS(6, int, CardID, "Card{0}ID")
    FIELDS(6, int, PositionID, "Position{0}ID", "StrategyPosition") // where a card is deployed
    FIELDS(6, int, Priority, "Priority{0}") // the possible action with the highest wins; -1: the score of types 4 and 5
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
// - 0, time has passed: 1 the seconds before the first use of the strategy, 2 between two uses. They run only while the
//   conditions before this one hold.
// - 1, crystals: 1 players (only the first of them counts), 2 comparison, 3 value.
// - 2, goals of the players' side: as above.
// - 3, uses of the race card that are ready, of all these players together: as above.
// - 4, one of the players has one of the cards: 1 players, 2 where (0 in hand, 1 next, 2 in the deck, 3 selected), 3 to
//   7 the Cards.
// - 5, seconds of the battle: 1 comparison, 2 value.
// - 6, there is a target: 1 players, 2 and 3 units, 4 area, 5 which of them: 0 any, at random; 1 the one with the most
//   HP of those whose HP compare true (6: 0 in ten-thousandths of their maximum, 1 in points); 2 the first whose
//   distance to the nearest core does (6: 0 of its own side, 1 of the other). 7 comparison, 8 value. The attached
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

// Where a card is deployed, or the nearest place where it may be. PositionType: 0 by a unit that the parameters select;
// ignoring them, 1 at a random enemy where the card may be played, or anywhere if there is none, 2 and 3 where an
// action of type 4 or 5 has found the best target.
//
// Parameter6: 0 at that unit (Parameter7: 0) or in the corner farthest from it (1); 1 in one of the grid's cells
// Parameter7, as "12 13", which are mirrored for the other side and for a unit in the right half; 2 at the distance
// Parameter7 from it toward the nearest core of the other side.
class StrategyPosition : public CoreObject
{
    RECORD(StrategyPosition)
    FIELD(int, PositionType)
    FIELD(int, Parameter1) // players
    FIELD(int, Parameter2) // units
    FIELD(int, Parameter3) // the units' argument
    FIELD(int, Parameter4) // area
    // Which of them: 0 any, at random, 1 with the fewest HP, 2 with the most, 3 nearest to a core of its own side, 4
    // farthest from one, 5 and 6 the same for the other side's cores.
    FIELD(int, Parameter5)
    FIELD(int, Parameter6)
    FIELD(std::string, Parameter7)
};

} // namespace CoreObjects
