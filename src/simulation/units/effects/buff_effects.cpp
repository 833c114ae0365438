// Effects that bind buffs and take them away.
#include "base/format.h"
#include "simulation/units/effects/effect_kinds.h"

namespace {

// In the list of KSRecycleBuffEffect, Buff may be null; KSBuffEffect stores only buffs that were
// found.
struct BuffChance
{
    const BuffData* Buff;
    int Chance;
};

} // namespace

// Reads three pairs of serial and chance. An empty or 0 serial is an unused slot, while any other
// serial without a buff is reported as a fault.
KSEffect KSBuffEffect(Columns& columns)
{
    std::vector<BuffChance> buffs;
    for (const int column : {1, 3, 5}) {
        const int serial = columns.Text(column).empty() ? 0 : columns.Int(column);
        if (const BuffData* const buff = columns.Book().FindBuff(serial))
            buffs.push_back({buff, columns.Int(column + 1)});
        else if (serial != 0)
            columns.Fault(Format("KSBuffEffect Buff[{0}] is null", serial));
    }
    return {[buffs](KSSkill& skill, UnitSpan targets) {
        for (const BuffChance& entry : buffs) {
            if (!skill.Battle.NextProb(entry.Chance)) // one roll for all targets
                continue;
            // Tested again for each buff, so a target that dies between two of them gets no more.
            // Without an owner, each target counts as its own caster.
            for (KSWardlineAI* const target : targets)
                if (!target->IsDeadOrWillDestroy())
                    target->Buffs.BindBUFF(*entry.Buff, skill.OwnAI ? skill.OwnAI : target, skill.Level,
                                           skill.LevelRatio);
        }
    }};
}

KSEffect KSRemoveBuffEffect(Columns& columns)
{
    enum ERemoveType
    {
        SpecificBuff,
        SpecificDebuff,
        AllBuff,
        AllDebuff
    };
    constexpr std::string_view Missing = "[KSRemoveBuffEffect::Initial] effect condition {0} not found";

    if (!columns.Require(1, 1, Missing))
        return {};
    const int removeType = columns.Int(1);
    // Relies on the order of the enum: the two kinds that need a class come first. Numbers above
    // AllBuff all end up as the debuff type without a class.
    const bool byClass = removeType <= SpecificDebuff;
    if (byClass && !columns.Require(2, 2, Missing))
        return {};
    const BUFF_TYPE type =
        removeType == SpecificBuff || removeType == AllBuff ? BUFF_TYPE::REMOVABLE_BUFF : BUFF_TYPE::REMOVABLE_DEBUFF;
    return OnEachTarget([type, buffClass = byClass ? columns.Text(2) : ""](KSSkill&, KSWardlineAI& target) {
        target.Buffs.RemoveBuff(type, buffClass);
    });
}

// Unlike KSBuffEffect, it rolls separately for each target.
KSEffect KSRecycleBuffEffect(Columns& columns)
{
    std::vector<BuffChance> buffs;
    // Slots without a buff stay in the list. The roll below comes before the null check, so they
    // use up a roll as well.
    for (const int column : {1, 3, 5})
        buffs.push_back({columns.Book().FindBuff(columns.IntOrZero(column)), columns.IntOrZero(column + 1)});
    return OnEachTarget([buffs](KSSkill& skill, KSWardlineAI& target) {
        for (const BuffChance& entry : buffs)
            if (skill.Battle.NextProb(entry.Chance) && entry.Buff)
                target.Buffs.RemoveBuff(*entry.Buff);
    });
}
