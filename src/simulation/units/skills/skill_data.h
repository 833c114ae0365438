// A Skill row as a battle uses it: its columns parsed, and the rows that it names resolved.
#pragma once

#include "simulation/units/effects/effect.h"
#include "simulation/units/scopes/scope.h"
#include "simulation/units/skills/trigger_condition.h"

#include <cstdint>
#include <vector>

struct ProjectileData
{
    // The column Type.
    enum class Kind
    {
        Point = 0,     // acts where it arrives
        Direction = 1, // flies a fixed length and hits every opponent that it passes
        Boomerang = 2  // the same, and back again
    };

    std::int64_t Serial = 0;
    Kind Type = Kind::Point;
    FInt32 Speed;
    FInt32 Length; // the range of a direction projectile
    FInt32 Radius; // its hit radius
};

struct SkillData
{
    // The column ProjectileType; any other value is ToScopePosition.
    enum class Aim
    {
        ToScopePosition = 0,
        ToEachTarget = 1,
        Homing = 2
    };

    std::int64_t Serial = 0;
    bool IsUnitSkill = false;
    SKILL_TRIGGER Trigger = SKILL_TRIGGER::TRIGGER_NONE;
    bool IsInstant = false; // cast once when a unit gets it, and then dropped
    bool Silenced = false;  // can't be commanded while the unit is silenced
    int AirFire = 0;        // 1: it reaches flying units; not 0: as a command it is a melee attack
    bool HasCamera = false;
    int HideMode = 0;

    KSSkillTriggerCond UnitCondition;
    KSSkillTriggerCond CardCondition; // when it is one of a card's special skills

    SKILL_SCOPE ScopeType = SKILL_SCOPE::SELF;
    ScopeKind Scope;
    const KSScopeExcluded* Excluded = nullptr;

    std::vector<const KSEffect*> Effects;

    const ProjectileData* Projectile = nullptr;
    Aim ProjectileType = Aim::ToScopePosition;

    // Each may be this skill itself.
    const SkillData* TriggeredSkill = nullptr;
    const SkillData* ComboSkill = nullptr;
    int TriggeredProb = 0;

    bool HitsFlying() const { return AirFire == 1; }
};
