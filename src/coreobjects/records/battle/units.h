// The units that stand on the battlefield: what they endure, how they move and what they can do.
#pragma once

#include "coreobjects/global_enum.h"
#include "coreobjects/record_class.h"

#include <array>
#include <string>

namespace CoreObjects {

// Decides which units have the advantage over which others.
enum class ESubType
{
    Armored = 0,
    Biter = 1,
    FormChanger = 2,
    Energized = 3,
    Spitter = 4
};

// One kind of unit. Times are seconds; lengths are those of the battlefield, between the edges of two units. Names in
// capitals are those of KSGlobalEnum. A battle copies the values when it makes the unit.
class Unit : public CoreObject
{
    RECORD(Unit)
    FIELD(int, UnitType)       // UNIT_TYPE
    FIELD(int, Race)           // CARD_RACE
    FIELD(ESubType, SubType)   // also the icon on the bar above the unit
    FIELD(int, Characteristic) // UNIT_CHARACTERISTIC
    FIELD(int, FlyUnit)        // UNIT_MOVE_TYPE
    FIELD(int, AirFire)        // UNIT_ATTACK
    FIELD(int, TargetsType)    // UNIT_TARGET
    FIELD(int, Weight)         // COLLIDE_LAYER; a buff can change it for a while
    FIELD(int, Phantom)        // 1: a phantom, with the look of one
    FIELD(int, AttackedType)   // copied to the unit, as HPLinkage
    FIELD(int, HPLinkage)

    FIELD(int, MinHP)           // at level 1
    FIELD(double, HpMultiplier) // each level has so much more than the one before; 0.1: a tenth
    FIELD(double, MinExistTime) // lifetime at level 1, in which it loses all its HP; 0: without limit
    FIELD(double, MaxExistTime) // the same at the card's highest level
    FIELD(double, Defence)      // percent of the damage that it doesn't take
    FIELD(double, Critical)     // chance of a critical hit, in percent
    FIELD(double, Speed)        // length a second
    FIELD(double, HitSpeed)     // time from one action to the next
    FIELD(double, MinRange)     // what is nearer can't be attacked
    FIELD(double, MaxRange)     // 0: finds no target at all
    FIELD(double, AlertRange)   // doesn't notice what is farther

    FIELD(std::string, Logics, "basic command") // its sets of UnitLogic rows; later ones replace earlier states
    FIELD(int, GridWidth)                       // cells that it blocks when it is deployed; 0: none
    FIELD(int, GridHeight)
    FIELD(std::string, GridOffset, "0,0,0") // from the centre of the cell that it is deployed on to its position

    FIELDS(2, int, DisplayedSkill, "DisplayedSkill{0}", "Skill") // shown with the card
    FIELDS(5, int, OtherSkill, "OtherSkill{0}", "Skill")         // not shown
    FIELD(int, HitSkill, "Skill") // whose missile it fires when it is captured, or when it is the player's weapon

    FIELD(double, Value)  // what it is worth to an opponent who looks for a target for a spell
    FIELD(double, Threat) // 0 to 1: how much of that worth lies in killing it, not in hurting it

    FIELD(int, HPBarSize)
    FIELD(std::string, DeathAudio, "{}")   // how its model is shown where, as {"card": "1.2", "face_camera": "0,1,2"}
    FIELD(std::string, DeathEffects, "{}") // {"HitTime": "0.5"}

    // Not used.
    FIELD(std::string, AppearancesAudio)
    FIELD(std::string, AppearancesEffects)
    FIELD(int, AreaLength)
    FIELD(int, AreaWidth)
    FIELDS(2, std::string, AttackAudio, "AttackAudio{0}")
    FIELD(std::string, HitEffects)
    FIELD(double, Scale)
    FIELD(int, SummonLimit)

    // Those that it has in a battle, 0 where there is none.
    std::array<int, 7> Skills() const
    {
        return {DisplayedSkill(1), DisplayedSkill(2), OtherSkill(1), OtherSkill(2),
                OtherSkill(3),     OtherSkill(4),     OtherSkill(5)};
    }
};

} // namespace CoreObjects
