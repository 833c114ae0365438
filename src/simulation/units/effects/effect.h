// Effects: what a skill does to its targets. Each kind is a function that parses an Effect row and returns what it
// does; effect.cpp has the table of kinds.
#pragma once

#include "coreobjects/records/battle/effects.h"
#include "coreobjects/records/battle/skills.h"

#include <cstdint>
#include <functional>
#include <optional>
#include <span>

class Columns;
class KSSkill;
class KSWardlineAI;

using UnitSpan = std::span<KSWardlineAI* const>;

struct KSEffect
{
    // The targets are those of the skill's scope, or the one that a projectile has reached.
    std::function<void(KSSkill&, UnitSpan targets)> DoEffect = {};

    // Optional: called when the cast commits to a target, which may be long before the effect lands.
    std::function<void(KSSkill&, KSWardlineAI& target)> DoPredict = {};

    // For the AI's planning: what a damage effect deals, and the Unit that a summon effect creates.
    std::function<int(int level, const KSWardlineAI& target, const KSWardlineAI* caster)> GetDamage = {};
    std::int64_t SummonedUnit = 0;

    // An effect that reads more of its scope than the targets requires this scope type.
    std::optional<CoreObjects::SKILL_SCOPE> NeededScope = {};
};

// Reads the columns EffectCond1 to EffectCond7.
KSEffect CreateEffect(Columns& columns);
