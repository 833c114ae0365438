// Statements and executions for guided battles.
#include "battle/battle_module.h"
#include "battle/hud/command/tooltip.h"
#include "engine/core/handlers.h"
#include "engine/physics/collider.h"
#include "guide/machine/finders.h"
#include "guide/machine/guide_function.h"
#include "guide/machine/guide_machine.h"
#include "guide/steps/time_scale.h"
#include "guide/window/guide_window.h"
#include "kit/tools/object_query.h"

namespace Guides {

namespace {

// Simulated touches

enum class Touch
{
    OnPointerDown,
    OnPointerExit,
    OnPointerUp,
    SetClickable,
    SetUnClickable
};
EnumNames Names(Touch) { return {"OnPointerDown", "OnPointerExit", "OnPointerUp", "SetClickable", "SetUnClickable"}; }

// The three pointer touches call the object's own handlers directly with a default event, so no
// real finger is needed. The two clickable ones go through the guide machine instead, under a key
// made from the object's path, so setting and unsetting one object share that key.
void Simulate(SceneObject& object, Touch touch)
{
    PointerEvent event;
    if (touch == Touch::OnPointerDown)
        CallHandlers<OnPointerDown>(object, [&](OnPointerDown& handler) { handler.PointerDown(event); });
    else if (touch == Touch::OnPointerExit)
        CallHandlers<OnPointerExit>(object, [&](OnPointerExit& handler) { handler.PointerExit(event); });
    else if (touch == Touch::OnPointerUp)
        CallHandlers<OnPointerUp>(object, [&](OnPointerUp& handler) { handler.PointerUp(event); });
    else
        UIGuideMachine::Instance->Allow("Taps on " + ObjectQuery::PathOf(object), touch == Touch::SetClickable,
                                        [unit = Ref(object)](bool allow) {
                                            // The callback keeps a Ref and tests it, so a unit
                                            // that is gone by the time it runs is left alone.
                                            if (unit)
                                                for (Collider* const collider : unit->GetInChildren<Collider>())
                                                    collider->Enabled(allow);
                                        });
}

// The UnitView is just a check: without one nothing happens, and with one the touch goes to the
// finder's scene object.
GUIDE_STATEMENT(GuideStatementAIOperationInBattle, ("GoPath", "Operation"), [](ObjectFinder unit, Touch touch) {
    if (unit.FindComponent<UnitView>())
        Simulate(*unit.FindGameObject(), touch);
});
GUIDE_STATEMENT(GuideStatementSkillButtonSimulationInBattle, ("GoPath", "Operation"),
                [](ObjectFinder button, Touch touch) {
                    if (button.FindComponent<KSBattleSkillButton>())
                        Simulate(*button.FindGameObject(), touch);
                });

enum class ArrowStep
{
    Add,
    Remove
};
EnumNames Names(ArrowStep) { return {"Add", "Remove"}; }

void RemoveArrows()
{
    if (WLBattle::Instance)
        for (UITipArrow* const arrow : WLBattle::Instance->Object().GetInChildren<UITipArrow>(true))
            Destroy(&arrow->Object());
}

GUIDE_STATEMENT(GuideStatementTipArrowOperationInBattle, ("TargetPath", "Operation"),
                [](ObjectFinder finder, ArrowStep operation) {
                    // Remove needs no target, so the finder isn't asked. Add without a target does
                    // nothing at all, and arrows already there stay.
                    const Ref<SceneObject> target = operation == ArrowStep::Add ? finder.Need() : nullptr;
                    // Both steps use one key, with true for Remove and false for Add. The callback
                    // reads true as clearing the arrows and false as creating one for the target.
                    if (operation == ArrowStep::Remove || target)
                        UIGuideMachine::Instance->Allow("A view without arrows", !target, [target](bool clear) {
                            if (clear)
                                RemoveArrows();
                            else if (WLBattle::Instance)
                                UITipArrow::CreateTipArrow(*target, WLBattle::Instance->Object(), Vec2(1),
                                                           UITipArrow::DirectionType::UpMiddle);
                        });
                });

// Waiting for the battle

// The enemy that the player has tapped as the next target.
GUIDE_STATEMENT(GuideStatementWaitAISelectedInBattle, ("GoPath"), [](ObjectFinder finder) -> Routine {
    // Looked up once, before the wait; if there is no such unit, the wait ends at its first test.
    const Ref<UnitView> unit = finder.FindComponent<UnitView>();
    co_await Until([=] {
        // A unit or battle that disappears ends the wait too, or the guide would hang here.
        if (!unit || !WLBattle::Instance)
            return true;
        const WLBattle& battle = *WLBattle::Instance;
        // Addresses are compared, so another unit of the same kind doesn't count.
        return battle.Battle().Player(battle.Session().MainID).FocusTarget == &unit->Unit();
    });
});

enum class SideType
{
    Player,
    Enemy
};
EnumNames Names(SideType) { return {"Player", "Enemy"}; }

bool IsBattleLoaded() { return WLBattle::Instance && WLBattle::Instance->IsLoaded(); }

// Until a unit of that side has its turn and waits for a command.
GUIDE_EXECUTION(GuideExecutionWaitPVECommand, ("Side"), [](SideType side) -> Routine {
    co_await Until([=] {
        const KSWardlineAI* const unit = IsBattleLoaded() ? WLBattle::Instance->Battle().Units.CommandWait() : nullptr;
        // Two yes/no answers are compared. With Enemy asked for, a waiting unit of the main side
        // gives true == false and the wait goes on; one of the other side gives false == false and
        // ends it.
        return unit && (unit->PlayerID.Side == WLBattle::Instance->Session().MainSide()) == (side == SideType::Player);
    });
    co_await NextFrame();
});

// Until all units have arrived.
GUIDE_EXECUTION(GuideExecutionWaitPVEOpening, (), []() -> Routine {
    co_await Until([] {
        if (!IsBattleLoaded() || WLBattle::Instance->gameState() != WLBattle::State::NORMAL)
            return false;
        const KSWLAIManager& units = WLBattle::Instance->Battle().Units;
        // An empty list doesn't count as arrived, so the wait can't end before there is a living
        // unit.
        return !units.AliveAIs().empty() && units.WaitAllBirth();
    });
});

GUIDE_EXECUTION(GuideExecutionTimeScaleSetting, ("TimeScale"), SetGuideTimeScale);

} // namespace

} // namespace Guides
