/*
 * Registers Buff and decodes its numbered text columns: the four end conditions as one array, and
 * the skill that some effects name as a reference.
 */
#include "coreobjects/records/battle/buffs.h"

#include "coreobjects/number_lists.h"

namespace CoreObjects {

REGISTER_RECORDS(Buff);

std::array<Buff::EndCondition, 4> Buff::EndConditions() const
{
    // Keeps the column order, so element 0 is BuffCancel1; unused conditions stay in as empty
    // strings.
    return {{
        {BuffCancel1(), {Cancel1Cond(1), Cancel1Cond(2), Cancel1Cond(3), Cancel1Cond(4)}},
        {BuffCancel2(), {Cancel2Cond(1), Cancel2Cond(2), Cancel2Cond(3), Cancel2Cond(4)}},
        {BuffCancel3(), {Cancel3Cond(1), Cancel3Cond(2), Cancel3Cond(3), Cancel3Cond(4)}},
        {BuffCancel4(), {Cancel4Cond(1), Cancel4Cond(2), Cancel4Cond(3), Cancel4Cond(4)}},
    }};
}

std::vector<CoreID> Buff::References() const
{
    switch (static_cast<BUFF_EFFECT>(BuffEffect())) {
    case BUFF_EFFECT::BUFF_SKILL:
        return {{"Skill", NumberLists::Serial(BuffCond(1))}};
    // Column 1 is the range here, so the Skill is in column 2.
    case BUFF_EFFECT::NEAR_TO_FAR:
        return {{"Skill", NumberLists::Serial(BuffCond(2))}};
    default:
        return {};
    }
}

} // namespace CoreObjects
