/*
 * Turns a Buff row into the BuffData that KSWLBuff and BuffHost work with. CompileBuff copies the
 * plain fields, compiles the end conditions slot by slot and gets the behaviour from CreateBuffDo.
 * A skill or effect that can't be found is reported through Columns::Fault, and the data is
 * returned all the same.
 */
#include "simulation/units/buffs/buff_data.h"

#include "base/format.h"
#include "base/numbers.h"
#include "simulation/units/skills/columns.h"

#include <algorithm>

namespace {

BuffCancel CompileCancel(const CoreObjects::Buff::EndCondition& slot)
{
    const auto number = [](const std::string& text) { return Numbers::ParseInt32(text).value_or(0); };

    BuffCancel cancel;
    cancel.Type = static_cast<BuffCancel::Event>(number(slot.Kind));
    switch (cancel.Type) {
    case BuffCancel::Event::Action:
        cancel.Count = cancel.CountAtMax = number(slot.Columns[0]);
        break;
    case BuffCancel::Event::Attack:
    case BuffCancel::Event::HitTaken:
        // Columns of 1, 2 and 5 mean 2 events at card level 1 and 5 at the maximum; 0 and 3 mean 3
        // events at each level. With another first column the count stays 0 and the slot is
        // disabled.
        if (slot.Columns[0] == "0" || slot.Columns[0] == "1") {
            cancel.Count = number(slot.Columns[1]);
            cancel.CountAtMax = number(slot.Columns[slot.Columns[0] == "1" ? 2 : 1]);
        }
        break;
    case BuffCancel::Event::StateChange:
        cancel.OnPushBack = std::ranges::any_of(slot.Columns, [&](const auto& code) { return number(code) == 1; });
        break;
    }
    return cancel;
}

} // namespace

BuffData CompileBuff(Columns& columns)
{
    const auto& row = columns.Row<CoreObjects::Buff>();
    BuffData data;
    data.Serial = row.SerialNumber();
    data.Type = static_cast<BUFF_TYPE>(row.BuffType());
    data.Rule = static_cast<BUFF_RULE>(row.BuffRule());
    data.Class = row.BuffClass();
    data.SubClass = row.BuffSubClass();
    data.MinDuration = FInt32(row.MinDurationTime());
    data.MaxDuration = FInt32(row.MaxDurationTime());
    data.Interval = FInt32(row.Interval());

    const auto slots = row.EndConditions();
    // The order of the slots matters, as KSWLBuff rounds the last one differently.
    std::ranges::transform(slots, data.Cancels.begin(), CompileCancel);
    // As an Action count, 0 would only disable the slot. The texts are compared, so one that isn't
    // a number and merely parses to 0 doesn't match.
    data.EndsImmediately =
        std::ranges::any_of(slots, [](const auto& slot) { return slot.Kind == "0" && slot.Columns[0] == "0"; });

    data.EndTriggeredSkill = columns.Book().FindSkill(row.EndTriggeredSkill());
    data.EndTriggeredProb = row.EndTriggeredProb();
    if (!data.EndTriggeredSkill && row.EndTriggeredSkill() != 0)
        columns.Fault(
            Format("KSWLBuff BuffData[{0}] EndTriggeredSkill[{1}] Miss...", data.Serial, row.EndTriggeredSkill()));

    if (const std::optional<KSBuffDo> behaviour = CreateBuffDo(columns)) {
        data.Effect = static_cast<BUFF_EFFECT>(row.BuffEffect());
        data.Behaviour = *behaviour;
    } else {
        columns.Fault(Format("KSWLBuff BuffData[{0}] BuffEffect[{1}] Miss...", data.Serial, row.BuffEffect()));
    }
    return data;
}
