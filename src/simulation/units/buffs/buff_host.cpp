/*
 * Keeps the buffs of one unit and answers what they do to its stats, attack and damage. BindBUFF
 * refuses, resets, merges or adds a buff; Age runs their steps and then drops the ended ones. The
 * removal methods and the cancel counts only mark a buff as ended. DropEnded is the one place that
 * takes buffs off the list and runs their full FinalDo, so the queries in between have to skip
 * ended buffs themselves.
 */
#include "simulation/units/buffs/buff_host.h"

#include "simulation/battle_simulation.h"
#include "simulation/units/skills/snapshot.h"

#include <algorithm>

namespace {

constexpr std::int64_t ImmuneHint = 1813010;
constexpr std::int64_t AlreadyActiveHint = 1813011;

// The sum of the buffs that change one stat.
struct Modifier
{
    Modifier(const std::vector<KSWLBuff*>& buffs, BUFF_EFFECT effect)
    {
        for (const KSWLBuff* const buff : buffs)
            if (buff->Data.Effect == effect && !buff->Dissolve())
                (buff->Data.Behaviour.IsPercent ? Percent : Delta) += buff->Value;
    }

    FInt32 Percent; // in ten-thousandths
    FInt32 Delta;

    int CalculateFinalValue(int source) const
    {
        // Percentages apply to the source alone, not to Delta: 200 with 5000 and a Delta of 10
        // gives 100 + 200 + 10 = 310. Without a modifier the source is returned untouched, as a
        // large int would lose digits in a float.
        const auto value = static_cast<float>(source);
        return IsNone() ? source : TruncateToInt(Delta.ToFloat() + (Percent.ToFloat() / 10000 * value + value));
    }
    FInt32 CalculateFinalValue(FInt32 source) const
    {
        const float value = source.ToFloat();
        return IsNone() ? source : FInt32(Delta.ToFloat() + (value + value * Percent.ToFloat() / 10000));
    }

    bool IsNone() const { return Percent == 0 && Delta == 0; }
};

} // namespace

void BuffHost::BindBUFF(const BuffData& data, KSWardlineAI* caster, int level, FInt32 levelRatio)
{
    KSWLBuff* mergeTarget = nullptr;
    if (!IsCanBindBuff(data, mergeTarget))
        return;

    // Built even if it is then merged, because Accumulate needs the numbers that its Initial step
    // sets.
    const KSWLBuff made(data, m_Unit, caster, level, levelRatio);
    if (mergeTarget && !mergeTarget->Dissolve()) { // A new taunt has just ended the old one.
        mergeTarget->Accumulate(made);
    } else {
        m_Effects |= Bit(data.Effect);
        // The buff is in the list before FirstDo, so its first step already finds it among the
        // unit's buffs. The list points to what Keep returns, since made ends with this call.
        m_Buffs.emplace_back(&m_Unit.Battle.Skills.Keep(made))->FirstDo();
    }

    // Reached after a merge too, but not after a refusal or a reset, which return above.
    const AttackResult result{.BindBuff = &data};
    if (caster)
        caster->Skills.TriggerAttackResultSkill(result);
    m_Unit.Skills.TriggerUnderAttackResultSkill(result);
}

bool BuffHost::IsCanBindBuff(const BuffData& data, KSWLBuff*& mergeTarget)
{
    const auto refuse = [&](std::int64_t hint) {
        m_Unit.Battle.Emit({.Type = BattleEvent::Kind::BuffRefused, .Unit = &m_Unit, .Serial = hint});
        return false;
    };
    for (KSWLBuff* const buff : m_Buffs) {
        if (buff->Dissolve())
            continue;
        if (const auto& blocks = buff->Data.Behaviour.IsImmunityDebuff; blocks && blocks(data))
            return refuse(ImmuneHint);
        if (buff->Data.Class != data.Class || buff->Data.SubClass != data.SubClass)
            continue;
        // The rule of the new buff decides, not that of the one already there.
        if (data.Rule == BUFF_RULE::NO_COEXIST) {
            // The old buff starts over in place of the new one, and no refusal is announced.
            buff->Reset();
            return false;
        }
        if (data.Rule == BUFF_RULE::NO_COEXIST_NO_RESET)
            return refuse(AlreadyActiveHint);
        // The loop goes on, so an immunity further down the list can still refuse the buff. If
        // several buffs match, the last one is the target.
        if (data.Rule == BUFF_RULE::ACCMULATION)
            mergeTarget = buff;
    }
    return true;
}

void BuffHost::Age(bool countsAsAction)
{
    // Steps may bind buffs and so change m_Buffs during the loop, hence the snapshot. A buff that
    // ends here still gets its end step from DropEnded below, even if the unit has died.
    for (KSWLBuff* const buff : Snapshot(m_Buffs)) {
        buff->DoBuff();
        if (countsAsAction)
            buff->Count(BuffCancel::Event::Action);
        if (m_Unit.IsDeadOrWillDestroy())
            break;
    }
    DropEnded();
}

void BuffHost::DropEnded()
{
    if (std::ranges::none_of(m_Buffs, &KSWLBuff::Dissolve))
        return;

    // All ended buffs are removed from the list before the first end step, which may bind or end others.
    const auto isLive = [](const KSWLBuff* buff) { return !buff->Dissolve(); };
    // The ended buffs must be collected before erase_if, which loses their pointers.
    const Snapshot<KSWLBuff> ended(m_Buffs, std::not_fn(isLive));
    std::erase_if(m_Buffs, std::not_fn(isLive));
    // A bit can't simply be cleared for each ended buff, as a live one may share its effect.
    m_Effects = 0;
    for (const KSWLBuff* const buff : m_Buffs)
        m_Effects |= Bit(buff->Data.Effect);
    for (KSWLBuff* const buff : ended)
        buff->FinalDo();
}

void BuffHost::RemoveBuff(const BuffData& data)
{
    // Compares addresses, not serials: the caller must pass the same BuffData object that the buff
    // was bound with.
    for (KSWLBuff* const buff : m_Buffs)
        if (&buff->Data == &data)
            buff->KillBuff();
}

void BuffHost::RemoveBuff(BUFF_TYPE type, std::string_view buffClass)
{
    for (KSWLBuff* const buff : m_Buffs) {
        // An empty class matches each buff of the type.
        if (buff->Data.Type != type || (!buffClass.empty() && buff->Data.Class != buffClass))
            continue;
        buff->KillBuff();
        // DropEnded runs this step again later, so the step must bear being run twice.
        if (buff->Data.Effect == BUFF_EFFECT::FROZEN) // It thaws immediately.
            buff->Data.Behaviour.FinalDo(*buff);
    }
}

void BuffHost::RemoveBuffWithEffect(BUFF_EFFECT effect)
{
    for (KSWLBuff* const buff : m_Buffs)
        if (buff->Data.Effect == effect)
            buff->KillBuff();
}

void BuffHost::RemoveAllBuff()
{
    // All are marked before the first end step runs. A buff that an end step binds is not affected
    // and stays.
    std::ranges::for_each(m_Buffs, &KSWLBuff::KillBuff);
    DropEnded();
}

void BuffHost::HideBuffIcon() { std::ranges::for_each(m_Buffs, &KSWLBuff::HideByAIAcion); }

void BuffHost::Count(BuffCancel::Event event)
{
    for (KSWLBuff* const buff : m_Buffs)
        if (event != BuffCancel::Event::HitTaken || !buff->Data.Behaviour.Absorb)
            buff->Count(event);
}

void BuffHost::AIChangeState(bool pushedBack)
{
    if (pushedBack)
        std::ranges::for_each(m_Buffs, &KSWLBuff::OnPushedBack);
}

template <class Match> const KSWLBuff* BuffHost::FindLive(Match match) const
{
    // Returns the first match in list order, or null; the Has methods turn that into a bool.
    for (const KSWLBuff* const buff : m_Buffs)
        if (!buff->Dissolve() && match(buff->Data))
            return buff;
    return nullptr;
}

bool BuffHost::HasLive(BUFF_EFFECT effect) const
{
    return FindLive([&](const BuffData& data) { return data.Effect == effect; });
}

bool BuffHost::HasBuff(std::int64_t serial) const
{
    return FindLive([&](const BuffData& data) { return data.Serial == serial; });
}

bool BuffHost::HasBuffWithTypeNClass(BUFF_EFFECT effect, std::string_view buffClass) const
{
    return FindLive([&](const BuffData& data) { return data.Effect == effect && data.Class == buffClass; });
}

const SkillData* BuffHost::HasRangeBuff() const
{
    const KSWLBuff* const buff = FindLive([](const BuffData& data) { return data.Behaviour.Attack; });
    return buff ? buff->Data.Behaviour.Attack : nullptr;
}

bool BuffHost::HidesModel() const
{
    return FindLive([](const BuffData& data) { return data.Behaviour.HidesModel; });
}

FInt32 BuffHost::Modified(BUFF_EFFECT effect, FInt32 value) const
{
    // The replacement comes before the modifiers, and the last live one wins: with a Range of 6
    // and a bonus of 5000 ten-thousandths the result is 9, whatever the unit's own range.
    if (effect == BUFF_EFFECT::ATK_RANGE)
        for (const KSWLBuff* const buff : m_Buffs)
            if (!buff->Dissolve())
                value = buff->Data.Behaviour.Range.value_or(value);
    return Modifier(m_Buffs, effect).CalculateFinalValue(value);
}

int BuffHost::GetFinalAttack(int damage) const
{
    return Modifier(m_Buffs, BUFF_EFFECT::ATK).CalculateFinalValue(damage);
}

int BuffHost::GetFinalHurtDamage(int damage)
{
    // Immunity goes first, so that a hit it stops doesn't use up a shield. With shields of 100 and
    // 50, a hit of 120 empties the first and leaves 30 in the second. Once nothing remains, later
    // shields don't count the hit.
    for (const BUFF_EFFECT effect : {BUFF_EFFECT::IMMUNITY, BUFF_EFFECT::SHIELD})
        for (KSWLBuff* const buff : m_Buffs)
            if (damage > 0 && buff->Data.Effect == effect && !buff->Dissolve() && buff->Data.Behaviour.Absorb)
                damage = buff->Data.Behaviour.Absorb(*buff, damage);
    return std::max(damage, 0);
}

int BuffHost::LifeSteal(int damageDealt) const
{
    // Only the gain over the damage is returned: 200 dealt with 5000 ten-thousandths gives 300 -
    // 200 = 100, and 0 without such a buff.
    return Modifier(m_Buffs, BUFF_EFFECT::ATK_BLOOD).CalculateFinalValue(damageDealt) - damageDealt;
}

BuffHost::Shield BuffHost::ShieldPoints() const
{
    Shield sum;
    for (const KSWLBuff* const buff : m_Buffs) {
        if (buff->Data.Effect == BUFF_EFFECT::SHIELD && !buff->Dissolve()) {
            // Merging raises Applied but not Amount, so Current can be above Maximum.
            sum.Current += buff->Applied;
            sum.Maximum += buff->Amount;
        }
    }
    return sum;
}

void BuffHost::AddToHash(StateHash& hash) const
{
    for (const KSWLBuff* const buff : m_Buffs)
        buff->AddToHash(hash);
}
