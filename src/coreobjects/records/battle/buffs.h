// Buffs and debuffs: what they do to a unit, how long they last, and how several of them get on.
#pragma once

#include "coreobjects/global_enum.h"
#include "coreobjects/record_class.h"

#include <array>
#include <string>
#include <vector>

namespace CoreObjects {

using KSGlobalEnum::operator==; // The kinds below are plain numbers in their rows, too.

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

// What happens when the unit has a buff of the same class and subclass already.
enum class BUFF_RULE
{
    COEXIST = 0,             // it has both
    NO_COEXIST = 1,          // the old one begins anew
    NO_COEXIST_NO_RESET = 2, // the old one goes on
    ACCMULATION = 3,         // the new one is added to the old one
    MAX = 4
};

// What a buff does. "A value" stands in BuffCond1 to BuffCond4:
// - 1 "0" fixed, "1" growing with the level of the card that cast it.
// - 2 "0" an amount, "1" percent, "2" an amount that grows by the same factor each level.
// - 3 the value, or the one at level 1.
// - 4 the value at the highest level; with "2" in the second column the growth, 0.1 for a tenth.
enum class BUFF_EFFECT
{
    NONE = 0,
    FEAR = 1,
    SHIELD = 2,     // a value, whole
    IMMUNITY = 3,   // 1 against what: "1" or "2" removable debuffs, "4" removable buffs, "3" or "5" the buff class in 2
    MOVE_SPEED = 4, // a value
    ATK = 5,        // a value, whole
    ATK_SPEED = 6,  // a value
    ATK_RANGE = 7,  // a value
    MAX_HP = 8,     // a value, whole
    RECOVERY = 9,   // a value, whole. The classes 9001 to 9003 have colours of their own
    ATK_BLOOD = 10, // a value, whole
    FROZEN = 11,
    WEIGHT = 12,       // 1 the weight that the unit takes on
    INVISIBLE_WL = 13, // 1 "2": seen from near by
    DEFENCE = 14,      // a value
    SILENCED = 15,
    BUFF_SKILL = 16,   // 1 a Skill that the unit has meanwhile, 2 its chance
    NEAR_TO_FAR = 17,  // 1 a range, 2 a Skill
    INVISIBLE = 18,    // as 13
    CRITICAL = 19,     // a value
    CRITICAL_COE = 20, // a value
    RIDICULE = 21,
    MAX = 22
};

// One kind of buff or debuff. Its times go by a clock that moves 1/32 s each time the unit acts. A chance counts in
// ten-thousandths.
//
// Up to four conditions end it early. BuffCancel1 is the kind of the first one, and its columns are Cancel1Cond1 to
// Cancel1Cond4:
// - 0, after own actions: 1 their number. "0" there means that the buff acts once and is over.
// - 1, after attacks and skills: 1 "0", 2 their number; or 1 "1", 2 the number at card level 1, 3 at the highest.
// - 2, after hits taken: as above.
// - 3, when the unit is pushed back: 1 "1".
class Buff : public CoreObject
{
    RECORD(Buff)
    FIELD(CoreIDs, Name, "String")
    FIELD(CoreIDs, Description, "String")
    FIELD(CoreIDs, FloatingText, "String") // rises from the unit when it gets the buff
    FIELD(std::string, Icon)

    FIELD(int, BuffType)          // BUFF_TYPE
    FIELD(int, BuffRule)          // BUFF_RULE
    FIELD(std::string, BuffClass) // digits
    FIELD(std::string, BuffSubClass)

    FIELD(int, BuffEffect)                          // BUFF_EFFECT
    FIELDS(5, std::string, BuffCond, "BuffCond{0}") // the last one is not used

    FIELD(double, MinDurationTime) // at level 1 of the unit that has it
    FIELD(double, MaxDurationTime) // at that unit's highest level
    FIELD(double, Interval)        // acts again after so long; 0: only once, at the beginning; below 0: at every step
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
