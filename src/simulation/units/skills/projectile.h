// A projectile carries a skill's effects across the field. Only its flight is simulated, to the point where its target
// was at launch; its visual trajectory is up to the view.
#pragma once

#include "simulation/units/skills/skill.h"

class KSProjectile
{
public:
    KSProjectile(int id, KSSkill& skill, FVector3 from, FVector3 to, KSWardlineAI* target);

    // One frame.
    void Do();

    int ID() const { return m_ID; } // the projectile's 0-based id in the battle
    const KSSkill& Skill() const { return *m_Skill; }
    const ProjectileData& Data() const { return *m_Skill->Data.Projectile; }
    const KSWardlineAI* Target() const { return m_Target; } // null: it flies to a point
    FVector3 StartPos() const { return m_StartPos; }        // a boomerang swaps these two when it turns
    FVector3 TargetPos() const { return m_TargetPos; }
    FVector3 Position() const { return m_Position; }
    bool HasArrived() const { return m_TimeLeft.has_value(); }
    bool Expired() const { return HasArrived() && *m_TimeLeft <= 0; }

private:
    bool Move(); // false once it has reached its end point
    void ActOnArrival();
    void DoTrigger();

    int m_ID;
    KSSkill* m_Skill;
    KSWardlineAI* m_Target;
    FVector3 m_StartPos;
    FVector3 m_TargetPos;
    FVector3 m_Position;
    std::optional<FInt32> m_TimeLeft; // the time left to linger after arrival
    bool m_IsReturnBack = false;
    UnitList m_TriggeredList; // the units that a direction projectile has hit
};
