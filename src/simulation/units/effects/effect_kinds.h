// The kinds of effect that effect.cpp's table lists. EFFECT_TYPE explains their columns.
#pragma once

#include "simulation/battle_simulation.h"
#include "simulation/units/effects/effect.h"
#include "simulation/units/skills/columns.h"

// combat_effects.cpp
KSEffect KSDamageEffect(Columns& columns);
KSEffect KSRecoveryEffect(Columns& columns);
KSEffect KSHitSpeedEffect(Columns& columns);
KSEffect KSRidiculeEffect(Columns& columns);
KSEffect KSDeathEffect(Columns& columns);
KSEffect KSRecycleEffect(Columns& columns);

// buff_effects.cpp
KSEffect KSBuffEffect(Columns& columns);
KSEffect KSRemoveBuffEffect(Columns& columns);
KSEffect KSRecycleBuffEffect(Columns& columns);

// skill_effects.cpp
KSEffect KSTriggerSkillEffect(Columns& columns);
KSEffect KSCreateSkillEffect(Columns& columns);
KSEffect KSRemoveSkillEffect(Columns& columns);

// movement_effects.cpp
KSEffect KSPushBackEffect(Columns& columns);
KSEffect KSGetNearEffect(Columns& columns);
KSEffect KSDriftEffect(Columns& columns);
KSEffect KSTeleportEffect(Columns& columns);
KSEffect KSRaidEffect(Columns& columns);

// bond_effects.cpp
KSEffect KSSummonEffect(Columns& columns);
KSEffect KSRideEffect(Columns& columns);
KSEffect KSLinkAIEffect(Columns& columns);
KSEffect KSCancelLinkEffect(Columns& columns);

// card_effects.cpp
KSEffect KSBattleResourceEffect(Columns& columns);
KSEffect KSCardResourceEffect(Columns& columns);
KSEffect KSRaceSkillCDEffect(Columns& columns);
KSEffect KSAmbushEffect(Columns& columns);

// An effect that does the same to each of its targets that is still alive.
template <class Action> KSEffect OnEachTarget(Action action)
{
    return {[action](KSSkill& skill, UnitSpan targets) {
        for (KSWardlineAI* const target : targets)
            if (!target->IsDeadOrWillDestroy())
                action(skill, *target);
    }};
}

// The skills that the columns from `first` to `last` name. A column without a number, or with 0, names none.
std::vector<const SkillData*> NamedSkills(const Columns& columns, int first, int last);
