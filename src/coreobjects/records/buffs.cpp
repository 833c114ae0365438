/*
 * Registers the buff records and gives structure to their flat columns: end conditions are grouped
 * with their arguments, and the skill that a buff depends on is found through its effect.
 */
#include "coreobjects/records/buffs.h"

#include "coreobjects/number_lists.h"

namespace CoreObjects {

static const RegisterRecords<Buff> s_Registered;

std::array<Buff::EndCondition, 4> Buff::EndConditions() const
{
    return {{
        {BuffCancel1(), {Cancel1Cond1(), Cancel1Cond2(), Cancel1Cond3(), Cancel1Cond4()}},
        {BuffCancel2(), {Cancel2Cond1(), Cancel2Cond2(), Cancel2Cond3(), Cancel2Cond4()}},
        {BuffCancel3(), {Cancel3Cond1(), Cancel3Cond2(), Cancel3Cond3(), Cancel3Cond4()}},
        {BuffCancel4(), {Cancel4Cond1(), Cancel4Cond2(), Cancel4Cond3(), Cancel4Cond4()}},
    }};
}

std::vector<CoreID> Buff::References() const
{
    // The effect decides what the condition columns mean, so only these two effects read one as a
    // skill serial, each from a different column. A new effect that points to a record needs its
    // own case here.
    switch (static_cast<BUFF_EFFECT>(BuffEffect())) {
    case BUFF_EFFECT::BUFF_SKILL:
        return {{"Skill", NumberLists::Serial(BuffCond1())}};
    case BUFF_EFFECT::NEAR_TO_FAR:
        return {{"Skill", NumberLists::Serial(BuffCond2())}};
    default:
        return {};
    }
}

} // namespace CoreObjects
