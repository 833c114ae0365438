// A skill in a battle: one caster's use of a Skill row. Its condition says when it fires, its scope whom it reaches,
// and its effects what happens to them, at once or when its projectile arrives.
#pragma once

#include "battle/engine/state_hash.h"
#include "battle/units/skills/skill_data.h"

#include <memory>

class KSSkill
{
public:
    virtual ~KSSkill() = default;
    KSSkill(const KSSkill&) = delete;

    BattleSimulation& Battle;
    const SkillData& Data;
    const WLBattlePlayerID PlayerID;
    KSWardlineAI* const OwnAI; // none for a card; it may be dead by the time that a projectile arrives
    const int Level;
    const FInt32 LevelRatio;

    FVector3 TargetPos;          // set before a cast; its projectiles move it along
    FInt32 ProjectileExpireTime; // how long they stay after they have arrived
    KSSkillScope Scope;

    // At TargetPos, without asking the condition. Projectiles start at `from`, or else at the owner.
    void Cast(std::optional<FVector3> from = {});

    // The follow-up for the next hit of a command; none if it has none.
    KSSkill* ComboSkill() { return Data.ComboSkill == &Data ? this : m_ComboSkill.get(); }

    // What the scope would find at a position. Changes nothing and draws nothing; none when it would fail.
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
    bool m_Predicts = false; // its targets are told of the damage that is on its way

private:
    void Predict(KSWardlineAI& target);
    void Launch(FVector3 from, FVector3 to, KSWardlineAI* target);

    std::unique_ptr<KSSkill> m_TriggeredSkill; // none when it is this skill itself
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

    // Where the owner casts it: an attack at its target, anything else where it stands.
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
    // Without a card it has level 1 and the values of the highest.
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
