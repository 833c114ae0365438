/*
 * Turns a table row into a filter and tests units against it. While the tables are compiled, the
 * row and the filters it links to are checked and their codes gathered into two flat lists, so a
 * test in battle only searches those lists and follows no links.
 */
#include "simulation/units/scopes/scope_excluded.h"

#include "base/format.h"
#include "coreobjects/links.h"
#include "simulation/units/skills/columns.h"
#include "simulation/units/unit.h"

#include <algorithm>

bool KSScopeExcluded::CheckExcluded(const KSWardlineAI& unit) const
{
    // Either list is enough to exclude a unit, and an empty filter excludes none. A unit whose
    // type has the value 2 matches the code 3.
    return std::ranges::count(UnitTypeCodes, static_cast<int>(unit.Data.UnitType) + 1) > 0 ||
           std::ranges::any_of(Buffs, [&](std::int32_t buff) { return unit.Buffs.HasBuff(buff); });
}

KSScopeExcluded CreateSkillScopeExcluded(CoreObjects::SkillScopeExcluded& row, Columns& columns)
{
    enum ExcludedType
    {
        Nobody,
        ByUnitType,
        ByBuff,
        ByOtherFilters
    };

    CoreObjectManager& store = CoreObjectManager::Current();
    // Fault() only records a message, so a row that fails these checks still yields a filter.
    if (row.ExcludedType() < Nobody || row.ExcludedType() > ByOtherFilters)
        columns.Fault(
            Format("[KSScopeExcludedDataCenter] CreateSkillScopeExcluded[{0}] Type Miss...", row.SerialNumber()));
    if (IsInLoop(row, store))
        columns.Fault("its list of filters leads back to it");
    for (const std::int64_t member : row.Links())
        if (!store.contains({row.ID().Category, member}))
            columns.Fault(Format("[KSScopeExcludedDataCenter] CreateSkillScopeExcluded[{0}] Miss...", member));

    KSScopeExcluded filter;
    for (const CoreObjects::SkillScopeExcluded* const part : FollowLinks(row, store)) {
        if (part->ExcludedType() != ByUnitType && part->ExcludedType() != ByBuff)
            continue;
        std::ranges::copy(part->Excluded(),
                          std::back_inserter(part->ExcludedType() == ByBuff ? filter.Buffs : filter.UnitTypeCodes));
    }
    return filter;
}
