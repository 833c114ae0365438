/*
 * Turns a Skill row into the function that finds the skill's targets. CreateSkillScope looks up
 * the row's ScopeType in a table of makers; the maker reads its columns once and returns a closure
 * that holds the parsed values and runs at each search. The simple kinds are defined here, and
 * their closures report through KSSkillScope and a bool that says whether there is something to
 * act on.
 */
#include "simulation/units/scopes/scope.h"

#include "base/format.h"
#include "simulation/units/scopes/scope_kinds.h"
#include "simulation/units/scopes/unit_search.h"
#include "simulation/units/skills/columns.h"
#include "simulation/units/unit.h"

namespace {

ScopeKind KSSkillSelfScope(Columns&)
{
    return [](const ScopeQuery& query, KSSkillScope& scope) {
        AddTarget(query, scope, query.Owner);
        scope.Pos = OwnerPosition(query);
        return true;
    };
}

ScopeKind KSSkillBattleFieldScope(Columns& columns)
{
    return [side = columns.Side(1)](const ScopeQuery&, KSSkillScope& scope) {
        // Finds no units: the side is the whole result.
        scope.Side = side;
        return true;
    };
}

ScopeKind KSSkillDragScope(Columns&)
{
    return [](const ScopeQuery&, KSSkillScope&) { return true; };
}

ScopeKind KSSkillHitScope(Columns&)
{
    return [](const ScopeQuery& query, KSSkillScope& scope) {
        // A card has no owner and so no target; the search succeeds all the same.
        if (query.Owner)
            AddTarget(query, scope, query.Owner->Target());
        return true;
    };
}

ScopeKind KSSkillLinkAiScope(Columns&)
{
    return [](const ScopeQuery& query, KSSkillScope& scope) {
        if (query.Owner)
            for (KSWardlineAI* const partner : query.Owner->Bonds.LinkAi())
                AddTarget(query, scope, partner);
        // Unlike a hit, a link without partners drops the cast.
        return !scope.Targets.empty();
    };
}

// A new kind needs its entry here, or its rows are reported as a fault.
constexpr std::pair<SKILL_SCOPE, ScopeKind (*)(Columns&)> ScopeKinds[] = {
    {SKILL_SCOPE::SELF, KSSkillSelfScope},           {SKILL_SCOPE::BATTLE_RESOURCE, KSSkillBattleFieldScope},
    {SKILL_SCOPE::SPECIFIC, KSSkillCardScope},       {SKILL_SCOPE::DIRECTION, KSSkillDirectionScope},
    {SKILL_SCOPE::AREA, KSSkillRangeScope},          {SKILL_SCOPE::CATAPULT, KSSkillSpringScope},
    {SKILL_SCOPE::DRAW, KSSkillDragScope},           {SKILL_SCOPE::HIT, KSSkillHitScope},
    {SKILL_SCOPE::RIDE, KSSkillRideScope},           {SKILL_SCOPE::DEVIL, KSSkillBossScope},
    {SKILL_SCOPE::TWO_GROUP, KSSkillTwoGroupScope},  {SKILL_SCOPE::LINK_AI, KSSkillLinkAiScope},
    {SKILL_SCOPE::RANDOM_POS, KSSkillRandPosScope},  {SKILL_SCOPE::SPECIFIC_TARGET, KSSkillSpecificScope},
    {SKILL_SCOPE::CONDITION, KSSkillConditionScope},
};

} // namespace

ScopeKind CreateSkillScope(Columns& columns)
{
    const auto& row = columns.Row<CoreObjects::Skill>();
    if (const auto make = FindKind(ScopeKinds, row.ScopeType()))
        return make(columns);
    columns.Fault(Format("KSSkill SkillData[{0}] ScopeType[{1}] Miss...", row.SerialNumber(), row.ScopeType()));
    // After the fault the skill falls back to its owner as the target, so the caller still gets a
    // function it can call.
    return KSSkillSelfScope(columns);
}
