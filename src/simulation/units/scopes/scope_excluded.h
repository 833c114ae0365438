// Exclusion filters: units that a scope or an area check skips.
#pragma once

#include "coreobjects/records/battle/skills.h"

#include <cstdint>
#include <vector>

class Columns;
class KSWardlineAI;

// A SkillScopeExcluded row. One that lists other filters holds all that they exclude.
struct KSScopeExcluded
{
    std::vector<std::int32_t> UnitTypeCodes; // UNIT_TYPE + 1
    std::vector<std::int32_t> Buffs;

    bool CheckExcluded(const KSWardlineAI& unit) const;
};

inline bool IsExcluded(const KSScopeExcluded* filter, const KSWardlineAI& unit)
{
    return filter && filter->CheckExcluded(unit);
}

KSScopeExcluded CreateSkillScopeExcluded(CoreObjects::SkillScopeExcluded& row, Columns& columns);
