// Trigger conditions: whether a skill fires when it is offered a cast. The kinds are in trigger_condition.cpp.
#pragma once

#include "coreobjects/records/battle/skills.h"
#include "datacenters/fint32.h"

#include <functional>
#include <optional>

class Columns;
class KSSkill;
struct BuffData;

using CoreObjects::SKILL_TRIGGER;

// The outcome of a hit, for the skills that react to it.
struct AttackResult
{
    bool IsCritical = false;
    const BuffData* BindBuff = nullptr; // was just bound to the target
    const BuffData* OwnBuff = nullptr;  // the target had it before
};

// A condition's state for one skill of one unit.
struct TriggerState
{
    FInt32 Count;        // own actions since the last cast; seconds for a real-time unit
    int Times = 0;       // casts since the count last advanced
    bool Stored = false; // it has triggered, but no unit was in range
    AttackResult Result;

    // Of KSCDSkillCond.
    std::optional<FInt32> TimeLeft;
    bool CanRemoveNextTime = false;

    void Reset()
    {
        Count = {};
        ++Times;
    }
};

struct KSSkillTriggerCond
{
    std::function<bool(KSSkill&, TriggerState&)> Check = {}; // empty: it never fires
    FInt32 Cooldown = {};                                    // the count that must be reached before Check is called
    FInt32 StartCount = {};
};

// Both read the columns TiggerCond1 to TiggerCond7.
KSSkillTriggerCond CreateUnitTriggerCond(SKILL_TRIGGER trigger, Columns& columns);
KSSkillTriggerCond CreateCardTriggerCond(Columns& columns);

// A cooldown that counts its own checks as frames; one of an hour or more fires once and then drops its skill. No
// trigger of the shipped game selects it.
KSSkillTriggerCond KSCDSkillCond(Columns& columns);
