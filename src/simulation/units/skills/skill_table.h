// A unit's skills, indexed by trigger. Events of the unit offer a cast to the skills of one trigger, and each skill's
// condition decides whether it fires.
#pragma once

#include "simulation/units/skills/skill.h"

#include <vector>

class SkillTable
{
public:
    explicit SkillTable(KSWardlineAI& unit) : m_Unit(unit) {}

    // Ignores null, and a skill that the unit already has.
    void CreateSkill(const SkillData* data);
    void RemoveSkill(const SkillData* data);

    // For buffs. A lent skill is removed with its last loan, unless the unit has it as its own too.
    void Lend(const SkillData* data);
    void Revoke(const SkillData* data);

    // The last step of the unit's set-up: casts and drops its instant skills. Those added later are cast immediately.
    void CastInstantSkills();

    KSUnitSkill* GetSkill(SKILL_TRIGGER trigger) const; // the first one
    KSUnitSkill* GetSkill(const SkillData& data) const;

    // Offers a cast to every skill of the trigger, or to `only` one of them. `justDoIt` skips the conditions.
    void CastSkill(SKILL_TRIGGER trigger, const SkillData* only = nullptr, bool justDoIt = false)
    {
        if (Has(trigger))
            Offer(trigger, only, justDoIt);
    }

    void TriggerAttackResultSkill(const AttackResult& result);
    void TriggerUnderAttackResultSkill(const AttackResult& result);

    // Counts one own action on the cooldowns of all skills; a real-time unit counts a frame's time instead.
    void Calculate(FInt32 step = FInt32::One);
    void Reset(SKILL_TRIGGER trigger);

    // Queries on the first skill of a trigger; false without one.
    bool CheckCondition(SKILL_TRIGGER trigger) const; // for the commands it changes nothing
    bool IsSilenced(SKILL_TRIGGER trigger) const;
    std::optional<KSSkillScope> PreviewScope(SKILL_TRIGGER trigger) const; // no side effects, not even on the RNG
    bool DoScope(SKILL_TRIGGER trigger) const { return PreviewScope(trigger).has_value(); }
    bool IsMelee(SKILL_TRIGGER trigger) const;
    SkillCooldown Display(SKILL_TRIGGER trigger) const;

    // Between these two, every random pick of the unit's scopes comes out the same: during its turn, from the preview
    // to the last hit.
    void PreDoScope();
    void PostDoScope() { m_RandomSeed = 0; }
    std::uint32_t RandomSeed() const { return m_RandomSeed; }

    const std::vector<KSUnitSkill*>& All() const { return m_Skills; }
    void AddToHash(StateHash& hash) const;

private:
    bool Has(SKILL_TRIGGER trigger) const { return m_Triggers & Bit(trigger); }
    static std::uint32_t Bit(SKILL_TRIGGER trigger) { return 1u << (static_cast<int>(trigger) & 31); }
    KSUnitSkill* Add(const SkillData* data);
    void CastIfInstant(KSUnitSkill& skill);
    void Offer(SKILL_TRIGGER trigger, const SkillData* only, bool justDoIt);
    void OfferResult(SKILL_TRIGGER trigger, const AttackResult& result);

    KSWardlineAI& m_Unit;
    std::vector<KSUnitSkill*> m_Skills; // in order of creation; the battle's SkillRuntime owns them
    std::uint32_t m_Triggers = 0;       // a bit for each trigger that ever had a skill: most offers end here
    std::uint32_t m_RandomSeed = 0;
    bool m_InitialFinished = false;
};
