/*
 * Keeps the list of skills that a unit has and casts them when a trigger is offered. Own and lent
 * skills both enter through Add, which keeps one entry for a row and sets the trigger's bit, so
 * that CastSkill can reject offers cheaply. Offer then checks and casts each match. Casts can
 * change the list, so casting loops walk a Snapshot, and the battle's SkillRuntime keeps removed
 * skills alive.
 */
#include "simulation/units/skills/skill_table.h"

#include "base/log.h"
#include "simulation/battle_simulation.h"
#include "simulation/units/skills/snapshot.h"

#include <algorithm>

void SkillTable::CreateSkill(const SkillData* data)
{
    if (KSUnitSkill* const skill = Add(data)) {
        // A skill that was only lent so far becomes the unit's own, so the last Revoke no longer
        // removes it.
        skill->IsOwn = true;
        CastIfInstant(*skill);
    }
}

void SkillTable::Lend(const SkillData* data)
{
    if (KSUnitSkill* const skill = Add(data)) {
        // Loans are counted: after two Lends, the first Revoke leaves one loan and the second
        // removes the skill.
        ++skill->Loans;
        CastIfInstant(*skill);
    }
}

void SkillTable::Revoke(const SkillData* data)
{
    KSUnitSkill* const skill = data ? GetSkill(*data) : nullptr;
    if (skill && --skill->Loans <= 0 && !skill->IsOwn)
        RemoveSkill(data);
}

// The unit's skill of that row, which is created if it has none.
KSUnitSkill* SkillTable::Add(const SkillData* data)
{
    if (!data)
        return nullptr;
    if (KSUnitSkill* const skill = GetSkill(*data))
        return skill;
    if (!data->IsUnitSkill) {
        Log::Error("[WLAI] Skill type error.");
        return nullptr;
    }
    m_Triggers |= Bit(data->Trigger);
    // The table holds a plain pointer; the object belongs to the battle.
    return m_Skills.emplace_back(&m_Unit.Battle.Skills.Make<KSUnitSkill>(*data, m_Unit));
}

void SkillTable::RemoveSkill(const SkillData* data)
{
    // Only the pointer goes, so a skill can be removed during its own cast or condition check.
    std::erase_if(m_Skills, [&](const KSUnitSkill* skill) { return &skill->Data == data; });
}

void SkillTable::CastInstantSkills()
{
    // Until this is set, CastIfInstant does nothing and instant skills wait in the table. It is
    // set before the loop, so skills added by these casts are cast at once.
    m_InitialFinished = true;
    for (KSUnitSkill* const skill : Snapshot(m_Skills))
        CastIfInstant(*skill);
}

void SkillTable::CastIfInstant(KSUnitSkill& skill)
{
    // It leaves the table first, so that nothing that it triggers can cast it again.
    if (m_InitialFinished && skill.Data.IsInstant && std::erase(m_Skills, &skill) > 0) {
        skill.TargetPos = m_Unit.Position;
        skill.Cast();
    }
}

KSUnitSkill* SkillTable::GetSkill(SKILL_TRIGGER trigger) const
{
    const auto found = std::ranges::find(m_Skills, trigger, [](const KSUnitSkill* s) { return s->Data.Trigger; });
    return found == m_Skills.end() ? nullptr : *found;
}

KSUnitSkill* SkillTable::GetSkill(const SkillData& data) const
{
    // Rows are compared by address, which works because each is a single entry of the SkillBook.
    const auto found = std::ranges::find(m_Skills, &data, [](const KSUnitSkill* s) { return &s->Data; });
    return found == m_Skills.end() ? nullptr : *found;
}

void SkillTable::Offer(SKILL_TRIGGER trigger, const SkillData* only, bool justDoIt)
{
    for (KSUnitSkill* const skill : Snapshot(m_Skills)) {
        if (skill->Data.Trigger != trigger || (only && &skill->Data != only))
            continue;
        // Set before the check, because an area condition measures from TargetPos.
        skill->TargetPos = skill->AimedPosition();
        // The snapshot can still hold a skill that an earlier cast removed, so GetSkill confirms
        // that it is in the table. `justDoIt` skips both tests.
        if (!justDoIt && !(skill->CheckCondition() && GetSkill(skill->Data)))
            continue;

        // Before the cast, or a skill that heals its owner would retrigger itself.
        if (trigger == SKILL_TRIGGER::TRIGGER_CD || trigger == SKILL_TRIGGER::TRIGGER_SELF_HP)
            skill->Reset();
        skill->Cast();
        if (trigger == SKILL_TRIGGER::TRIGGER_ATTACK)
            m_Unit.Buffs.AICastSkillAttack();
    }
}

void SkillTable::TriggerAttackResultSkill(const AttackResult& result)
{
    OfferResult(SKILL_TRIGGER::TRIGGER_ATTACK_RESULT, result);
}

void SkillTable::TriggerUnderAttackResultSkill(const AttackResult& result)
{
    OfferResult(SKILL_TRIGGER::TRIGGER_UNDERATTACK_RESULT, result);
}

void SkillTable::OfferResult(SKILL_TRIGGER trigger, const AttackResult& result)
{
    if (!Has(trigger))
        return;
    // The skills get the result before the first cast, since their conditions judge by it.
    for (KSUnitSkill* const skill : m_Skills)
        if (skill->Data.Trigger == trigger)
            skill->SetAttackResult(result);
    CastSkill(trigger);
}

void SkillTable::Calculate(FInt32 step)
{
    for (KSUnitSkill* const skill : m_Skills)
        skill->Calculate(step);
}

void SkillTable::Reset(SKILL_TRIGGER trigger)
{
    for (KSUnitSkill* const skill : m_Skills)
        if (skill->Data.Trigger == trigger)
            skill->Reset();
}

bool SkillTable::CheckCondition(SKILL_TRIGGER trigger) const
{
    KSUnitSkill* const skill = GetSkill(trigger);
    return skill && !IsSilenced(trigger) && skill->CheckCondition();
}

bool SkillTable::IsSilenced(SKILL_TRIGGER trigger) const
{
    const KSUnitSkill* const skill = GetSkill(trigger);
    return skill && skill->Data.Silenced && m_Unit.Buffs.HasBuffWithType(BUFF_EFFECT::SILENCED);
}

std::optional<KSSkillScope> SkillTable::PreviewScope(SKILL_TRIGGER trigger) const
{
    const KSUnitSkill* const skill = GetSkill(trigger);
    return skill ? skill->PreviewScope(skill->AimedPosition()) : std::nullopt;
}

bool SkillTable::IsMelee(SKILL_TRIGGER trigger) const
{
    const KSUnitSkill* const skill = GetSkill(trigger);
    // Any AirFire but 0 counts here, whereas HitsFlying() needs exactly 1.
    return skill && skill->Data.AirFire != 0;
}

SkillCooldown SkillTable::Display(SKILL_TRIGGER trigger) const
{
    const KSUnitSkill* const skill = GetSkill(trigger);
    return skill ? skill->Display() : SkillCooldown();
}

void SkillTable::PreDoScope()
{
    // 0 stands for no seed, so the draw is shifted by one: a draw of 0 gives seed 1. A repeated
    // call before PostDoScope keeps the seed and draws nothing.
    if (m_RandomSeed == 0)
        m_RandomSeed = static_cast<std::uint32_t>(m_Unit.Battle.SecondRandom.Next()) + 1;
}

void SkillTable::AddToHash(StateHash& hash) const
{
    hash.Add(m_RandomSeed);
    for (const KSUnitSkill* const skill : m_Skills)
        skill->AddToHash(hash);
}
