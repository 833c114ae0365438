// Executions that single out one thing on the screen: point at it, explain it, or press it.
#include "engine/ui/controls/toggle.h"
#include "guide/machine/finders.h"
#include "guide/machine/guide_function.h"
#include "guide/machine/guide_machine.h"
#include "guide/machine/text_id.h"
#include "guide/window/guide_window.h"
#include "lobby/lobby.h"
#include "ui/scroll_rect_animator.h"

namespace Guides {

namespace {

using Direction = UIGesture::DirectionType;

// Switches an object while a step runs, and back to the opposite.
struct ObjectHandleCommand
{
    static void Describe(auto& type)
    {
        type.Field("Finder", &ObjectHandleCommand::Finder);
        type.Field("HandleGameObjectActive", &ObjectHandleCommand::HandleGameObjectActive);
        type.Field("GameObjectActive", &ObjectHandleCommand::GameObjectActive);
        type.Field("HandleButtonInteractable", &ObjectHandleCommand::HandleButtonInteractable);
        type.Field("ButtonInteractable", &ObjectHandleCommand::ButtonInteractable);
    }

    // The comparison with revert flips the wanted state: GameObjectActive true gives true at first
    // and false on revert, and false gives false and then true. The state before the step isn't
    // recorded, so an object that already had the wanted state ends up in the opposite one.
    void Apply(SceneObject& object, bool revert) const
    {
        if (HandleGameObjectActive)
            object.Active(GameObjectActive != revert);
        // The two switches are independent; a command may use one, both or neither.
        if (!HandleButtonInteractable)
            return;
        if (Button* const button = object.Get<Button>())
            button->Interactable(ButtonInteractable != revert);
        else
            Log::Error(Format("Can not find component 'Button' in object '{0}'", Finder.Path()));
    }

    ObjectFinder Finder;
    bool HandleGameObjectActive = false, GameObjectActive = false;
    bool HandleButtonInteractable = false, ButtonInteractable = false;
};

struct TipArrow
{
    static void Describe(auto& type)
    {
        type.Field("Finder", &TipArrow::Finder);
        type.Field("Direction", &TipArrow::Direction);
        type.Field("Scale", &TipArrow::Scale);
    }
    ObjectFinder Finder;
    // This is the arrow's own enum. Inside this struct the member's name hides the alias Direction
    // above, which belongs to the gesture.
    UITipArrow::DirectionType Direction = UITipArrow::DirectionType::UpMiddle;
    Vec2 Scale{1};
};

// Triggers the control from code, without waiting for the player. A button takes precedence if the
// object has both controls.
void Press(const SceneObject& object)
{
    if (Button* const button = object.Get<Button>())
        return button->OnClick();
    // Switched on rather than flipped, so a toggle that is on already stays on.
    if (Toggle* const toggle = object.Get<Toggle>())
        return toggle->On(true);
    Log::Error(Format("Can not find Component 'Button' or 'Toggle' in object '{0}', abort handling", object.Name()));
}

Routine ScrollIntoView(Ref<SceneObject> object)
{
    const Ref<ScrollRectAnimator> view = object->GetInParents<ScrollRectAnimator>();
    // An object outside a list needs no scrolling, so asking for it there does no harm.
    if (!view)
        co_return;
    view->AnimateVerticalTo(*RectTransform::Of(*object), 0.15f, 0.5f, 0.5f);
    // Ends as well when the list is destroyed while it scrolls.
    co_await Until([=] { return !view || !view->isAnimating(); });
}

// Runs in a fixed order: find the object, scroll to it, switch other objects, then explain, wait
// for a click or press, and finally switch the objects back. Tip and Click wait for the player
// through the guide window, while AutoClick presses at once. The settings are only read while it
// runs; what has to be undone lies with the guide machine.
class GuideExecutionObjectOperation : public GuideExecution
{
public:
    enum class OperationType
    {
        Tip,
        Click,
        AutoClick
    };
    friend EnumNames Names(OperationType) { return {"Tip", "Click", "AutoClick"}; }

    static void Describe(auto& type)
    {
        using This = GuideExecutionObjectOperation;
        type.Field("Operation", &This::m_Operation);
        type.Field("TipStringID", &This::m_TipStringID);
        type.Field("Finder", &This::m_Finder);
        type.Field("ExtraFinders", &This::m_ExtraFinders);
        type.Field("TipArrowCmd", &This::m_TipArrowCmd);
        type.Field("GestureDirection", &This::m_GestureDirection);
        type.Field("GestureTarget", &This::m_GestureTarget);
        type.Field("Handler", &This::m_Handler);
        type.Field("ScrollTo", &This::m_ScrollTo);
        type.Field("UseSubstitution", &This::m_UseSubstitution);
        type.Field("HideMask", &This::m_HideMask);
        type.Field("ObjectHandleCmd", &This::m_ObjectHandleCmd);
        type.Field("HideChildGraphicRaycast", &This::m_HideChildGraphicRaycast);
    }

    Routine OnStart() const override
    {
        const Ref<SceneObject> object = m_Finder.Need();
        // A tip can do without an object and then shows its text alone. The other two operations
        // have nothing to press.
        if (!object && m_Operation != OperationType::Tip)
            co_return;
        // Comes before the pointing, so that the object has come to rest when the gesture or tip
        // is placed on it.
        if (object && m_ScrollTo)
            co_await ScrollIntoView(object);
        // Before the operation, so that a button which a command makes interactable is already so
        // when it is pressed or pointed at.
        HandleObjects();
        // Stays empty for AutoClick, which is why it is tested before the wait below.
        Routine waiting;
        if (m_Operation == OperationType::AutoClick)
            Press(*object);
        else if (m_Operation == OperationType::Click)
            waiting = UIGuideWindow::Instance->ClickObject({.ClickTarget = object,
                                                            .TipStringID = m_TipStringID,
                                                            .GestureTarget = m_GestureTarget.Need(),
                                                            .GestureDirection = m_GestureDirection,
                                                            .EventHandler = m_Handler,
                                                            .UseSubstitution = m_UseSubstitution,
                                                            .HideBackGround = m_HideMask,
                                                            .HideChildRaycast = m_HideChildGraphicRaycast});
        else
            waiting = UIGuideWindow::Instance->TipObjectUntilClicked(Explanation(object));
        if (waiting)
            co_await std::move(waiting);
        // Reached once the player has clicked, or right after an automatic press. The key must be
        // the one that HandleObjects registered, so both take it from SwitchedObjects.
        UIGuideMachine::Instance->PutBack(SwitchedObjects());
    }

private:
    // Several such steps may run at once.
    std::string SwitchedObjects() const { return Format("Objects switched for {0}", m_Finder.Path()); }

    // They are switched back by the references found now: an inactive object can't be found.
    void HandleObjects() const
    {
        // Holds copies of the commands next to the references, so that the undo doesn't depend on
        // this step's own list.
        std::vector<std::pair<Ref<SceneObject>, ObjectHandleCommand>> handled;
        for (const ObjectHandleCommand& command : m_ObjectHandleCmd) {
            SceneObject* const object = command.Finder.FindGameObject();
            if (!object) {
                Log::Error(Format("Game object not found, path : '{0}'", command.Finder.Path()));
                // One missing object doesn't keep the others from being switched, and it gets no
                // entry in the undo.
                continue;
            }
            command.Apply(*object, false);
            handled.emplace_back(object, command);
        }
        // Registered even if nothing was switched, to match the PutBack in OnStart, which is
        // unconditional too.
        UIGuideMachine::Instance->Changed(SwitchedObjects(), [handled] {
            // Runs in the order of the commands, not backwards. If one object is first activated
            // and then deactivated, the undo sets it inactive and then active, so the last command
            // decides.
            for (const auto& [object, command] : handled)
                if (object)
                    command.Apply(*object, true);
        });
    }

    UIGuideWindow::TipObjectCommand Explanation(const Ref<SceneObject>& object) const
    {
        // Filled by position, so the order must follow the members of TipObjectCommand; the two
        // empty lists are the targets and the arrows.
        UIGuideWindow::TipObjectCommand command{m_TipStringID, m_UseSubstitution, m_HideMask, {}, {}};
        // Extra targets and arrows are dropped as well when the main object is missing.
        if (!object)
            return command;
        // The main object comes first in the list, before the extra ones.
        command.TipTargets.push_back(object);
        // An extra target that isn't found is left out, and the tip still shows the rest.
        for (const ObjectFinder& finder : m_ExtraFinders)
            if (SceneObject* const extra = finder.Need())
                command.TipTargets.push_back(extra);
        for (const TipArrow& arrow : m_TipArrowCmd)
            command.ArrowCommands.push_back({arrow.Finder.Need(), arrow.Direction, arrow.Scale});
        return command;
    }

    OperationType m_Operation = OperationType::Tip;
    TextID m_TipStringID;
    ObjectFinder m_Finder;
    std::vector<ObjectFinder> m_ExtraFinders;
    std::vector<TipArrow> m_TipArrowCmd;
    // The gesture's direction, unlike the one in TipArrow.
    Direction m_GestureDirection = Direction::UpRight;
    ObjectFinder m_GestureTarget;
    GuidePart<GuideEventHandler> m_Handler;
    bool m_ScrollTo = false, m_UseSubstitution = false, m_HideMask = false;
    std::vector<ObjectHandleCommand> m_ObjectHandleCmd;
    bool m_HideChildGraphicRaycast = false;
};
GUIDE_CLASS(GuideExecutionObjectOperation);

// Points at an object that stays where it is, until it was tapped.
Routine Mark(ObjectFinder finder)
{
    // The finder is taken by value, since a coroutine may run on after the caller's argument has
    // gone.
    SceneObject* const object = finder.Need();
    const Ref<UIGesture> hand = object ? &UIGesture::CreateTouch(*object, true) : nullptr;
    co_await UIGesture::WaitClickedAndDestroy(hand);
}
GUIDE_EXECUTION(GuideExecutionMarkOperation, ("Finder"), Mark);

enum class PageStep
{
    Click,
    Tip,
    Immediate,
    Wait,
    Interactable_Enable,
    Interactable_Disable,
    Active_Enable,
    Active_Disable
};
// Must keep the order of PageStep, as the names belong to the enumerators by position.
EnumNames Names(PageStep)
{
    return {"Click",         "Tip",           "Immediate", "Wait", "Interactable_Enable", "Interactable_Disable",
            "Active_Enable", "Active_Disable"};
}

// The finder names the page itself for Immediate and Wait, and otherwise its toggle on the page bar.
GUIDE_EXECUTION(GuideExecutionPageOperation, ("Operation", "GestureDirection", "TipStringID", "PageToggleFinder"),
                [](PageStep operation, Direction direction, TextID tip, ObjectFinder finder) -> Routine {
                    // True for Active_Enable alone. That object is still inactive, and
                    // FindGameObject doesn't find inactive ones, hence the other search.
                    const bool show = operation == PageStep::Active_Enable;
                    const Ref<SceneObject> object = FindOrWarn(show ? finder.FindInactive() : finder.FindGameObject(),
                                                               "GuideExecutionPageOperation", finder.Path());
                    // Kept as a reference because the lobby may go away during the waits below;
                    // the conditions check it each time.
                    const Ref<UILobby> lobby = UILobby::Instance;
                    if (!object || !lobby)
                        co_return;
                    const Toggle* const toggle = object->Get<Toggle>();
                    // False when the object has no toggle, as with a page itself. It is read once,
                    // before any waiting.
                    const bool isOpen = toggle && toggle->On();
                    const std::string path = finder.Path();
                    // Counts as in front when the object or the lobby has gone, so that Wait ends
                    // then instead of hanging.
                    const std::function<bool()> isInFront = [=] {
                        return !object || !lobby || lobby->CheckIsInPage(RectTransform::Of(*object));
                    };
                    switch (operation) {
                    case PageStep::Click:
                        // A page that is open already needs no click, so the player isn't asked
                        // for one. Tip does the same below.
                        if (!isOpen)
                            co_await UIGuideWindow::Instance->ClickObject(object, tip, direction);
                        break;
                    case PageStep::Tip:
                        if (!isOpen)
                            co_await Mark(finder);
                        break;
                    case PageStep::Immediate:
                        lobby->GotoPage(*RectTransform::Of(*object));
                        break;
                    case PageStep::Wait:
                        co_await UIGuideMachine::WaitFor(path, isInFront);
                        break;
                    case PageStep::Interactable_Enable:
                    case PageStep::Interactable_Disable:
                        // Enabling and disabling use the same key for the same path, so they
                        // concern one entry in the machine and not two.
                        UIGuideMachine::Instance->Allow(
                            "Page " + finder.Path(), operation == PageStep::Interactable_Enable, [=](bool allow) {
                                // The state is set on the object's Group, not on its Toggle. An
                                // object that has gone or has no group is passed over.
                                if (Group* const group = object ? object->Get<Group>() : nullptr)
                                    group->Interactable(allow);
                            });
                        break;
                    // Left for Active_Enable and Active_Disable, which show tells apart. A new
                    // PageStep without a case of its own would land here and hide the object.
                    default:
                        UIGuideMachine::Instance->Allow("Object " + finder.Path(), show,
                                                        [=](bool allow) { SetActive(object, allow); });
                    }
                    // Gives a page change that was just started a frame to begin; otherwise the
                    // next condition might find the pages still at rest and end the step too
                    // early.
                    co_await NextFrame();
                    co_await Until([=] { return !lobby || !lobby->PageManager()->isMoving(); });
                });

} // namespace

} // namespace Guides
