/*
 * Runs a battle's card casts and projectiles. The public card casts differ in the skill object
 * they make and share Cast, which casts the main skill and then the special ones. Projectiles
 * enter through AddProjectile, and each DoGameTurn drops the expired ones before it moves the
 * rest.
 */
#include "simulation/units/skills/skill_runtime.h"

#include "simulation/battle_simulation.h"

void SkillRuntime::DoGameTurn()
{
    if (m_Projectiles.empty())
        return;
    // A projectile that expires during its move below stays listed until the next call.
    std::erase_if(m_Projectiles, [](const KSProjectile& projectile) { return projectile.Expired(); });
    // Do() may launch projectiles: the count is fixed so that they wait a frame, and the loop uses
    // an index because emplace_back invalidates a deque's iterators, though not references to its
    // elements.
    for (std::size_t i = 0, count = m_Projectiles.size(); i < count; ++i)
        m_Projectiles[i].Do();
}

void SkillRuntime::AddProjectile(KSSkill& skill, FVector3 from, FVector3 to, KSWardlineAI* target)
{
    if (m_Projectiles.size() >= MaxProjectiles)
        return;
    // The counter only advances for projectiles that are really launched, and IDs aren't reused
    // after removal.
    const KSProjectile& projectile = m_Projectiles.emplace_back(m_ProjectileCount++, skill, from, to, target);
    m_Battle.Emit({.Type = BattleEvent::Kind::ProjectileLaunched,
                   .Unit = skill.OwnAI,
                   .Other = projectile.Target(),
                   .Player = skill.PlayerID,
                   .Serial = projectile.Data().Serial,
                   .Value = projectile.ID(),
                   .Position = from});
}

void SkillRuntime::CastCard(WLBattlePlayerID player, const DeckCard& card, FVector3 to)
{
    const SkillData* const skill = card.Data->Skill;
    // A card without a main skill still goes through Cast, for its special skills.
    Cast(skill ? &Make<KSCardSkill>(m_Battle, *skill, player, &card) : nullptr, player, *card.Data, &card, to);
}

void SkillRuntime::CastRaceCard(WLBattlePlayerID player, const DeckCard& card, std::int64_t targetCardID, FVector3 to)
{
    KSRaceSkill* skill = nullptr;
    if (card.Data->Skill) {
        skill = &Make<KSRaceSkill>(m_Battle, *card.Data->Skill, player, &card);
        skill->TargetCardID = targetCardID;
    }
    Cast(skill, player, *card.Data, &card, to);
}

void SkillRuntime::CastGuardian(WLBattlePlayerID player, const CardData& card)
{
    Cast(card.Skill ? &Make<KSCardSkill>(m_Battle, *card.Skill, player, nullptr) : nullptr, player, card, nullptr,
         FVector3::Zero);
}

void SkillRuntime::Cast(KSCardSkill* skill, WLBattlePlayerID player, const CardData& data, const DeckCard* card,
                        FVector3 to)
{
    const FVector3 from = m_Battle.Field.MagicStart(player.Side);
    if (skill) {
        skill->TargetPos = to;
        skill->Cast(from);
    }
    for (const SkillData* const row : data.SpecialSkills) {
        KSCardSkill& special = Make<KSCardSkill>(m_Battle, *row, player, card);
        // The position must be set before the check, since an area condition measures from
        // TargetPos. The check comes after the main cast, so it sees what that cast changed.
        special.TargetPos = to;
        if (special.CheckCondition())
            special.Cast(from);
    }
}

void SkillRuntime::AddToHash(StateHash& hash) const
{
    hash.Add(m_Skills.size(), m_Buffs.size(), m_ProjectileCount);
    for (const KSProjectile& projectile : m_Projectiles)
        hash.Add(projectile.ID(), projectile.Position(), projectile.TargetPos());
}
