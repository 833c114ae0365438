// One unit in a battle: its attributes, its state machine, its target and its hit points. Skills, buffs, bonds and
// walking are members of their own. A unit keeps its address for the battle's lifetime, even after it is destroyed.
#pragma once

#include "simulation/battle_events.h"
#include "simulation/battle_grid.h"
#include "simulation/state_hash.h"
#include "simulation/units/buffs/buff_host.h"
#include "simulation/units/effects/unit_bonds.h"
#include "simulation/units/logic/unit_state.h"
#include "simulation/units/path/unit_walker.h"
#include "simulation/units/skills/skill_table.h"
#include "simulation/units/unit_data.h"

#include <optional>
#include <span>
#include <vector>

class BattleSimulation;
class KSWardlineAI;
struct CardData;

using UnitList = std::vector<KSWardlineAI*>;

// Plain data; callers keep the value within its limits.
template <class T> struct KSAttribute
{
    T Minimal{};
    T Maxmal{};
    T Current{};
};

class KSWardlineAI
{
public:
    struct Origin
    {
        WLBattlePlayerID PlayerID{};
        int Level = 1;
        int MaxLevel = 1;
        FVector3 Position{};
        FInt32 DeployTime{};
        const CardData* Card = nullptr; // null for a summoned unit
        const SkillData* SpecialAbility = nullptr;
        int LocateIdx = -1; // its slot if it is a starting unit
        std::optional<KSBattleGrid::Area> BlockedCells{};
    };

    // The best candidate so far of a search through several lists.
    struct Nearest
    {
        KSWardlineAI* Unit = nullptr;
        FInt32 Distance = FInt32::MaxValue; // between the edges
    };
    enum class Within
    {
        Anywhere,
        AlertRange,
        AttackRange
    };

    // Only KSWLAIManager::Create() calls these two.
    KSWardlineAI(BattleSimulation& battle, const UnitData& data, const Origin& origin, int sid);
    void Initial();
    KSWardlineAI(const KSWardlineAI&) = delete;

    int Side() const { return PlayerID.Side; }
    int EnemySide() const { return Side() ^ 1; }
    bool IsDeadOrWillDestroy() const { return IsDead || WillDestroy; }
    // Whether the other side scores when it dies.
    bool IsGoal() const;
    bool Exists() const { return !IsDestroyed; }

    // A passenger has those of its vehicle.
    FInt32 MaxColliderEdge() const { return Carrier().Data.Radius; }
    FVector3 ProjectPoint() const { return Carrier().Position; }
    // Point 0 to 2 of its body on the field; nullopt if the body lacks it.
    std::optional<FVector3> SummonPoint(int point) const;

    // Life and states: unit.cpp.
    void Work();
    void Birth(); // Starting units only: no gauge fills until all have played their clip.
    void ChangeState(StateID state);
    StateID State() const { return m_State; }
    bool HasState(StateID state) const { return !Data.State(state).Logics.empty(); }
    bool IsBeingPushed() const { return m_State == StateID::PUSH_BACK; }
    bool IsFrozen() const { return Buffs.HasBuffWithType(BUFF_EFFECT::FROZEN); }
    void GlobalStateCheckCondition(CondType event, std::int64_t id = 0);
    void PushBack(FVector3 velocity, FInt32 seconds); // raises PUSHBACK
    // Enables or disables cooldown and area skills. They stay off while the unit is frozen.
    void EnableSkillChecks(bool on) { m_SkillChecks = on; }
    bool AreSkillChecksEnabled() const { return m_SkillChecks && !IsFrozen(); }
    void Death();
    void WillBeDestroy(); // removes it without firing death triggers

    // Targets: unit_targeting.cpp.
    KSWardlineAI* Target() const { return m_Target && m_Target->Exists() ? m_Target : nullptr; }
    void SetTarget(KSWardlineAI* target) { m_Target = target; }
    KSWardlineAI* HiTarget() const { return m_HiTarget && !m_HiTarget->IsDeadOrWillDestroy() ? m_HiTarget : nullptr; }
    void SetHiTarget(KSWardlineAI* taunter); // also sets the target; null ends the taunt
    bool IsCanBeTarget() const
    {
        return !IsDeadOrWillDestroy() && !IsPredictDeath() && !Buffs.HasBuffWithType(BUFF_EFFECT::INVISIBLE);
    }
    // Of two that are equally near, the later one wins.
    void SearchTarget(std::span<KSWardlineAI* const> candidates, Nearest& best, Within within) const;
    // The first of the units over which it has the greatest type advantage, beginning with `current`.
    KSWardlineAI* SearchTargetByAdvantage(const UnitList& candidates, KSWardlineAI* current) const;
    // The offset narrows the ring from both sides.
    bool CheckAttackRange(const KSWardlineAI& target, FInt32 offset) const;

    // Hit points: unit_damage.cpp. Forced damage ignores attack buffs, immunity and shields.
    void UnderAttack(KSWardlineAI* attacker, int skillDamage, bool forceDamage, ETextType text = ETextType::Damage);
    void RecoveryHP(int addHP, ETextType text = ETextType::Recover, std::int64_t stringID = 0); // negative: damage
    void GetLastHit(); // credits it with a kill

    // Predicted damage of hits in flight, so that no unit targets one that is already doomed.
    void UnderLockOn(const KSWardlineAI* attacker, int skillDamage);
    void RecoverPredict(const KSWardlineAI* attacker, int finalAtk);
    void ResetPredictHp();
    int PredictHp() const { return TruncateToInt(static_cast<double>(HP.Current - m_PredictedDamage)); }
    bool IsPredictDeath() const { return HP.Current <= m_PredictedDamage; }

    // After buffs. The hit speed is the time from one action to the next.
    FInt32 FinalAttackRange() const { return Buffs.Final(BUFF_EFFECT::ATK_RANGE, Data.MaxRange); }
    FInt32 FinalHitSpeed() const { return Buffs.Final(BUFF_EFFECT::ATK_SPEED, HitSpeed.Maxmal); }

    void AddToHash(StateHash& hash) const;

    BattleSimulation& Battle;
    const UnitData& Data;
    const int SID; // the unit's 0-based id in the battle
    const WLBattlePlayerID PlayerID;
    const int Level;
    const int MaxLevel;
    const FInt32 LevelRatio;
    const CardData* const Card;
    const SkillData* const SpecialAbility;
    const int LocateIdx;

    KSAttribute<int> HP;
    KSAttribute<FInt32> HitSpeed; // Current is the gauge of the command set; a Minimal other than 0 keeps it for once
    FInt32 ExistTime;             // 0: unlimited

    FVector3 Position;
    FVector3 Facing;   // the model's facing; no rule reads it
    FInt32 DeployTime; // the delay left before it acts
    FInt32 HitCount;   // the attack cooldown that is left, in the real-time set
    FInt32 MoveTime;   // how long it has been chasing
    FVector3 PushBackDir;
    FInt32 PushBackTime;
    StateID StandardStateID = StateID::SEARCH_MOVE; // the state that it returns to after an interruption
    SKILL_TRIGGER CommandGive = SKILL_TRIGGER::TRIGGER_NONE;
    bool IsMeleeCommand = false; // It jumps to its target for this turn, and back.
    int TotalKillCount = 0;
    std::optional<int> Weight;                      // nullopt once it is no longer indexed
    std::optional<KSBattleGrid::Area> BlockedCells; // of a deployed building

    bool IsDead = false;
    bool WillDestroy = false;
    bool IsDestroyed = false;
    bool IsPassenger = false;
    bool IsGuideCheat = false; // never drops below 1 HP

    SkillTable Skills{*this};
    BuffHost Buffs{*this};
    UnitBonds Bonds{*this};
    UnitWalker Walker{*this};

private:
    struct PredicNode
    {
        const KSWardlineAI* Attacker;
        int Value;
        FInt32 AccTime;
    };

    const KSWardlineAI& Carrier() const { return IsPassenger && Bonds.Vehicle() ? Bonds.Vehicle()->Carrier() : *this; }
    KSState& StateOf(StateID state) { return m_States[static_cast<std::size_t>(state)]; }
    void EnterState();
    void AdvanceBirth();
    void EndBirth();
    void AgePredictions();
    bool IsInRing(FInt32 range, FInt32 distanceSqu, FInt32 edges, FInt32 offset) const;
    int ApplyAttacker(KSWardlineAI& attacker, int damage, bool& critical);
    void ShowHit(const KSWardlineAI* attacker, bool critical);

    StateID m_State = StateID::POP;
    bool m_CurrentStateNeedFirstDo = true;
    bool m_GlobalStateNeedFirstDo = true;
    bool m_SkillChecks = true;
    bool m_IsDying = false; // The killer's skills run first; nothing they do can save it or kill it again.
    std::optional<FInt32> m_BirthTimeLeft;

    KSWardlineAI* m_Target = nullptr;
    KSWardlineAI* m_HiTarget = nullptr;
    std::vector<PredicNode> m_PredicNodes;
    std::int64_t m_PredictedDamage = 0; // their sum

    std::array<KSState, StateCount> m_States;
};
