// What skills do to their targets.
//
// Columns are strings holding numbers whose meaning depends on the effect type. Below, a leading digit, as in "2 the
// weight", is the column number. Chances are in ten-thousandths: 10000 is 100%.
#pragma once

#include "coreobjects/record_class.h"

#include <string>
#include <vector>

namespace CoreObjects {

// The columns are EffectCond1 to EffectCond7.
enum class EFFECT_TYPE
{
    NONE = 0,
    // The amount: 1 "0" LevelValue1, growing with the skill's level: a LevelValue2 of 0.1 adds 10% per level; 1 "1" the
    // one in 3. With 2 "1" the first is a whole multiple of the target's max HP, the second a percentage of it. With
    // "2" and "1" it is the distance to the target raised to the power in 3, at most the number in 4, times the
    // caster's level.
    DAMAGE = 1,
    // 1, 3 and 5 Buffs, 2, 4 and 6 their chances: all targets get one, or none does.
    BUFF = 2,
    // 1 the crystals added; 2 "2".
    BATTLE_RESOURCE = 3,
    // 1 the extra crystal cost of each card; 2 "2".
    CARD_RESOURCE = 4,
    // 1 the seconds added to the race card's cooldown; 2 "2".
    RACE_SKILL_CD = 5,
    // Knockback for half a second: 1 the speed, 2 the max weight that it moves.
    FORCE_BACK = 6,
    // 1 the Unit, 2 the chance, 3 the spawn point "1" to "3" of the model, 4 whose: "0" the caster's, "3" its target's,
    // 5 its HP: "0" all, and the point stays free for the next one, "1" the caster's share, "2" the caster's HP. Its
    // level is interpolated from LevelValue1 to LevelValue2 by the skill's level.
    SUMMON = 7,
    RIDICULE = 8,
    TELEPORT = 9,
    RAID = 10,
    AMBUSH = 11,
    // Removes the unit without killing it.
    RECYCLE = 12,
    // Removes buffs; same columns as BUFF.
    RECYCLE_BUFF = 13,
    // 1, 3 and 5 Skills, 2, 4 and 6 their chances.
    TRIGGER_SKILL = 14,
    // The passengers board: 1 to 3 Skills that the vehicle gets for good, 4 to 6 the passengers'.
    RIDE = 15,
    // Links two groups: 1 to 3 the Skills of one, 4 to 6 of the other.
    LINK_AI = 16,
    // 1 where the partners gather: "0" at the caster, "1" at the player's DevilStart of the field, "2" opposite the
    // caster, "3" where the skill was aimed, "4" they stay, "5" in the middle of the skill's area.
    CANCEL_LINK = 17,
    // These two do nothing.
    FUSION_ELEMENT = 18,
    FUSION_CORE_SUMMON = 19,
    // 1 to 7 Skills that the target gets.
    CREATE_SKILL = 20,
    // 1 to 7 Skills that it loses.
    REMOVE_SKILL = 21,
    DEATH = 22,
    // Pull: 1 the duration, 2 the max weight that it moves. After 0.7 s the target has reached the caster.
    GET_NEAR = 23,
    // The caster dashes: 1 the angle to its target, 2 the speed, 3 the duration.
    DRIFT = 24,
    // Only removable ones: 1 "0" the buffs of the class in 2, "1" its debuffs, "2" all buffs, "3" all debuffs.
    REMOVE_BUFF = 25,
    // Delays the target's next action by seconds, or hastens it by negative ones: like DAMAGE with "0" and "1", but
    // relative to its action interval, and fractions count.
    HITSPEED = 26,
    // Same columns as DAMAGE.
    RECOVERY = 27
};

// One effect. A skill has up to three.
class Effect : public CoreObject
{
    RECORD(Effect)
    FIELD(int, EffectType) // EFFECT_TYPE
    FIELDS(7, std::string, EffectCond, "EffectCond{0}")
    FIELD(double, LevelValue1)
    FIELD(double, LevelValue2)
    FIELD(double, TowerDamageMultiplier, 1.0) // scales damage and healing applied to a core

    // Not used.
    FIELDS(3, std::string, ArtEffect, "ArtEffect{0}")

    // The buffs, skills and units that the columns refer to.
    std::vector<CoreID> References() const override;
};

} // namespace CoreObjects
