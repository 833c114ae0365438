/*
 * Registers three record classes and turns their raw fields into lists of linked serials, dropping
 * entries that name no record.
 */
#include "coreobjects/records/skills.h"

#include "coreobjects/number_lists.h"

namespace CoreObjects {

static const RegisterRecords<Skill, SkillScopeExcluded, Projectile> s_Registered;

std::vector<std::int64_t> Skill::Links() const
{
    std::vector<std::int64_t> links{TriggeredSkill(), ComboSkill()};
    // A skill that names itself is dropped like a 0: serial 5 with the fields 5 and 0 has no
    // links.
    std::erase_if(links, [&](std::int64_t serial) { return serial == 0 || serial == SerialNumber(); });
    return links;
}

std::vector<std::int32_t> SkillScopeExcluded::Excluded() const
{
    std::vector<std::int32_t> excluded = NumberLists::Serials(ExcludedPara1());
    std::erase(excluded, 0);
    return excluded;
}

std::vector<std::int32_t> SkillScopeExcluded::Links() const
{
    // For other types the numbers stay readable through Excluded() but aren't links.
    return ExcludedType() == 3 ? Excluded() : std::vector<std::int32_t>();
}

} // namespace CoreObjects
