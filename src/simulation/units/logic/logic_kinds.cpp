/*
 * Maps a logic's class name, as the table data spells it, to a factory and to facts about the
 * class: the states it enters and whether its clip must strike. FindLogicKind searches one static
 * table and hands out a pointer into it, so callers share the rows and own nothing. The factory is
 * kept as a plain function pointer, and each call to it makes a fresh logic that the caller owns.
 */
#include "simulation/units/logic/logic_kinds.h"

#include "simulation/units/logic/command_logics.h"
#include "simulation/units/logic/conditional_logics.h"
#include "simulation/units/logic/field_logics.h"
#include "simulation/units/logic/special_logics.h"

namespace {

// Gives every class a factory with the same signature, so that one function pointer type fits all
// rows. Destroying the result through the base pointer works because the base destructor is
// virtual.
template <class Logic> std::unique_ptr<KSWLBaseLogic> MakeLogic() { return std::make_unique<Logic>(); }

} // namespace

const LogicKind* FindLogicKind(std::string_view name)
{
    using enum StateID;
    // LeadsTo holds the usual states that a class passes to its own ChangeState, as KSPopLogic
    // does with SEARCH_MOVE. KSPushBackLogic and KSFrozenLogic list none because they call the
    // unit's ChangeState directly, past the redirects. Two names share the base class, whose hooks
    // are empty, so they never leave a state themselves.
    static const LogicKind kinds[] = {
        {"KSActionWaitLogic", MakeLogic<KSActionWaitLogic>, {WAITING_ATTACK}},
        {"KSActionCommandLogic",
         MakeLogic<KSActionCommandLogic>,
         {SEARCH_MOVE, JUMP, PERFORM_ATTACK, PERFORM_ATTACK_N2F}},
        {"KSJumpLogic", MakeLogic<KSJumpLogic>, {SEARCH_MOVE, PERFORM_ATTACK, PERFORM_ATTACK_N2F}},
        {"KSActionPerformLogic", MakeLogic<KSActionPerformLogic>, {SEARCH_MOVE, JUMP, CAMERA}, true},
        {"CameraWaitLogic", MakeLogic<CameraWaitLogic>, {SEARCH_MOVE, JUMP}},

        {"KSSearchMoveLogic", MakeLogic<KSSearchMoveLogic>, {WAITING_ATTACK}},
        {"KSRoyalTowerSearchLogic", MakeLogic<KSRoyalTowerSearchLogic>, {WAITING_ATTACK}},
        {"KSRideSearchLogic", MakeLogic<KSRideSearchLogic>, {SEARCH_MOVE, RIDE_WAITING_ATTACK}},
        {"KSDevilSearchStandLogic", MakeLogic<KSDevilSearchStandLogic>, {SEARCH_MOVE}},
        {"KSDevilSearchMoveLogic", MakeLogic<KSDevilSearchMoveLogic>, {READY, WAITING_ATTACK}},
        {"KSAttackLogic", MakeLogic<KSAttackLogic>, {SEARCH_MOVE, PERFORM_ATTACK, PERFORM_ATTACK_N2F}},
        {"KSSearchAttackLogic", MakeLogic<KSSearchAttackLogic>, {SEARCH_MOVE, PERFORM_ATTACK, PERFORM_ATTACK_N2F}},
        {"KSPerformAttackLogic", MakeLogic<KSPerformAttackLogic>, {SEARCH_MOVE, WAITING_ATTACK}, true},
        {"KSPerformCastLogic", MakeLogic<KSPerformCastLogic>, {SEARCH_MOVE}},
        {"KSSkillCheckLogic", MakeLogic<KSSkillCheckLogic>},
        {"AgeingLogic", MakeLogic<AgeingLogic>},

        {"KSPopLogic", MakeLogic<KSPopLogic>, {SEARCH_MOVE}},
        {"KSBirthLogic", MakeLogic<KSWLBaseLogic>},
        {"KSKeepIdleLogic", MakeLogic<KSWLBaseLogic>},
        {"KSStandRotLogic", MakeLogic<KSStandRotLogic>},
        {"KSDevilMoveLogic", MakeLogic<KSDevilMoveLogic>, {READY}},
        {"KSPushBackLogic", MakeLogic<KSPushBackLogic>},
        {"KSFrozenLogic", MakeLogic<KSFrozenLogic>},
        {"KSExistCheckLogic", MakeLogic<KSExistCheckLogic>},
        {"KSDeathLogic", MakeLogic<KSDeathLogic>},

        {"KSCondLogic", MakeLogic<KSCondLogic>},
        {"KSCondCastCheckLogic", MakeLogic<KSCondCastCheckLogic>},
        {"KSCondCriticalLogic", MakeLogic<KSCondCriticalLogic>},
        {"KSCondHitAnimationLogic", MakeLogic<KSCondHitAnimationLogic>},
        {"KSCondHitEffectLogic", MakeLogic<KSCondHitEffectLogic>},
    };
    const auto found = std::ranges::find(kinds, name, &LogicKind::Name);
    // The match is exact and case-sensitive. A found row stays valid until the program ends.
    return found == std::end(kinds) ? nullptr : found;
}
