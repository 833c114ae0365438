// Effects that cast other skills, give them and take them away.
#include "simulation/units/effects/effect_kinds.h"

// Rolls for each pair of target and skill, so two targets and three skills make six rolls.
KSEffect KSTriggerSkillEffect(Columns& columns)
{
    struct SkillChance
    {
        const SkillData* Skill;
        int Chance;
    };
    std::vector<SkillChance> skills;
    for (const int column : {1, 3, 5})
        if (const SkillData* const skill = columns.Book().FindSkill(columns.IntOrZero(column)))
            skills.push_back({skill, columns.IntOrZero(column + 1)});

    // Also for dead targets: a skill may trigger another one on a unit that it has just killed.
    return {[skills](KSSkill& skill, UnitSpan targets) {
        for (const KSWardlineAI* const target : targets) {
            for (const SkillChance& entry : skills) {
                if (!skill.Battle.NextProb(entry.Chance))
                    continue;
                // Prefers the target's own instance of the skill. Failing that, a skill that
                // triggers itself reuses the running instance, and only then is a new one made
                // from the current skill.
                KSSkill* picked = target->Skills.GetSkill(*entry.Skill);
                if (!picked && entry.Skill == &skill.Data)
                    picked = &skill;
                if (!picked)
                    picked = &skill.Battle.Skills.Make<KSTriggeredSkill>(*entry.Skill, skill);
                // Set before the cast, since a reused instance may still hold the position of an
                // earlier one.
                picked->TargetPos = skill.TargetPos;
                picked->Cast();
            }
        }
    }};
}

// Takes up to seven skills, created in column order.
KSEffect KSCreateSkillEffect(Columns& columns)
{
    return OnEachTarget([skills = NamedSkills(columns, 1, 7)](KSSkill&, KSWardlineAI& target) {
        for (const SkillData* const skill : skills)
            target.Skills.CreateSkill(skill);
    });
}

// Names its skills in the same columns as KSCreateSkillEffect, and targets already dead are
// skipped.
KSEffect KSRemoveSkillEffect(Columns& columns)
{
    return OnEachTarget([skills = NamedSkills(columns, 1, 7)](KSSkill&, KSWardlineAI& target) {
        for (const SkillData* const skill : skills)
            target.Skills.RemoveSkill(skill);
    });
}
