// What skills do to those whom they reach.
//
// Columns are texts with numbers in them whose meaning depends on the effect's type. In the list below a digit in
// front, as in "2 the weight", says which of the columns it is. A chance counts in ten-thousandths: 10000 is always.
#pragma once

#include "coreobjects/record_class.h"

#include <string>
#include <vector>

namespace CoreObjects {

// The columns are EffectCond1 to EffectCond7.
enum class EFFECT_TYPE
{
    NONE = 0,
    // The amount: 1 "0" LevelValue1, growing with the skill's level: a LevelValue2 of 0.1 adds a tenth each time; 1 "1"
    // the one in 3. With 2 "1" the first counts in the target's highest HP, the second in percent of them. With "2" and
    // "1" it is the distance to the target raised to the power in 3, at most the number in 4, times the caster's level.
    DAMAGE = 1,
    // 1, 3 and 5 Buffs, 2, 4 and 6 their chances.
    BUFF = 2,
    // 1 how many crystals more; 2 "2".
    BATTLE_RESOURCE = 3,
    // 1 how many crystals more each card costs; 2 "2".
    CARD_RESOURCE = 4,
    // 1 how many seconds later the race card can be used again; 2 "2".
    RACE_SKILL_CD = 5,
    // Pushes back: 1 how far, 2 the greatest weight that it moves.
    FORCE_BACK = 6,
    // 1 the Unit, 2 the chance, 3 at which point of the model, 4 the position rule, 5 the HP rule, 6 the time before it
    // acts. Its level lies between LevelValue1 and LevelValue2, as the skill's own between the lowest and the highest.
    SUMMON = 7,
    RIDICULE = 8,
    TELEPORT = 9,
    RAID = 10,
    AMBUSH = 11,
    // Takes the unit away without its death.
    RECYCLE = 12,
    // Takes buffs away: the columns of BUFF.
    RECYCLE_BUFF = 13,
    // 1, 3 and 5 Skills, 2, 4 and 6 their chances.
    TRIGGER_SKILL = 14,
    // 1 to 3 the vehicle's Skills meanwhile, 4 to 6 the passenger's.
    RIDE = 15,
    // Ties two groups together: 1 to 3 the Skills of one, 4 to 6 of the other.
    LINK_AI = 16,
    // 1 the position rule.
    CANCEL_LINK = 17,
    // Does nothing.
    FUSION_ELEMENT = 18,
    // 1 the Unit.
    FUSION_CORE_SUMMON = 19,
    // 1 to 7 Skills that the target gets.
    CREATE_SKILL = 20,
    // 1 to 7 Skills that it loses.
    REMOVE_SKILL = 21,
    DEATH = 22,
    // Pulls near: 1 for how long, 2 the greatest weight that it moves.
    GET_NEAR = 23,
    // The caster dashes: 1 the angle to its target, 2 how far, 3 for how long.
    DRIFT = 24,
    // 1 "0" the buffs of the class in 2, "1" its debuffs, "2" all buffs, "3" all debuffs.
    REMOVE_BUFF = 25,
    // How many seconds later the target acts: as DAMAGE with "0" and "1", but of its time between two actions.
    HITSPEED = 26,
    // As DAMAGE.
    RECOVERY = 27
};

// One effect. Skills name up to three.
class Effect : public CoreObject
{
    RECORD(Effect)
    FIELD(int, EffectType) // EFFECT_TYPE
    FIELDS(7, std::string, EffectCond, "EffectCond{0}")
    FIELD(double, LevelValue1)
    FIELD(double, LevelValue2)
    FIELD(double, TowerDamageMultiplier, 1.0) // how much of damage and recovery a core gets

    // Not used.
    FIELDS(3, std::string, ArtEffect, "ArtEffect{0}")

    // The buffs, skills and units that the columns name.
    std::vector<CoreID> References() const override;
};

} // namespace CoreObjects
