/*
 * Runs a skill from cast to effects. Cast() selects targets, announces the cast, and then either
 * applies the effects and the follow-up at once or launches projectiles, which call DoScope(),
 * DoEffect() and CastTriggerSkill() later. Scope and TargetPos are shared by these steps and
 * overwritten by each new cast or arrival, so they hold only the latest selection.
 */
#include "simulation/units/skills/skill.h"

#include "simulation/battle_simulation.h"
#include "simulation/units/skills/snapshot.h"

KSSkill::KSSkill(BattleSimulation& battle, const SkillData& data, WLBattlePlayerID player, KSWardlineAI* owner,
                 int level, FInt32 levelRatio)
    : Battle(battle), Data(data), PlayerID(player), OwnAI(owner), Level(level), LevelRatio(levelRatio)
{
    constexpr int ReservedTargets = 16; // so that casting allocates nothing
    Scope.Targets.reserve(ReservedTargets);
    // A skill that names itself gets no child object, since building one would recurse without
    // end. The code that uses the follow-up returns this skill instead.
    if (data.TriggeredSkill && data.TriggeredSkill != &data)
        m_TriggeredSkill = std::make_unique<KSTriggeredSkill>(*data.TriggeredSkill, *this);
    if (data.ComboSkill && data.ComboSkill != &data)
        m_ComboSkill = std::make_unique<KSTriggeredSkill>(*data.ComboSkill, *this);
}

void KSSkill::Cast(std::optional<FVector3> from)
{
    // Lives until the cast returns, because a follow-up can cast this same skill again from within
    // CastTriggerSkill(). A refused cast ends before it has selected or changed anything.
    const SkillRuntime::NestedCast nested(Battle.Skills);
    if (!nested.IsAllowed())
        return;

    // A homing cast needs a target unit rather than a scope, and prefers HiTarget() to Target().
    // Its scope is only searched when the projectile arrives.
    const bool isHoming = Data.Projectile && Data.ProjectileType == SkillData::Aim::Homing && OwnAI;
    KSWardlineAI* const homingTarget = !isHoming ? nullptr : OwnAI->HiTarget() ? OwnAI->HiTarget() : OwnAI->Target();
    if (isHoming ? !homingTarget : !DoScope())
        return;
    if (OwnAI)
        OwnAI->GlobalStateCheckCondition(CondType::CAST, Data.Serial);
    Battle.Emit({.Type = BattleEvent::Kind::SkillCast,
                 .Unit = OwnAI,
                 .Player = PlayerID,
                 .Serial = Data.Serial,
                 .Position = TargetPos});

    if (!Data.Projectile) {
        // Predictions for all targets are registered before the first effect runs.
        for (KSWardlineAI* const target : Snapshot(Scope.Targets))
            Predict(*target);
        DoEffect();
        CastTriggerSkill();
        return;
    }

    // The first point available is used: the caller's, the chain's, the owner's, and for a card
    // without any of these the target position itself.
    const FVector3 start = from.value_or(Scope.Chain.LaunchPoint.value_or(OwnAI ? OwnAI->ProjectPoint() : TargetPos));
    if (Data.ProjectileType == SkillData::Aim::ToEachTarget) {
        for (KSWardlineAI* const target : Snapshot(Scope.Targets))
            Launch(start, target->Position, target);
    } else if (isHoming) {
        Launch(start, homingTarget->Position, homingTarget);
    } else if (Data.ProjectileType == SkillData::Aim::ToScopePosition) {
        Launch(start, Scope.Pos, nullptr);
    }
}

void KSSkill::Launch(FVector3 from, FVector3 to, KSWardlineAI* target)
{
    TargetPos = to;
    // Other kinds hit whatever they pass, so their target at launch is not sure to be hit and gets
    // no prediction.
    if (target && Data.Projectile->Type == ProjectileData::Kind::Point)
        Predict(*target);
    Battle.Skills.AddProjectile(*this, from, to, target);
}

void KSSkill::Predict(KSWardlineAI& target)
{
    if (!m_Predicts)
        return;
    for (const KSEffect* const effect : Data.Effects)
        if (effect->DoPredict)
            effect->DoPredict(*this, target);
}

ScopeQuery KSSkill::Query() const { return {Battle, Data, PlayerID, OwnAI, TargetPos, Battle.Random}; }

bool KSSkill::DoScope()
{
    // Scopes append to the target list, so the previous selection must be cleared first.
    Scope.Targets.clear();
    return Data.Scope(Query(), Scope);
}

std::optional<KSSkillScope> KSSkill::PreviewScope(FVector3 targetPos) const
{
    // Draws are made on a copy of the RNG, so a preview leaves the battle's sequence untouched and
    // sees the numbers that a cast at this moment would draw.
    KSRandom random = Battle.Random;
    KSSkillScope scope = Scope;
    scope.Targets.clear();
    if (!Data.Scope({Battle, Data, PlayerID, OwnAI, targetPos, random}, scope))
        return {};
    return scope;
}

void KSSkill::DoEffect(KSWardlineAI* only)
{
    // DoScope() clears the live list, so the loop works on a snapshot that stays the same should
    // an effect cast this skill again.
    const Snapshot targets(Scope.Targets);
    for (const KSEffect* const effect : Data.Effects)
        if (effect->DoEffect)
            effect->DoEffect(*this, only ? UnitSpan(&only, 1) : targets.All());
}

void KSSkill::CastTriggerSkill()
{
    KSSkill* const triggered = Data.TriggeredSkill == &Data ? this : m_TriggeredSkill.get();
    // Without a follow-up the chance is not evaluated. The position is handed over before the cast
    // because the follow-up's scope reads it.
    if (triggered && Battle.NextProb(Data.TriggeredProb)) {
        triggered->TargetPos = TargetPos;
        triggered->Cast();
    }
}

bool KSSkill::Check(const KSSkillTriggerCond& condition)
{
    // A condition without a check function never holds. The cooldown is tested first, so the
    // function runs only once enough has been counted.
    return condition.Check && m_Trigger.Count >= condition.Cooldown && condition.Check(*this, m_Trigger);
}

KSUnitSkill::KSUnitSkill(const SkillData& data, KSWardlineAI& owner)
    : KSSkill(owner.Battle, data, owner.PlayerID, &owner, owner.Level, owner.LevelRatio)
{
    m_Trigger.Count = data.UnitCondition.StartCount;
    m_Predicts = data.ScopeType == SKILL_SCOPE::HIT || data.ScopeType == SKILL_SCOPE::AREA;
}

FVector3 KSUnitSkill::AimedPosition() const
{
    const KSWardlineAI* const target = Data.Trigger == SKILL_TRIGGER::TRIGGER_ATTACK ? OwnAI->Target() : nullptr;
    return (target ? target : OwnAI)->Position;
}

void KSUnitSkill::Calculate(FInt32 step)
{
    // Capped, so waiting longer stores no extra casts: with a cooldown of 3, a count of 2 and a
    // step of 2 give 3.
    m_Trigger.Count = FInt32::Min(m_Trigger.Count + step, Data.UnitCondition.Cooldown);
    m_Trigger.Times = 0;
}

SkillCooldown KSUnitSkill::Display() const
{
    const FInt32 cooldown = Data.UnitCondition.Cooldown;
    // With a cooldown of 4 and a count of 1, 3 are left and the fraction is 0.75. The minimum
    // keeps the rest from going below 0, and a cooldown under 1 shows as none, which also avoids
    // dividing by zero.
    const FInt32 left = cooldown - FInt32::Min(cooldown, m_Trigger.Count);
    return {cooldown.ToInt() == 0 ? -1 : left.ToFloat() / cooldown.ToFloat(), left.ToInt()};
}

// The owner is null, so a cast checks no CAST conditions and can't home in on a unit.
KSCardSkill::KSCardSkill(BattleSimulation& battle, const SkillData& data, WLBattlePlayerID player, const DeckCard* card)
    : KSSkill(battle, data, player, nullptr, card ? card->Level : 1,
              card ? KSWLAIManager::ConvertLevelRatio(card->Level, card->Data->MaxLV) : FInt32::One)
{
}
