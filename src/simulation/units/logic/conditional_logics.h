// The logics of the global state that react to a unit's events: with an effect, a clip or another state.
#pragma once

#include "simulation/units/logic/unit_state.h"

// On its row's Event: shows the Effect and enters the NextState.
class KSCondLogic : public KSWLBaseLogic
{
public:
    void CheckCondition(CondType event, std::int64_t id) override;
    bool IsConditional() const final { return true; }

protected:
    void React();
    void PlayEffect() const;
    void PlayAnimation() const;
};

// The same when the unit casts the skill in Match.
class KSCondCastCheckLogic final : public KSCondLogic
{
public:
    void CheckCondition(CondType event, std::int64_t id) override;
};

// The Effect and the Clip for a critical hit.
class KSCondCriticalLogic final : public KSCondLogic
{
public:
    void CheckCondition(CondType event, std::int64_t id) override;
};

// The Clip for any other hit.
class KSCondHitAnimationLogic final : public KSCondLogic
{
public:
    void CheckCondition(CondType event, std::int64_t id) override;
};

// The Effect for a hit by an attacker of the sub-type in Match.
class KSCondHitEffectLogic final : public KSCondLogic
{
public:
    void CheckCondition(CondType event, std::int64_t id) override;
};
