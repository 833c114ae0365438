/*
 * Flies a projectile frame by frame and applies its skill's effects. A point projectile acts once,
 * on arrival, and then lingers for the skill's expire time; the other kinds hit opponents along
 * their way and expire as soon as they arrive. The skill is shared with its other projectiles, so
 * its TargetPos is set to this one's position before any effect runs.
 */
#include "simulation/units/skills/projectile.h"

#include "simulation/units/scopes/unit_search.h"

KSProjectile::KSProjectile(int id, KSSkill& skill, FVector3 from, FVector3 to, KSWardlineAI* target)
    : m_ID(id), m_Skill(&skill), m_Target(target), m_StartPos(from), m_TargetPos(to), m_Position(from)
{
    // Only the direction of the aim counts here: from x = 0 towards x = 2 with a length of 10, the
    // flight ends at x = 10.
    if (Data().Type != ProjectileData::Kind::Point) {
        m_Target = nullptr;
        m_TargetPos = from + (to - from).Normalized() * Data().Length;
    }
}

void KSProjectile::Do()
{
    if (HasArrived()) {
        m_Skill->TargetPos = m_Position;
        *m_TimeLeft -= KSGlobalDefine::GAME_FRAME_FIXED_SECONDS;
        return;
    }

    const bool isPoint = Data().Type == ProjectileData::Kind::Point;
    // Moving comes before the hits, so units around the end point are also hit in the last frame.
    const bool isUnderWay = Move();
    if (!isPoint)
        DoTrigger();
    if (isUnderWay)
        return;
    // The first arrival swaps the ends and flies on; the second finds the flag set and falls
    // through to the real arrival.
    if (Data().Type == ProjectileData::Kind::Boomerang && !std::exchange(m_IsReturnBack, true)) {
        std::swap(m_StartPos, m_TargetPos);
        return;
    }

    m_Skill->Battle.Emit({.Type = BattleEvent::Kind::ProjectileArrived,
                          .Unit = m_Skill->OwnAI,
                          .Other = m_Target,
                          .Player = m_Skill->PlayerID,
                          .Serial = Data().Serial,
                          .Value = m_ID,
                          .Position = m_Position});
    if (isPoint)
        ActOnArrival();
    m_Skill->CastTriggerSkill();
    // Setting the time is what marks the projectile as arrived, so this comes after the effects.
    m_TimeLeft = isPoint ? m_Skill->ProjectileExpireTime : FInt32::Zero;
}

bool KSProjectile::Move()
{
    const FVector3 remaining = m_TargetPos - m_Position;
    const FVector3 step = remaining.Normalized() * Data().Speed * KSGlobalDefine::GAME_FRAME_FIXED_SECONDS;
    // A step that would reach or pass the end point lands exactly on it.
    const bool isUnderWay = step.MagnitudeSqu() < remaining.MagnitudeSqu();
    m_Position = isUnderWay ? m_Position + step : m_TargetPos;
    m_Skill->TargetPos = m_Position;
    return isUnderWay;
}

void KSProjectile::ActOnArrival()
{
    // The scope is searched anew at the point of arrival. Null applies the effects to all that it
    // finds, otherwise they go to the launch target alone.
    if (m_Skill->DoScope())
        m_Skill->DoEffect(m_Skill->Data.ProjectileType == SkillData::Aim::Homing ? nullptr : m_Target);
}

// Hits the opponents around it that it hasn't hit yet.
void KSProjectile::DoTrigger()
{
    // The search appends only units that aren't listed yet, so those from this index on are new.
    // As the list is kept for the whole flight, a returning boomerang doesn't hit a unit twice.
    const std::size_t hitBefore = m_TriggeredList.size();
    SearchTarget(m_Skill->Query(), TARGET_SIDE_TYPE::OPPONENT, m_Position, Data().Radius, m_TriggeredList);
    for (std::size_t i = hitBefore; i < m_TriggeredList.size(); ++i)
        m_Skill->DoEffect(m_TriggeredList[i]);
}
