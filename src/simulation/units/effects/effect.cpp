/*
 * Turns an Effect row into an object that can carry the effect out. CreateEffect looks up the
 * row's type in a table of parser functions, and the one found reads the condition columns and
 * returns callbacks that keep the parsed values. Casting therefore doesn't parse the columns
 * again.
 */
#include "simulation/units/effects/effect.h"

#include "base/format.h"
#include "simulation/units/effects/effect_kinds.h"

namespace {

using CoreObjects::EFFECT_TYPE;

KSEffect NoEffect(Columns&) { return {}; }

// A new kind needs an entry here besides its declaration, or its rows are reported as faults.
// Types mapped to NoEffect are accepted but do nothing.
constexpr std::pair<EFFECT_TYPE, KSEffect (*)(Columns&)> EffectKinds[] = {
    {EFFECT_TYPE::DAMAGE, KSDamageEffect},
    {EFFECT_TYPE::BUFF, KSBuffEffect},
    {EFFECT_TYPE::BATTLE_RESOURCE, KSBattleResourceEffect},
    {EFFECT_TYPE::CARD_RESOURCE, KSCardResourceEffect},
    {EFFECT_TYPE::RACE_SKILL_CD, KSRaceSkillCDEffect},
    {EFFECT_TYPE::FORCE_BACK, KSPushBackEffect},
    {EFFECT_TYPE::SUMMON, KSSummonEffect},
    {EFFECT_TYPE::RIDICULE, KSRidiculeEffect},
    {EFFECT_TYPE::TELEPORT, KSTeleportEffect},
    {EFFECT_TYPE::RAID, KSRaidEffect},
    {EFFECT_TYPE::AMBUSH, KSAmbushEffect},
    {EFFECT_TYPE::RECYCLE, KSRecycleEffect},
    {EFFECT_TYPE::RECYCLE_BUFF, KSRecycleBuffEffect},
    {EFFECT_TYPE::TRIGGER_SKILL, KSTriggerSkillEffect},
    {EFFECT_TYPE::RIDE, KSRideEffect},
    {EFFECT_TYPE::LINK_AI, KSLinkAIEffect},
    {EFFECT_TYPE::CANCEL_LINK, KSCancelLinkEffect},
    {EFFECT_TYPE::FUSION_ELEMENT, NoEffect},
    {EFFECT_TYPE::FUSION_CORE_SUMMON, NoEffect},
    {EFFECT_TYPE::CREATE_SKILL, KSCreateSkillEffect},
    {EFFECT_TYPE::REMOVE_SKILL, KSRemoveSkillEffect},
    {EFFECT_TYPE::DEATH, KSDeathEffect},
    {EFFECT_TYPE::GET_NEAR, KSGetNearEffect},
    {EFFECT_TYPE::DRIFT, KSDriftEffect},
    {EFFECT_TYPE::REMOVE_BUFF, KSRemoveBuffEffect},
    {EFFECT_TYPE::HITSPEED, KSHitSpeedEffect},
    {EFFECT_TYPE::RECOVERY, KSRecoveryEffect},
};

} // namespace

// An unknown type yields an effect whose DoEffect is empty, so it has to be tested before it is
// called.
KSEffect CreateEffect(Columns& columns)
{
    const auto& row = columns.Row<CoreObjects::Effect>();
    if (const auto make = FindKind(EffectKinds, row.EffectType()))
        return make(columns);
    columns.Fault(Format("KSEffect EffectData[{0}] EffectType[{1}] Miss...", row.SerialNumber(), row.EffectType()));
    return {};
}

// Gaps close up: columns holding 7, 0 and 9 give two skills, so an index in the result doesn't
// tell the column. Order and duplicates are kept.
std::vector<const SkillData*> NamedSkills(const Columns& columns, int first, int last)
{
    std::vector<const SkillData*> skills;
    for (int column = first; column <= last; ++column)
        if (const SkillData* const skill = columns.Book().FindSkill(columns.IntOrZero(column)))
            skills.push_back(skill);
    return skills;
}
