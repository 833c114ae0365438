// The tables Skill, Effect, Buff, Projectile and SkillScopeExcluded, compiled once for any number of battles.
#pragma once

#include "simulation/units/buffs/buff_data.h"
#include "simulation/units/skills/skill_data.h"

#include <map>
#include <string>
#include <vector>

class SkillBook
{
public:
    // Compiles the rows of the current record store. An invalid row adds a line to `faults` and is skipped.
    explicit SkillBook(std::vector<std::string>& faults);
    SkillBook(const SkillBook&) = delete; // its entries point at each other
    SkillBook& operator=(const SkillBook&) = delete;

    // Null when there is no such row.
    const SkillData* FindSkill(std::int64_t serial) const { return Find(m_Skills, serial); }
    const BuffData* FindBuff(std::int64_t serial) const { return Find(m_Buffs, serial); }
    const KSScopeExcluded* FindExcluded(std::int64_t serial) const { return Find(m_Filters, serial); }

    const std::map<std::int64_t, SkillData>& Skills() const { return m_Skills; }
    const std::map<std::int64_t, BuffData>& Buffs() const { return m_Buffs; }

private:
    template <class T> static const T* Find(const std::map<std::int64_t, T>& entries, std::int64_t serial)
    {
        const auto found = entries.find(serial);
        return found == entries.end() ? nullptr : &found->second;
    }

    void CompileSkill(CoreObjects::Skill& row, std::vector<std::string>& faults);

    std::map<std::int64_t, SkillData> m_Skills;
    std::map<std::int64_t, KSEffect> m_Effects;
    std::map<std::int64_t, BuffData> m_Buffs;
    std::map<std::int64_t, ProjectileData> m_Projectiles;
    std::map<std::int64_t, KSScopeExcluded> m_Filters;
};
