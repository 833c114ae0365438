/*
 * Registers the skill record classes and finds the rows that a skill or an exclusion rule points
 * to. Links gives rows of the same class, References those of other classes, where the trigger and
 * scope types decide which columns count.
 */
#include "coreobjects/records/battle/skills.h"

#include "coreobjects/number_lists.h"

namespace CoreObjects {

REGISTER_RECORDS(Skill, SkillScopeExcluded, Projectile);

std::vector<std::int64_t> Skill::Links() const
{
    std::vector<std::int64_t> links{TriggeredSkill(), ComboSkill()};
    // Drops 0, which means none, and the skill's own serial, since a skill may repeat itself but
    // links must not form a cycle.
    std::erase_if(links, [&](std::int64_t serial) { return serial == 0 || serial == SerialNumber(); });
    return links;
}

std::vector<CoreID> Skill::References() const
{
    std::vector<CoreID> references;
    const auto add = [&](const char* category, const std::string& column) {
        for (const std::int32_t serial : NumberLists::Serials(column))
            references.push_back({category, serial});
    };

    if (TiggerCond(1) == std::to_string(static_cast<int>(SKILL_TRIGGER::TRIGGER_AREA_CHECK)))
        add("SkillScopeExcluded", TiggerCond(7));
    switch (static_cast<SKILL_SCOPE>(ScopeType())) {
    case SKILL_SCOPE::AREA:
        // Otherwise column 5 is a target rule, not a Buff serial.
        if (ScopeCond(4) == "5")
            add("Buff", ScopeCond(5));
        break;
    case SKILL_SCOPE::RIDE:
        add("Buff", ScopeCond(2));
        add("Buff", ScopeCond(3));
        break;
    case SKILL_SCOPE::TWO_GROUP:
        add("Buff", ScopeCond(2));
        add("Buff", ScopeCond(4));
        break;
    default:
        break;
    }
    return references;
}

std::vector<std::int32_t> SkillScopeExcluded::Excluded() const
{
    std::vector<std::int32_t> excluded = NumberLists::Serials(ExcludedPara1());
    std::erase(excluded, 0);
    return excluded;
}

std::vector<std::int64_t> SkillScopeExcluded::Links() const
{
    // Other types list unit types or buffs, whose numbers would be mistaken for rules.
    if (ExcludedType() != 3)
        return {};
    const std::vector<std::int32_t> rules = Excluded();
    return {rules.begin(), rules.end()};
}

} // namespace CoreObjects
