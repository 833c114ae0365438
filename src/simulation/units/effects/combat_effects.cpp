// Effects on a unit's life and its next action.
#include "datacenters/cards/level_formula.h"
#include "simulation/units/effects/effect_kinds.h"

namespace {

using HitPointAmount = decltype(KSEffect::GetDamage);

// Column 1 picks the formula: "0" grows with the level, "1" is a fixed number or a percentage of
// the target's maximum health, "2" grows with the distance to the caster and needs "1" in column
// 2. Any other combination gives 0.
HitPointAmount ParseBaseAmount(const Columns& columns)
{
    const auto& row = columns.Row<CoreObjects::Effect>();
    const std::string mode = columns.Text(1);
    const bool isRelative = columns.Text(2) == "1";

    if (mode == "0")
        return [=, base = FInt32(row.LevelValue1()),
                growth = FInt32(row.LevelValue2())](int level, const KSWardlineAI& target, const KSWardlineAI*) {
            const int value = GrowWithLevel(base, growth, level).ToInt();
            return isRelative ? TruncateToInt(static_cast<double>(value) * target.HP.Maxmal) : value;
        };
    // A relative value of 15 against a maximum of 1999 is 299.85, cut to 299. The product is
    // formed in 64 bits so that large values can't overflow.
    if (mode == "1")
        return [=, value = columns.IntOrZero(3)](int, const KSWardlineAI& target, const KSWardlineAI*) {
            return isRelative ? TruncateToInt(static_cast<float>(std::int64_t{value} * target.HP.Maxmal) * 0.01f)
                              : value;
        };
    // The cap applies before the level does: at distance 3 with power 2 and a maximum of 8, a
    // level 5 caster gets 5 * min(9, 8) = 40. Without a caster there is no distance, hence 0.
    if (mode == "2" && isRelative)
        return [power = columns.RealOrZero(3).ToInt(), maximum = columns.RealOrZero(4)](int, const KSWardlineAI& target,
                                                                                        const KSWardlineAI* caster) {
            if (!caster)
                return 0;
            const FInt32 distance = FVector3::DistanceXZ(target.Position, caster->Position);
            return (caster->Level * FInt32::Min(FInt32::Pow(distance, power), maximum)).ToInt();
        };
    return [](int, const KSWardlineAI&, const KSWardlineAI*) { return 0; };
}

// The hit points that a damage or recovery effect takes or gives, before any buff.
HitPointAmount ParseAmount(const Columns& columns)
{
    // Applies to healing too, since both effects parse their amount here. With a factor of 0.5, an
    // amount of 200 counts as 100 on a core.
    const FInt32 coreFactor(columns.Row<CoreObjects::Effect>().TowerDamageMultiplier());
    return [=, base = ParseBaseAmount(columns)](int level, const KSWardlineAI& target, const KSWardlineAI* caster) {
        const int amount = base(level, target, caster);
        return target.Data.UnitType == KSGlobalEnum::UNIT_TYPE::CORE ? (amount * coreFactor).ToInt() : amount;
    };
}

// Positive seconds delay the unit's next action, negative ones bring it forward.
void ShiftGauge(const KSSkill& skill, KSWardlineAI& target, FInt32 seconds)
{
    // The gauge fills up towards the next action, so a delay lowers it. At 1.0, a delay of 0.6
    // leaves 0.4 and one of 1.5 leaves 0. For a caster in its action it starts from 0, so a delay
    // changes nothing and -0.8 gives 0.8.
    const bool isActing = &target == skill.OwnAI &&
                          (target.State() == StateID::PERFORM_ATTACK || target.State() == StateID::PERFORM_ATTACK_N2F);
    // The gauge of a caster in its action is spent already: the shift is where the next one starts.
    const FInt32 gauge = FInt32::Max((isActing ? FInt32::Zero : target.HitSpeed.Current) - seconds, 0);
    // Outside an action, the gauge can't pass the unit's present hit speed: from 1.0, a shift of
    // -0.8 with a hit speed of 1.5 stops at 1.5.
    target.HitSpeed.Current = isActing ? gauge : FInt32::Min(gauge, target.FinalHitSpeed());
    target.HitSpeed.Minimal = -1;
}

} // namespace

// The hit, its prediction and the AI's estimate share one formula, but each evaluates it when
// called. An amount that depends on distance can therefore differ between cast and landing.
KSEffect KSDamageEffect(Columns& columns)
{
    const HitPointAmount amount = ParseAmount(columns);
    KSEffect effect = OnEachTarget([amount](KSSkill& skill, KSWardlineAI& target) {
        target.UnderAttack(skill.OwnAI, amount(skill.Level, target, skill.OwnAI), false);
    });
    effect.DoPredict = [amount](KSSkill& skill, KSWardlineAI& target) {
        target.UnderLockOn(skill.OwnAI, amount(skill.Level, target, skill.OwnAI));
    };
    effect.GetDamage = amount;
    return effect;
}

// A target with a live immunity buff of the blocking class gets nothing. Otherwise the healer's
// attack buffs change the amount, as they would for damage.
KSEffect KSRecoveryEffect(Columns& columns)
{
    static constexpr std::string_view HealBlockClass = "3002";
    return OnEachTarget([amount = ParseAmount(columns)](KSSkill& skill, KSWardlineAI& target) {
        if (target.Buffs.HasBuffWithTypeNClass(BUFF_EFFECT::IMMUNITY, HealBlockClass))
            return;
        const int points = amount(skill.Level, target, skill.OwnAI);
        target.RecoveryHP(skill.OwnAI ? skill.OwnAI->Buffs.GetFinalAttack(points) : points);
    });
}

// Column 1 selects growth by level ("0") or the fixed value in column 3 ("1"); anything else
// shifts by 0. Only the fixed form reports an unreadable number.
KSEffect KSHitSpeedEffect(Columns& columns)
{
    const auto& row = columns.Row<CoreObjects::Effect>();
    const bool byLevel = columns.Text(1) == "0";
    const bool isFixed = columns.Text(1) == "1";
    const bool isRelative = columns.Text(2) == "1";
    if (isFixed && !columns.TryReal(3))
        columns.Fault("[Effect] failed to parse effect cond3 " + columns.Text(3));
    const FInt32 base = byLevel ? FInt32(row.LevelValue1()) : isFixed ? columns.RealOrZero(3) : FInt32::Zero;
    const FInt32 growth = byLevel ? FInt32(row.LevelValue2()) : FInt32::Zero;
    const FInt32 unit = isFixed ? FInt32(0.01f) : FInt32::One; // a fixed share is in percent

    const auto shift = [=](KSSkill& skill, KSWardlineAI& target) {
        const FInt32 value = GrowWithLevel(base, growth, skill.Level);
        // A relative shift is a share of the target's base hit speed: a fixed 50 on 1.5 seconds is
        // 0.75 seconds. By level, the same share is written 0.5.
        ShiftGauge(skill, target, isRelative ? target.HitSpeed.Maxmal * value * unit : value);
    };
    KSEffect effect = OnEachTarget(shift);
    effect.DoPredict = shift; // So a skill that predicts shifts the gauge twice: at its cast and when it lands.
    return effect;
}

// The caster is left out, so that it is never made its own target.
KSEffect KSRidiculeEffect(Columns&)
{
    return OnEachTarget([](KSSkill& skill, KSWardlineAI& target) {
        if (&target != skill.OwnAI)
            target.SetHiTarget(skill.OwnAI);
    });
}

// GetLastHit runs once for each target, before that target enters its death state.
KSEffect KSDeathEffect(Columns&)
{
    return OnEachTarget([](KSSkill& skill, KSWardlineAI& target) {
        if (skill.OwnAI)
            skill.OwnAI->GetLastHit();
        if (!target.IsDeadOrWillDestroy()) // Skills triggered by the kill may have got there first.
            target.ChangeState(StateID::DEATH);
    });
}

// Marks the unit dead directly: unlike KSDeathEffect, it neither calls GetLastHit nor changes the
// state itself.
KSEffect KSRecycleEffect(Columns&)
{
    return OnEachTarget([](KSSkill& skill, KSWardlineAI& target) { skill.Battle.Units.MarkDeadAI(target, true); });
}
