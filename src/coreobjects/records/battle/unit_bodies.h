// The model and scene data that the battle simulation needs. The simulation and the server read only the data sheet.
//
// A point is "x,y,z". Points and cells are given for side 0, which stands at negative z and faces forward; side 1 has
// them rotated by 180 degrees.
#pragma once

#include "coreobjects/record_class.h"

#include <string>

namespace CoreObjects {

// The dimensions of a unit's model, keyed by the unit's serial. The packer writes these rows; a unit without one has
// the defaults.
class UnitBody : public CoreObject
{
    RECORD(UnitBody)
    FIELD(double, Radius, 0.5)
    FIELDS(3, std::string, SummonPoint, "SummonPoint{0}") // empty: the model has no such point
    FIELD(int, MountPoints)                               // how many passengers it carries

    // name=length@marks, in seconds. The marks are the hit times of an attack, or take-off and landing of a jump.
    FIELD(std::string, Clips, "BIRTH=1 ATTACK1=0.8@0.4 ATTACK2=1.2@0.6 JUMP=0.5@0.1,0.4")
};

// One logic in one state of a unit's state machine. The rows of a Set make up the machine; a state runs its logics in
// the order of their rows. States are named as in StateID. Every set of a unit adds to its state GLOBAL.
class UnitLogic : public CoreObject
{
    RECORD(UnitLogic)
    FIELD(std::string, Set) // the name used in Unit's Logics
    FIELD(std::string, State)
    FIELD(std::string, Logic) // its class
    FIELD(std::string, Clip)  // played when the state is entered; its length and marks time the state's logics
    FIELD(double, Time)       // overrides the clip's length

    // Overrides the logic's state transitions: "WAITING_ATTACK>RIDE_WAITING_ATTACK …".
    FIELD(std::string, Redirect)
    FIELD(bool, FaceingToTarget, true)

    // For the conditional logics of the state GLOBAL.
    FIELD(std::string, Event)     // a CondType
    FIELD(std::string, NextState) // empty: the unit stays in its state
    FIELD(int, Match)             // the serial of the cast skill, or the attacker's ESubType
    FIELD(std::string, Effect)    // shown on the unit when the event fires, or while the state lasts
};

// The battlefield of one stage. Lists are space-separated.
class BattleField : public CoreObject
{
    RECORD(BattleField)
    FIELD(int, Width, 18)     // in cells, at most 32
    FIELD(int, Height, 30)    // in cells, at most 32
    FIELD(std::string, River) // points in the cells of the two centre rows that have no bridge
    FIELDS(3, std::string, DefenceArea,
           "DefenceArea{0}")                // where side 1 may not deploy after 0, 1, 2 goals: "x,y-x,y …"
    FIELD(std::string, Locate)              // spawn points of the starting units, by slot
    FIELD(std::string, LocateWin)           // where they are shown before the battle and after a victory
    FIELD(std::string, Range, "0,0,0")      // aim point of skills that target a whole side
    FIELD(std::string, MagicStart, "0,0,0") // origin of spell projectiles
    FIELDS(2, std::string, DevilStart, "DevilStart{0}", "0,0,0") // for the first and second player of a side
    FIELDS(2, std::string, FusionLeftTower, "FusionLeftTower{0}", "0,0,0")
    FIELDS(2, std::string, FusionRightTower, "FusionRightTower{0}", "0,0,0")
};

} // namespace CoreObjects
