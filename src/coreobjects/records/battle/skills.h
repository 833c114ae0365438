// Skills: trigger, targeting, projectile and follow-up. Their effects are Effect rows.
//
// Many columns are strings holding numbers whose meaning depends on a type in the same row. Below, a leading digit, as
// in "2 the radius", is the column number. A "side" selects whose units are meant. Chances are in ten-thousandths:
// 10000 is 100%.
#pragma once

#include "coreobjects/global_enum.h"
#include "coreobjects/record_class.h"

#include <cstdint>
#include <string>
#include <vector>

namespace CoreObjects {

using KSGlobalEnum::operator==; // The enums below are stored as plain ints in the rows too.

enum class SKILL_TYPE
{
    CARD = 0, // a spell card's
    RACE = 1, // a race card's
    UNIT = 2, // the only type allowed on units
    DONT_KNOW = 3,
    LAUNCH = 4,
    HINT = 5
};

// What makes a unit cast a skill: TiggerCond1. The other columns are TiggerCond2 to TiggerCond7.
enum class SKILL_TRIGGER : std::uint8_t
{
    // Every N of the unit's actions: 2 is N. With "0", once on deployment.
    TRIGGER_CD = 0,
    // After moving: 2 the duration, 3 the launch type, 4 the range, 5 the side.
    TRIGGER_MOVE = 1,
    // When it is killed: 2 the death state.
    TRIGGER_KILLED = 2,
    TRIGGER_FIELD = 3,
    // Units nearby: 2 the radius, 3 the side, 4 and 5 numbers, 6 another if 4 is "0", 7 a SkillScopeExcluded.
    TRIGGER_AREA_CHECK = 4,
    // When it has killed: 2 how many, 3 the launch type, 4 the range, 5 the side.
    TRIGGER_KILL = 5,
    TRIGGER_ATTACK = 6,
    TRIGGER_PARTNER_DEATH = 7,
    // When the unit that it is linked to dies. 10, 12 and 14 do the same.
    TRIGGER_LINK_AI_DEATH = 8,
    // Does the same as 7.
    TRIGGER_UNLOAD_RIDE = 9,
    TRIGGER_CANCEL_LINK_AI = 10,
    TRIGGER_CAPTURE = 12,
    // Every CD actions of the unit: 2 the actions before the first cast.
    TRIGGER_ACTION = 13,
    TRIGGER_NONE = 14,
    // Its HP: 2 the comparison (0 <, 1 <=, 2 =, 3 >=, 4 >), 3 the measure (0 HP, 1 percent), 4 the threshold.
    TRIGGER_SELF_HP = 15,
    // A hit dealt: 2 the outcome (0 critical, 1 a buff on the target, 2 a buff on itself), 3 which buff (0 of a class,
    // 1 of a serial, 2 any buff, 3 any debuff), 4 that class or serial.
    TRIGGER_ATTACK_RESULT = 16,
    // A hit taken: the same columns, where 2 is "0" or "1", a buff on itself.
    TRIGGER_UNDERATTACK_RESULT = 17
};

// A skill's targeting: ScopeType. The columns are ScopeCond1 to ScopeCond6.
enum class SKILL_SCOPE
{
    SELF = 0,
    // 1 the side.
    BATTLE_RESOURCE = 1,
    // 1 the side, 2 the card type, 3 how to select, 4 how many.
    SPECIFIC = 2,
    // 1 the side, 2 the height, 3 the width, 4 the target type, 5 the radius.
    DIRECTION = 3,
    // 1 the side, 2 the position rule, 3 the radius, 4 and 6 target rules, 5 another one, but a Buff if 4 is "5".
    AREA = 4,
    // 1 the side, 2 the bounce count, 3 the radius, 4 which targets it may hit again.
    CATAPULT = 5,
    DRAW = 6,
    HIT = 7,
    // 1 the radius, 2 the vehicle's Buff, 3 the passenger's, 4 "1": the passenger takes the vehicle's damage, 5 "1":
    // the vehicle shows the passenger's gauge.
    RIDE = 8,
    // 1 the side.
    DEVIL = 9,
    // 1 the radius, 2 and 3 the Buff and the size of one group, 4 and 5 of the other.
    TWO_GROUP = 10,
    LINK_AI = 11,
    // 1 the position rule, 2 the radius.
    RANDOM_POS = 12,
    // 1 the target type.
    SPECIFIC_TARGET = 13,
    // 1 the side, 2 the condition. From 1 on it has a Buff or the number of targets in 3, from 2 on that number in 4;
    // with "2" there are HP in 3, their order in 4 and the number in 5.
    CONDITION = 14,
    MAX = 15
};

// Visual trajectory of a projectile; doesn't affect its arrival time.
enum class PROJECTILE_PRESENT
{
    LINE = 0,
    PROJECT = 1, // in an arc
    MAX = 2
};

// One skill of a unit, a spell card or a race card.
//
// A spell card's TiggerCond1 is "0" for a direct cast or "1" for TRIGGER_AREA_CHECK. A race card has its initial
// cooldown in seconds there, its max charges in TiggerCond2 and its starting charges in TiggerCond3.
//
// ProjectileType: 1 a projectile flies to each target, 2 one homes in on the unit's current target, otherwise one flies
// to the scope's position and hits the targets in scope on arrival.
//
// HideMode selects the units hidden during the skill's camera shot: 1 none, 2 allies, 3 enemies, otherwise all. The
// caster, its targets and the cores always stay visible.
class Skill : public CoreObject
{
    RECORD(Skill)
    FIELD(int, SkillType) // SKILL_TYPE
    FIELD(CoreIDs, Description, "String")
    FIELD(std::string, Icon)

    FIELDS(7, std::string, TiggerCond, "TiggerCond{0}") // the first is the SKILL_TRIGGER
    FIELD(int, TiggerProb, 10000) // the chance that TRIGGER_KILL, TRIGGER_KILLED or TRIGGER_MOVE casts it
    FIELD(double, CD)             // cooldown: seconds for a race card, the unit's actions for some triggers
    FIELD(int, Silenced)          // not 0: can't be used while the unit is silenced

    FIELD(int, ScopeType)                             // SKILL_SCOPE
    FIELDS(6, std::string, ScopeCond, "ScopeCond{0}") // a number in 3 is also the spread of a projectile's particles
    FIELD(std::string, ExcludedCondID, SerialsOf("SkillScopeExcluded")) // target exclusion rules
    FIELD(int, AirFire)                                                 // KSGlobalEnum::UNIT_ATTACK

    FIELDS(3, int, EffectID, "Effect{0}ID", "Effect") // applied in this order

    FIELD(int, ProjectileID, "Projectile") // 0: the effects apply instantly
    FIELD(int, ProjectileType)

    FIELD(int, TriggeredSkill, "Skill") // cast after this one at the same position; may be the skill itself
    FIELD(int, TriggeredProb, 10000)
    FIELD(int, ComboSkill, "Skill") // the follow-up to a command; may be the skill itself

    FIELD(int, HasCamera) // not 0: the camera has a clip for it
    FIELD(int, HideMode)

    // Not used.
    FIELDS(3, std::string, ArtEffect, "ArtEffect{0}")
    FIELD(int, HitSpeedUpToCD)

    // Linked skills. They must not form a cycle.
    std::vector<std::int64_t> Links() const override;

    std::vector<CoreID> References() const override;
};

// A target filter: units that a skill excludes.
class SkillScopeExcluded : public CoreObject
{
    RECORD(SkillScopeExcluded)
    // 1 by unit type, 2 units with one of the buffs, 3 units excluded by one of the listed rules
    FIELD(int, ExcludedType)
    FIELD(std::string, ExcludedPara1) // "1 3": UNIT_TYPE + 1, or the serials of buffs or rules

    // The numbers of the list, without the zeros.
    std::vector<std::int32_t> Excluded() const;

    // The nested rules of a type 3 rule.
    std::vector<std::int64_t> Links() const override;
};

// One kind of projectile.
class Projectile : public CoreObject
{
    RECORD(Projectile)
    FIELD(double, Speed, 1.0) // units per second
    FIELD(int, Type)          // 0 hits on arrival, 1 pierces all enemies in its path, 2 pierces and flies back
    FIELD(double, Para1)      // range, for Type 1 or 2
    FIELD(double, Para2)      // width, for Type 1 or 2
    FIELD(int, ShowType)      // PROJECTILE_PRESENT

    // Not used.
    FIELD(double, Para3)
    FIELD(int, AttackType)
    FIELD(std::string, HitAudio)
    FIELD(std::string, HitEffects)
};

} // namespace CoreObjects
