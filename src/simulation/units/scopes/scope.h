// Scopes are a skill's targeting: which units it hits, and at which point. Each kind is a function that parses a Skill
// row's columns and returns its search; scope.cpp has the table of kinds.
#pragma once

#include "net/protocol/battle_player_id.h"
#include "simulation/fvector3.h"
#include "simulation/units/scopes/scope_excluded.h"

#include <functional>
#include <optional>
#include <vector>

class BattleSimulation;
class KSRandom;
struct DeckCard;
struct SkillData;

using CoreObjects::SKILL_SCOPE;
using UnitList = std::vector<KSWardlineAI*>;

// Whose units or cards are meant. Any other value means nobody's.
enum class TARGET_SIDE_TYPE
{
    LOCAL = 0, // the skill's own player
    RANDOM_OPP = 1,
    LOCAL_AND_RANDOM_OPP = 2,
    ALLY = 3,
    OPPONENT = 4,
    BOTH = 5
};

// The input of a search. A search changes only its result and the generator, so with copies of both it has no side
// effects.
struct ScopeQuery
{
    const BattleSimulation& Battle;
    const SkillData& Skill;
    WLBattlePlayerID PlayerID;
    KSWardlineAI* Owner; // null for a card
    FVector3 TargetPos;
    KSRandom& Random;
};

// The result of a skill's last search.
struct KSSkillScope
{
    UnitList Targets;
    FVector3 Pos;

    // The rest is filled in only by the kinds that have it.
    std::optional<TARGET_SIDE_TYPE> Side;
    std::vector<DeckCard*> Cards;
    UnitList GroupA, GroupB;

    struct Ride
    {
        KSWardlineAI* Vehicle = nullptr;
        UnitList Passengers; // by mount point
        bool PassengerTakesDamage = false;
        bool ShowsPassengerShield = false;
    } Boarding;

    // A bouncing skill's progress, from its first search to its last.
    struct Spring
    {
        UnitList Reached;
        bool InFlight = false; // the next search is its projectile's arrival
        std::optional<FVector3> LaunchPoint;
    } Chain;
};

// False: there is nothing to act on, and the cast or the impact is dropped.
using ScopeKind = std::function<bool(const ScopeQuery&, KSSkillScope&)>;

// Reads the columns ScopeCond1 to ScopeCond6.
ScopeKind CreateSkillScope(Columns& columns);
