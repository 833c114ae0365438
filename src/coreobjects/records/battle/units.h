// Battlefield units: their stats, movement and skills.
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

// One kind of unit. Times are in seconds; distances are in battlefield units, edge to edge. Names in capitals are
// KSGlobalEnum enums. A battle copies the values when it spawns the unit.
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
    FIELD(double, HpMultiplier) // growth per level; 0.1 is 10%
    FIELD(double, MinExistTime) // lifetime at level 1, over which its HP drains; 0: unlimited
    FIELD(double, MaxExistTime) // the same at the card's highest level
    FIELD(double, Defence)      // damage reduction in percent
    FIELD(double, Critical)     // chance of a critical hit, in percent
    FIELD(double, Speed)        // units per second
    FIELD(double, HitSpeed)     // seconds between actions
    FIELD(double, MinRange)     // nearer targets can't be attacked
    FIELD(double, MaxRange)     // 0: finds no target at all
    FIELD(double, AlertRange)   // aggro range

    FIELD(std::string, Logics, "basic command") // its sets of UnitLogic rows; later ones override earlier states
    FIELD(int, GridWidth)                       // cells that it blocks when it is deployed; 0: none
    FIELD(int, GridHeight)
    FIELD(std::string, GridOffset, "0,0,0") // position offset from the centre of its deploy cell

    FIELDS(2, int, DisplayedSkill, "DisplayedSkill{0}", "Skill") // shown with the card
    FIELDS(5, int, OtherSkill, "OtherSkill{0}", "Skill")         // not shown
    // supplies the projectile it fires in a capture, as the alien or as the player's weapon
    FIELD(int, HitSkill, "Skill")

    FIELD(double, Value)  // its worth as a spell target, for the AI
    FIELD(double, Threat) // 0 to 1: the share of that worth that comes from the kill rather than the damage

    FIELD(int, HPBarSize)
    // model display settings per context, as {"card": "1.2", "face_camera": "0,1,2"}
    FIELD(std::string, DeathAudio, "{}")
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

    // Its skills in a battle; 0 for an empty slot.
    std::array<int, 7> Skills() const
    {
        return {DisplayedSkill(1), DisplayedSkill(2), OtherSkill(1), OtherSkill(2),
                OtherSkill(3),     OtherSkill(4),     OtherSkill(5)};
    }
};

} // namespace CoreObjects
