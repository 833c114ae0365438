// One kind of unit as the simulation uses it: its Unit row, its body and its state machine, converted once.
#pragma once

#include "coreobjects/records/battle/units.h"
#include "simulation/fvector3.h"
#include "simulation/units/logic/state_id.h"

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class KSWLBaseLogic;
class SkillBook;
struct SkillData;

// The cells that a building blocks.
struct KSGridComponent
{
    int Width = 3;
    int Height = 3;
    FVector3 Offset; // from the centre of its cell to its position, for side 0
};

struct UnitClip
{
    std::string Name;
    FInt32 Length;             // 0: there is no such clip
    std::vector<FInt32> Marks; // hit times, or take-off and landing
};

// One row of UnitLogic.
struct LogicData
{
    std::unique_ptr<KSWLBaseLogic> (*Make)() = nullptr;
    std::array<StateID, StateCount> Redirect{}; // the redirect for each usual state
    bool FaceingToTarget = true;
    CondType Event = CondType::INITIAL;
    std::optional<StateID> NextState;
    int Match = 0;
    std::string Clip; // of a conditional logic
    std::string Effect;
};

struct StateData
{
    UnitClip Clip;
    std::vector<LogicData> Logics; // empty: the unit doesn't have this state
};

struct UnitData
{
    // From the current record store. Throws for data that is malformed or could keep a battle from ending.
    static UnitData Compile(const CoreObjects::Unit& row, const SkillBook& skills);

    const StateData& State(StateID state) const { return States[static_cast<std::size_t>(state)]; }
    // By a gauge and commands; the others fight in real time.
    bool TakesTurns() const { return !State(StateID::CAMERA).Logics.empty(); }

    std::int64_t Serial = 0;
    KSGlobalEnum::UNIT_TYPE UnitType{};
    KSGlobalEnum::CARD_RACE Race{};
    CoreObjects::ESubType SubType{};
    KSGlobalEnum::UNIT_CHARACTERISTIC Characteristic{};
    KSGlobalEnum::UNIT_MOVE_TYPE FlyUnit{};
    KSGlobalEnum::UNIT_ATTACK AirFire{};
    KSGlobalEnum::UNIT_TARGET TargetsType{};
    int Weight = 0;
    bool Phantom = false;

    int MinHP = 0;
    FInt32 HpMultiplier;
    double MinExistTime = 0;
    double MaxExistTime = 0;
    FInt32 Defence, Critical, Speed, HitSpeed, MinRange, MaxRange, AlertRange;
    double Value = 0;
    double Threat = 0;
    std::vector<const SkillData*> Skills;

    FInt32 Radius;
    std::array<std::optional<FVector3>, 3> SummonPoints; // relative to the unit, for side 0
    int MountPoints = 0;
    std::optional<KSGridComponent> Footprint;

    std::array<StateData, StateCount> States;
};
