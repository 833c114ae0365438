// A skill in a battle: one caster's use of a Skill row. Its condition says when it fires, its scope selects the
// targets, and its effects apply to them, immediately or when its projectile arrives.
#pragma once

#include "simulation/state_hash.h"
#include "simulation/units/skills/skill_data.h"

#include <memory>

class KSSkill
{
public:
    virtual ~KSSkill() = default;
    KSSkill(const KSSkill&) = delete;

    BattleSimulation& Battle;
    const SkillData& Data;
    const WLBattlePlayerID PlayerID;
    KSWardlineAI* const OwnAI; // null for a card; it may be dead by the time that a projectile arrives
    const int Level;
    const FInt32 LevelRatio;

    FVector3 TargetPos;          // set before a cast; its projectiles move it along
    FInt32 ProjectileExpireTime; // how long they stay after they have arrived
    KSSkillScope Scope;

    // At TargetPos, without checking the condition. Projectiles start at `from`, or else at the owner.
    void Cast(std::optional<FVector3> from = {});

    // The follow-up for the next hit of a command; null if it has none.
    KSSkill* ComboSkill() { return Data.ComboSkill == &Data ? this : m_ComboSkill.get(); }

    // What the scope would find at a position. Has no side effects, not even on the RNG; nullopt when it would fail.
    std::optional<KSSkillScope> PreviewScope(FVector3 targetPos) const;

    // The steps of a cast that a projectile takes when it arrives.
    ScopeQuery Query() const;
    bool DoScope();
    void DoEffect(KSWardlineAI* only = nullptr); // on the scope's targets, or on one unit
    void CastTriggerSkill();

    void AddToHash(StateHash& hash) const { hash.Add(Data.Serial, TargetPos, m_Trigger.Count, m_Trigger.Stored); }

protected:
    KSSkill(BattleSimulation& battle, const SkillData& data, WLBattlePlayerID player, KSWardlineAI* owner, int level,
            FInt32 levelRatio);

    bool Check(const KSSkillTriggerCond& condition);

    TriggerState m_Trigger;
    bool m_Predicts = false; // registers predicted damage on its targets

private:
    void Predict(KSWardlineAI& target);
    void Launch(FVector3 from, FVector3 to, KSWardlineAI* target);

    std::unique_ptr<KSSkill> m_TriggeredSkill; // null when it is this skill itself
    std::unique_ptr<KSSkill> m_ComboSkill;     // likewise
};

// For the command panel.
struct SkillCooldown
{
    float Fraction = -1; // 1 just used, 0 ready; -1: it has no cooldown
    int RemainCD = 0;    // in own actions
};

class KSUnitSkill final : public KSSkill
{
public:
    KSUnitSkill(const SkillData& data, KSWardlineAI& owner);

    // Where the owner casts it: an attack at its target, anything else at its own position.
    FVector3 AimedPosition() const;

    bool CheckCondition() { return Check(Data.UnitCondition); }
    void Calculate(FInt32 step);
    void Reset() { m_Trigger.Reset(); }
    SkillCooldown Display() const;
    void SetAttackResult(const AttackResult& result) { m_Trigger.Result = result; }

    // The unit has it as long as it is its own or some buff lends it.
    bool IsOwn = false;
    int Loans = 0;
};

class KSCardSkill : public KSSkill
{
public:
    // Without a card it has level 1 and the values of max level.
    KSCardSkill(BattleSimulation& battle, const SkillData& data, WLBattlePlayerID player, const DeckCard* card);

    bool CheckCondition() { return Check(Data.CardCondition); }
};

class KSRaceSkill final : public KSCardSkill
{
public:
    using KSCardSkill::KSCardSkill;

    std::int64_t TargetCardID = 0; // the hand card that was dropped on the race card
};

// A follow-up, cast for the caller's owner at the caller's level.
class KSTriggeredSkill final : public KSSkill
{
public:
    KSTriggeredSkill(const SkillData& data, const KSSkill& caller)
        : KSSkill(caller.Battle, data, caller.PlayerID, caller.OwnAI, caller.Level, caller.LevelRatio)
    {
    }
};
