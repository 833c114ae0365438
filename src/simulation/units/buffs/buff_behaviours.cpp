// What each kind of buff does. BUFF_EFFECT explains the columns.
#include "coreobjects/global_string.h"
#include "datacenters/cards/level_formula.h"
#include "simulation/battle_simulation.h"
#include "simulation/units/skills/columns.h"

#include <algorithm>

namespace {

// A step that is skipped once the carrier is dead.
template <class Step> KSBuffDo::Step WhileAlive(Step step)
{
    // The check is made at each call, not when the behaviour is built, so a unit that dies between
    // two steps gets no more of them.
    return [step](KSWLBuff& buff) {
        if (!buff.Owner.IsDeadOrWillDestroy())
            step(buff);
    };
}

// A marker buff: other code checks for it, and it does nothing itself.
KSBuffDo KSIDBuffDo(Columns&) { return {}; }

// Gives the buff its Value, which BuffHost applies to the stat of the buff's effect.
KSBuffDo ValueBuff(const Columns& columns, bool isWhole)
{
    // The columns are read while the behaviour is built; the steps below capture the numbers, not
    // the reference to the columns.
    const auto number = [&](int column) {
        return isWhole ? FInt32(columns.IntOrZero(column)) : columns.RealOrZero(column);
    };

    KSBuffDo behaviour;
    // Column 2 has two uses: 1 makes the value a percentage, and 2, together with 1 in column 1,
    // makes it grow by card level instead of by ratio.
    behaviour.IsPercent = columns.Text(2) == "1";
    behaviour.Accumulate = [](KSWLBuff& buff, const KSWLBuff& merged) { buff.Value += merged.Value; };
    // 0 in column 1 gives the same value at each card level. With a code other than 0 or 1 there
    // is no Initial step, and Value keeps its default.
    if (columns.Text(1) == "0") {
        behaviour.Initial = [value = number(3)](KSWLBuff& buff) { buff.Value = value; };
    } else if (columns.Text(1) == "1" && columns.Text(2) == "2") {
        behaviour.Initial = [isWhole, base = columns.IntOrZero(3), growth = columns.RealOrZero(4)](KSWLBuff& buff) {
            const FInt32 value = GrowWithLevel(base, growth, buff.CardLevel);
            buff.Value = isWhole ? value.ToInt() : value;
        };
    } else if (columns.Text(1) == "1") {
        behaviour.Initial = [first = number(3), last = number(4)](KSWLBuff& buff) {
            buff.Value = StepWithLevel(first, last, buff.CardLevelRatio);
        };
    }
    return behaviour;
}

KSBuffDo KSIntBuffDo(Columns& columns) { return ValueBuff(columns, true); }
KSBuffDo KSFInt32BuffDo(Columns& columns) { return ValueBuff(columns, false); }

// Gives the buff its Amount: its value in hit points, where a percentage is relative to the carrier's maximum.
KSBuffDo HitPointBuff(Columns& columns)
{
    KSBuffDo behaviour = KSIntBuffDo(columns);
    // The capture copies the old step before the assignment replaces it, so Value is set first and
    // then turned into hit points. Amount is worked out at creation: later changes of the
    // carrier's maximum don't touch it.
    behaviour.Initial = [setValue = behaviour.Initial](KSWLBuff& buff) {
        if (setValue)
            setValue(buff);
        // 64 bits, because the product can pass the range of int: 5000 times 1000000 is 5 billion.
        // A percentage value of 2500 with a maximum of 8000 gives 2000 hit points.
        const std::int64_t value = buff.Value.ToInt();
        buff.Amount = buff.Data.Behaviour.IsPercent
                          ? TruncateToInt(static_cast<float>(value * buff.Owner.HP.Maxmal) / 10000)
                          : static_cast<int>(value);
    };
    return behaviour;
}

KSBuffDo KSShieldBuffDo(Columns& columns)
{
    KSBuffDo behaviour = HitPointBuff(columns);
    // Amount stays the full size while Applied is used up. With an interval, the shield is empty
    // until the first interval has passed, and each later one fills it again.
    behaviour.BuffDo = behaviour.Reset = [](KSWLBuff& shield) { shield.Applied = shield.Amount; };
    // A merged buff never starts, so its Applied is still 0 and its Amount is what counts. 300
    // left plus 500 gives 700 if that is the carrier's maximum.
    behaviour.Accumulate = [](KSWLBuff& shield, const KSWLBuff& merged) {
        shield.Applied = std::min(shield.Applied + merged.Amount, shield.Owner.HP.Maxmal);
    };
    behaviour.Absorb = [](KSWLBuff& shield, int damage) {
        if (shield.Applied < 1)
            return damage;
        const int absorbed = std::min(damage, shield.Applied);
        shield.Owner.Battle.Emit({.Type = BattleEvent::Kind::ShieldAbsorbed,
                                  .Unit = &shield.Owner,
                                  .Serial = KSGlobalString::FCT_SHIELD,
                                  .Value = absorbed,
                                  .Text = ETextType::Shield});
        // This may end the shield while it still has points; the current hit is absorbed all the
        // same. With 100 left, a hit of 120 uses the shield up and passes on 20.
        shield.Count(BuffCancel::Event::HitTaken);
        if ((shield.Applied -= absorbed) == 0)
            shield.KillBuff();
        return damage - absorbed;
    };
    return behaviour;
}

KSBuffDo KSImmunityBuffDo(Columns& columns)
{
    // Column 1 holds the number of the enumerator, so their order must stay.
    enum IMMUNITY_TYPE
    {
        ALL_DAMAGE,
        ALL_DEBUFF,
        ALL_DAMAGE_AND_DEBUFF,
        CUSTOM_DEBUFF,
        ALL_BUFF,
        CUSTOM_BUFF
    };
    const int type = columns.IntOrZero(1);
    const auto covers = [type, customClass = columns.Text(2)](const BuffData& other) {
        // The custom types go by class and don't check whether the other is a buff or a debuff.
        // ALL_DAMAGE falls through to the last return and covers no buff.
        if (type == CUSTOM_DEBUFF || type == CUSTOM_BUFF)
            return other.Class == customClass && other.Type != BUFF_TYPE::NON_REMOVABLE_BUFF &&
                   other.Type != BUFF_TYPE::NON_REMOVABLE_DEBUFF;
        if (type == ALL_DEBUFF || type == ALL_DAMAGE_AND_DEBUFF)
            return other.Type == BUFF_TYPE::REMOVABLE_DEBUFF;
        return type == ALL_BUFF && other.Type == BUFF_TYPE::REMOVABLE_BUFF;
    };

    KSBuffDo behaviour;
    behaviour.IsImmunityDebuff = covers;
    // New buffs are refused through IsImmunityDebuff; this step ends those already there. KillBuff
    // only marks them, so the list doesn't change during the loop.
    behaviour.BuffDo = [covers](KSWLBuff& immunity) {
        for (KSWLBuff* const other : immunity.Owner.Buffs.List())
            if (covers(other->Data))
                other->KillBuff();
    };
    if (type == ALL_DAMAGE || type == ALL_DAMAGE_AND_DEBUFF)
        behaviour.Absorb = [](KSWLBuff& immunity, int) {
            immunity.Count(BuffCancel::Event::HitTaken);
            return 0;
        };
    return behaviour;
}

// The carrier keeps its health percentage.
void RaiseMaxHP(KSWLBuff& buff, int bonus)
{
    constexpr int HPLimit = 1 << 30; // A buff with an interval raises it repeatedly.
    KSAttribute<int>& hp = buff.Owner.HP;
    // A bonus that would pass the limit is dropped whole. Comparing with the difference avoids an
    // overflow of the sum.
    if (bonus <= 0 || bonus > HPLimit - hp.Maxmal)
        return;
    // Taken before the maximum changes: 500 of 1000 with a bonus of 500 becomes 750 of 1500. The
    // lower bound of the clamp keeps float rounding from taking health away.
    const float share = static_cast<float>(hp.Current) / static_cast<float>(hp.Maxmal);
    hp.Maxmal += bonus;
    hp.Current = std::clamp(TruncateToInt(share * static_cast<float>(hp.Maxmal)), hp.Current, hp.Maxmal);
    buff.Applied += bonus;
    buff.Owner.ResetPredictHp();
}

KSBuffDo KSHPBuffDo(Columns& columns)
{
    KSBuffDo behaviour = HitPointBuff(columns);
    behaviour.BuffDo = WhileAlive([](KSWLBuff& buff) { RaiseMaxHP(buff, buff.Amount); });
    behaviour.Accumulate = [](KSWLBuff& buff, const KSWLBuff& merged) {
        buff.Amount += merged.Amount;
        if (buff.Data.Interval == 0) // There is no later step that would give it.
            RaiseMaxHP(buff, merged.Amount);
    };
    behaviour.FinalDo = WhileAlive([](KSWLBuff& buff) {
        // Current health is capped, not scaled back: 750 of 1500 less 500 becomes 750 of 1000.
        KSAttribute<int>& hp = buff.Owner.HP;
        hp.Maxmal = std::max(hp.Maxmal - buff.Applied, 1);
        hp.Current = std::min(hp.Current, hp.Maxmal);
        buff.Owner.ResetPredictHp();
    });
    return behaviour;
}

KSBuffDo KSRecoveryBuffDo(Columns& columns)
{
    const std::string buffClass = columns.Row<CoreObjects::Buff>().BuffClass();
    // The class only selects the text type that is handed to RecoveryHP; it doesn't change the
    // amount.
    const ETextType text = buffClass == "9001"                          ? ETextType::Recover
                           : buffClass == "9002" || buffClass == "9003" ? ETextType::Dot
                                                                        : ETextType::Damage;
    KSBuffDo behaviour = HitPointBuff(columns);
    behaviour.BuffDo =
        WhileAlive([text](KSWLBuff& buff) { buff.Owner.RecoveryHP(buff.Amount, text, KSGlobalString::FCT_HOT); });
    behaviour.Accumulate = [](KSWLBuff& buff, const KSWLBuff& merged) { buff.Amount += merged.Amount; };
    return behaviour;
}

KSBuffDo KSForzenBuffDo(Columns&)
{
    KSBuffDo behaviour;
    behaviour.BuffDo = WhileAlive([](KSWLBuff& buff) {
        buff.Owner.GlobalStateCheckCondition(CondType::FROZEN);
        buff.Owner.EnableSkillChecks(false);
    });
    behaviour.FinalDo = WhileAlive([](KSWLBuff& buff) {
        // While another freeze lasts, the checks stay off. This buff must no longer count as
        // present here.
        if (!buff.Owner.Buffs.HasBuffWithType(BUFF_EFFECT::FROZEN))
            buff.Owner.EnableSkillChecks(true);
    });
    return behaviour;
}

KSBuffDo KSWeightBuffDo(Columns& columns)
{
    KSBuffDo behaviour;
    behaviour.BuffDo = behaviour.Reset = WhileAlive(
        [weight = columns.Int(1)](KSWLBuff& buff) { buff.Owner.Battle.Units.AddAIToMap(buff.Owner, weight); });
    behaviour.FinalDo =
        WhileAlive([](KSWLBuff& buff) { buff.Owner.Battle.Units.AddAIToMap(buff.Owner, buff.Owner.Data.Weight); });
    return behaviour;
}

KSBuffDo KSInvisibleBuffDo(Columns& columns)
{
    KSBuffDo behaviour;
    behaviour.HidesModel = columns.Text(1) == "2";
    return behaviour;
}

KSBuffDo KSRidiculeBuffDo(Columns&)
{
    KSBuffDo behaviour;
    behaviour.Initial = WhileAlive([](KSWLBuff& taunt) {
        // A card's buff has its carrier as its caster, and no unit attacks itself.
        if (!taunt.Caster || taunt.Caster == &taunt.Owner || taunt.Caster->IsDeadOrWillDestroy())
            return;
        // The Initial step runs before the new buff joins the list, so this ends only older
        // taunts.
        taunt.Owner.Buffs.RemoveBuffWithEffect(BUFF_EFFECT::RIDICULE);
        taunt.Owner.SetHiTarget(taunt.Caster);
    });
    behaviour.FinalDo = WhileAlive([](KSWLBuff& taunt) {
        // When a replaced taunt ends, the new one is already in the list, and the target stays.
        if (!taunt.Owner.Buffs.HasBuffWithType(BUFF_EFFECT::RIDICULE))
            taunt.Owner.SetHiTarget(nullptr);
    });
    return behaviour;
}

KSBuffDo LendSkill(const SkillData* skill, int chance)
{
    KSBuffDo behaviour;
    // Applied counts the loans, as a buff with an interval can lend the skill several times. The
    // end step takes back as many, even from a dead carrier.
    behaviour.BuffDo = [=](KSWLBuff& buff) {
        if (buff.Owner.Battle.NextProb(chance)) {
            ++buff.Applied;
            buff.Owner.Skills.Lend(skill);
        }
    };
    behaviour.FinalDo = [=](KSWLBuff& buff) {
        for (; buff.Applied > 0; --buff.Applied)
            buff.Owner.Skills.Revoke(skill);
    };
    return behaviour;
}

KSBuffDo KSSkillBuffDo(Columns& columns)
{
    return LendSkill(columns.Book().FindSkill(columns.Int(1)), columns.IntOrZero(2));
}

KSBuffDo KSNearToFarBuffDo(Columns& columns)
{
    const SkillData* const attack = columns.Book().FindSkill(columns.Int(2));
    // A chance of 10000 makes the loan certain. Range gets a value even from a 0 in its column,
    // and then replaces the carrier's range.
    KSBuffDo behaviour = LendSkill(attack, 10000);
    behaviour.Range = columns.RealOrZero(1);
    behaviour.Attack = attack;
    return behaviour;
}

// An effect that isn't in this table makes CreateBuffDo return nullopt, and CompileBuff then
// reports the row.
constexpr std::pair<BUFF_EFFECT, KSBuffDo (*)(Columns&)> BuffKinds[] = {
    {BUFF_EFFECT::NONE, KSIDBuffDo},
    {BUFF_EFFECT::FEAR, KSIDBuffDo},
    {BUFF_EFFECT::SHIELD, KSShieldBuffDo},
    {BUFF_EFFECT::IMMUNITY, KSImmunityBuffDo},
    {BUFF_EFFECT::MOVE_SPEED, KSFInt32BuffDo},
    {BUFF_EFFECT::ATK, KSIntBuffDo},
    {BUFF_EFFECT::ATK_SPEED, KSFInt32BuffDo},
    {BUFF_EFFECT::ATK_RANGE, KSFInt32BuffDo},
    {BUFF_EFFECT::MAX_HP, KSHPBuffDo},
    {BUFF_EFFECT::RECOVERY, KSRecoveryBuffDo},
    {BUFF_EFFECT::ATK_BLOOD, KSIntBuffDo},
    {BUFF_EFFECT::FROZEN, KSForzenBuffDo},
    {BUFF_EFFECT::WEIGHT, KSWeightBuffDo},
    {BUFF_EFFECT::INVISIBLE_WL, KSInvisibleBuffDo},
    {BUFF_EFFECT::DEFENCE, KSFInt32BuffDo},
    {BUFF_EFFECT::SILENCED, KSIDBuffDo},
    {BUFF_EFFECT::BUFF_SKILL, KSSkillBuffDo},
    {BUFF_EFFECT::NEAR_TO_FAR, KSNearToFarBuffDo},
    {BUFF_EFFECT::INVISIBLE, KSInvisibleBuffDo},
    {BUFF_EFFECT::CRITICAL, KSFInt32BuffDo},
    {BUFF_EFFECT::CRITICAL_COE, KSFInt32BuffDo},
    {BUFF_EFFECT::RIDICULE, KSRidiculeBuffDo},
};

} // namespace

std::optional<KSBuffDo> CreateBuffDo(Columns& columns)
{
    const auto make = FindKind(BuffKinds, columns.Row<CoreObjects::Buff>().BuffEffect());
    return make ? std::optional(make(columns)) : std::nullopt;
}
