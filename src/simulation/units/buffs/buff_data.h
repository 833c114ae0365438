// A Buff row as a battle uses it. Its behaviour is one of the kinds in buff_behaviours.cpp.
#pragma once

#include "coreobjects/records/battle/buffs.h"
#include "datacenters/fint32.h"

#include <array>
#include <functional>
#include <optional>
#include <string>

class Columns;
class KSWLBuff;
struct BuffData;
struct SkillData;

using CoreObjects::BUFF_EFFECT;
using CoreObjects::BUFF_RULE;
using CoreObjects::BUFF_TYPE;

// What a kind of buff does. Every step is optional.
struct KSBuffDo
{
    using Step = std::function<void(KSWLBuff&)>;

    Step Initial = {}; // when the buff is created, even if it is then merged into another
    Step BuffDo = {};  // at its start or, if it has an interval, after each
    Step Reset = {};
    Step FinalDo = {};
    std::function<void(KSWLBuff&, const KSWLBuff& merged)> Accumulate = {};

    // Returns the remaining damage of a hit. A buff that has this counts the hits for its cancel conditions itself.
    std::function<int(KSWLBuff&, int damage)> Absorb = {};
    std::function<bool(const BuffData&)> IsImmunityDebuff = {};

    bool IsPercent = false;           // the buff's Value is in ten-thousandths of the stat
    std::optional<FInt32> Range = {}; // replaces the carrier's attack range…
    const SkillData* Attack = {};     // …and its attack
    bool HidesModel = false;
};

// Reads the columns BuffCond1 to BuffCond4. Nullopt for a BuffEffect that doesn't exist.
std::optional<KSBuffDo> CreateBuffDo(Columns& columns);

// One of the conditions that end a buff early.
struct BuffCancel
{
    enum class Event
    {
        Action = 0,
        Attack = 1,
        HitTaken = 2,
        StateChange = 3
    };

    Event Type = Event::Action;
    int Count = 0;      // this many end the buff, at card level 1; 0: disabled
    int CountAtMax = 0; // at the card's max level
    bool OnPushBack = false;
};

struct BuffData
{
    std::int64_t Serial = 0;
    BUFF_TYPE Type = BUFF_TYPE::NON_REMOVABLE_BUFF;
    BUFF_EFFECT Effect = BUFF_EFFECT::NONE;
    BUFF_RULE Rule = BUFF_RULE::COEXIST;
    std::string Class;
    std::string SubClass;

    FInt32 MinDuration;
    FInt32 MaxDuration;
    FInt32 Interval;
    std::array<BuffCancel, 4> Cancels;
    bool EndsImmediately = false; // it applies once and ends

    const SkillData* EndTriggeredSkill = nullptr;
    int EndTriggeredProb = 0;

    KSBuffDo Behaviour;

    bool IsBuff() const
    {
        using enum BUFF_TYPE;
        return Type == NON_REMOVABLE_BUFF || Type == REMOVABLE_BUFF || Type == EQUIPMENT_BUFF;
    }
    bool IsDebuff() const
    {
        using enum BUFF_TYPE;
        return Type == NON_REMOVABLE_DEBUFF || Type == REMOVABLE_DEBUFF || Type == EQUIPMENT_DEBUFF;
    }
};

BuffData CompileBuff(Columns& columns);
