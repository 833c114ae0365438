// Buffs and debuffs: their effects, durations and stacking rules.
#pragma once

#include "coreobjects/global_enum.h"
#include "coreobjects/record_class.h"

#include <array>
#include <string>
#include <vector>

namespace CoreObjects {

using KSGlobalEnum::operator==; // The enums below are stored as plain ints in the rows too.

enum class BUFF_TYPE
{
    NON_REMOVABLE_BUFF = 0,
    REMOVABLE_BUFF = 1,
    NON_REMOVABLE_DEBUFF = 2,
    REMOVABLE_DEBUFF = 3,
    EQUIPMENT_BUFF = 4,
    EQUIPMENT_DEBUFF = 5,
    MAX = 6
};

// Stacking rule of a new buff: what happens when the unit already has one of the same class and subclass.
enum class BUFF_RULE
{
    COEXIST = 0,             // both apply
    NO_COEXIST = 1,          // the old one restarts
    NO_COEXIST_NO_RESET = 2, // the old one keeps running
    ACCMULATION = 3,         // the new one stacks onto the old one
    MAX = 4
};

// What a buff does. "A value" is encoded in BuffCond1 to BuffCond4:
// - 1 "0" fixed, "1" growing with the level of the card that cast it.
// - 2 "0" an amount, "1" ten-thousandths of the stat (of the max HP for SHIELD, MAX_HP and RECOVERY), "2" an amount
//   that grows by the same factor each level.
// - 3 the value, or the one at level 1.
// - 4 the value at the highest level; with "2" in column 2, the growth per level (0.1 is 10%).
enum class BUFF_EFFECT
{
    NONE = 0,
    FEAR = 1,   // nothing by itself
    SHIELD = 2, // a value, integer
    // 1 against what: "0" damage, "1" removable debuffs, "2" both, "4" removable buffs, "3" or "5" those of the class
    // in 2
    IMMUNITY = 3,
    MOVE_SPEED = 4, // a value
    ATK = 5,        // a value, integer
    ATK_SPEED = 6,  // a value, added to the seconds between two actions: a negative one hastens them
    ATK_RANGE = 7,  // a value
    MAX_HP = 8,     // a value, integer
    RECOVERY = 9,   // a value, integer; a negative one hurts. Classes 9001 to 9003 have their own colours
    ATK_BLOOD = 10, // a value, integer: how much of its damage heals the unit
    FROZEN = 11,
    WEIGHT = 12,       // 1 the unit's new weight
    INVISIBLE_WL = 13, // 1 "2": the unit isn't shown. It can be attacked
    DEFENCE = 14,      // a value, in percent of the damage
    SILENCED = 15,     // no skills that have Silenced
    BUFF_SKILL = 16,   // 1 a Skill granted while it lasts, 2 its chance
    NEAR_TO_FAR = 17,  // 1 the range and 2 the Skill of its attacks while it lasts
    INVISIBLE = 18,    // as 13, but nobody can aim at the unit
    CRITICAL = 19,     // a value, in percent
    CRITICAL_COE = 20, // a value
    RIDICULE = 21,     // the unit attacks the one who has cast it
    MAX = 22
};

// One kind of buff or debuff. Chances are in ten-thousandths. For a unit that takes turns, its timers advance by 1/32 s
// as each of them begins.
//
// Up to four conditions end it early. BuffCancel1 is the kind of the first one, and its columns are Cancel1Cond1 to
// Cancel1Cond4:
// - 0, as an own action begins: 1 which one, "1" for the next. "0" there means that the buff acts once and is over.
// - 1, after attacks (no other skills): 1 "0", 2 their number; or 1 "1", 2 it at card level 1, 3 at the highest.
// - 2, after hits taken: as above.
// - 3, when the unit is pushed back: 1 "1".
class Buff : public CoreObject
{
    RECORD(Buff)
    FIELD(CoreIDs, Name, "String")
    FIELD(CoreIDs, Description, "String")
    FIELD(CoreIDs, FloatingText, "String") // floats up from the unit when the buff is applied
    FIELD(std::string, Icon)

    FIELD(int, BuffType)          // BUFF_TYPE
    FIELD(int, BuffRule)          // BUFF_RULE
    FIELD(std::string, BuffClass) // digits
    FIELD(std::string, BuffSubClass)

    FIELD(int, BuffEffect)                          // BUFF_EFFECT
    FIELDS(5, std::string, BuffCond, "BuffCond{0}") // the last one is not used

    FIELD(double, MinDurationTime)         // when its carrier is at level 1
    FIELD(double, MaxDurationTime)         // when its carrier is at max level
    FIELD(double, Interval)                // tick interval; 0: once, when applied; below 0: every step
    FIELD(int, EndTriggeredSkill, "Skill") // cast by the unit when the buff ends
    FIELD(int, EndTriggeredProb, 10000)

    FIELD(std::string, BuffCancel1)
    FIELDS(4, std::string, Cancel1Cond, "Cancel1Cond{0}")
    FIELD(std::string, BuffCancel2)
    FIELDS(4, std::string, Cancel2Cond, "Cancel2Cond{0}")
    FIELD(std::string, BuffCancel3)
    FIELDS(4, std::string, Cancel3Cond, "Cancel3Cond{0}")
    FIELD(std::string, BuffCancel4)
    FIELDS(4, std::string, Cancel4Cond, "Cancel4Cond{0}")

    // Not used.
    FIELDS(3, std::string, ArtEffect, "ArtEffect{0}")

    struct EndCondition
    {
        std::string Kind;
        std::array<std::string, 4> Columns;
    };
    std::array<EndCondition, 4> EndConditions() const;

    std::vector<CoreID> References() const override;
};

} // namespace CoreObjects
