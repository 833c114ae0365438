// The real-time set: a unit finds the nearest enemy, goes there, and attacks whenever its cooldown is over.
//
//     SEARCH_MOVE > WAITING_ATTACK > PERFORM_ATTACK > WAITING_ATTACK …
#pragma once

#include "simulation/units/logic/unit_state.h"

// The base of the logics that look for a target. Their state is where the unit returns to after an interruption.
class SearchLogic : public KSWLBaseLogic
{
public:
    // The taunter, else the nearest enemy in attack range, else in alert range, else the nearest core.
    static KSWardlineAI* StandardSearchTarget(const KSWardlineAI& unit);

    void FirstDo() override;
    void FinalDo() override;

protected:
    void Chase(KSWardlineAI& target, KSGlobalEnum::UNIT_MOVE_TYPE moveType);
    void AttackIfInRange(KSWardlineAI* target, StateID waitingState = StateID::WAITING_ATTACK);
    KSWardlineAI* NearestInAlertRange() const;
};

class KSSearchMoveLogic final : public SearchLogic
{
public:
    void DoLogic() override;
};

// Never moves.
class KSRoyalTowerSearchLogic final : public SearchLogic
{
public:
    void DoLogic() override;
};

// Attacks from its vehicle.
class KSRideSearchLogic final : public SearchLogic
{
public:
    void DoLogic() override;
};

// A guard idles until an enemy comes within its alert range…
class KSDevilSearchStandLogic final : public SearchLogic
{
public:
    void DoLogic() override;
};

// …and chases only while one is in that range.
class KSDevilSearchMoveLogic final : public SearchLogic
{
public:
    void DoLogic() override;
};

// Waits next to the target for the cooldown.
class KSAttackLogic : public KSWLBaseLogic
{
public:
    void DoLogic() override;

private:
    virtual void BeforeAttack() {}
};

// The same, but a taunter or a nearer enemy in range takes over at each attack.
class KSSearchAttackLogic final : public KSAttackLogic
{
    void BeforeAttack() override;
};

// Plays one attack, which fires at the clip's hit time.
class KSPerformAttackLogic final : public KSWLBaseLogic
{
public:
    void FirstDo() override { m_HasFired = false; }
    void DoLogic() override;

private:
    bool m_HasFired = false;
};

// Only plays the clip of a cast.
class KSPerformCastLogic final : public KSWLBaseLogic
{
public:
    void DoLogic() override;
};

// In the global state: counts the attack cooldown down, and lets cooldown and area skills cast.
class KSSkillCheckLogic final : public KSWLBaseLogic
{
public:
    void DoLogic() override;
};

// In the global state: ages buffs and skill cooldowns with time, as turns do in the command set.
class AgeingLogic final : public KSWLBaseLogic
{
public:
    void DoLogic() override;
};
