// Executions that cover a control, and that scroll a list.
#include "engine/core/assets/templates.h"
#include "guide/machine/finders.h"
#include "guide/machine/guide_function.h"
#include "guide/machine/guide_machine.h"
#include "guide/window/guide_window.h"
#include "guide/window/selectable_cover.h"
#include "ui/scroll_rect_animator.h"

namespace Guides {

namespace {

// Puts a cover on the object and leaves an entry with the guide machine through which the cover
// can be taken off again. A missing object or cover ends the step before anything is registered.
GUIDE_EXECUTION(GuideExecutionAssignCover, ("Finder", "CoverAsset", "Animation"),
                [](ObjectFinder finder, Asset<Template> cover, bool animate) -> Routine {
                    const Ref<SceneObject> object = finder.Need();
                    if (!object || !cover)
                        co_return;
                    // The key is built from the finder's path, and GuideExecutionRemoveCover hands
                    // the same text to PutBack, so both steps must use the same path. The callback
                    // acts on true alone, and checks the object again because it may be gone by
                    // then.
                    UIGuideMachine::Instance->Allow("Use of " + finder.Path(), false, [object](bool allow) {
                        if (allow && object)
                            UIGuideSelectableCover::RemoveAtOnce(*object);
                    });
                    Routine assignment = UIGuideSelectableCover::AssignCover(object, cover, animate);
                    // An animated cover is shown through the guide window; otherwise the
                    // assignment is awaited directly.
                    if (animate)
                        assignment = UIGuideWindow::Instance->Present(object, std::move(assignment));
                    co_await std::move(assignment);
                });

GUIDE_EXECUTION(GuideExecutionRemoveCover, ("Finder", "Animation"), [](ObjectFinder finder, bool animate) -> Routine {
    const Ref<SceneObject> object = finder.FindGameObject();
    if (!object)
        co_return;
    Routine removal = UIGuideSelectableCover::RemoveCover(object, animate);
    co_await UIGuideWindow::Instance->Present(object, std::move(removal));
    // Put back after the removal has finished. Done earlier, the callback's RemoveAtOnce could cut
    // the animation short.
    UIGuideMachine::Instance->PutBack("Use of " + finder.Path());
});

// Scrolls the list around an object just as far as it takes to show all of it.
GUIDE_EXECUTION(GuideExecutionScrollRectAnimator,
                ("RootTargetFinder", "ScrollToTargetFinder", "ViewportPadding", "SmoothTime"),
                [](ObjectFinder root, ObjectFinder goal, Vec2 padding, float smoothTime) -> Routine {
                    const SceneObject* const object = root.FindGameObject();
                    const SceneObject* const target = goal.FindGameObject();
                    if (!object)
                        co_return;
                    const Ref<ScrollRectAnimator> scroller = FindOrWarn(object->GetInParents<ScrollRectAnimator>(),
                                                                        "GuideExecutionScrollRectAnimator", "a list");
                    // Without a root object the step ends silently above; a missing list or target
                    // is reported through FindOrWarn.
                    if (!scroller || !FindOrWarn(target, "GuideExecutionScrollRectAnimator", goal.Path()))
                        co_return;
                    scroller->AnimateVerticalToPreferred(*RectTransform::Of(*target), padding, smoothTime);
                    // The reference is copied into the condition, so the wait also ends when the
                    // list is destroyed during the animation.
                    co_await Until([=] { return !scroller || !scroller->isAnimating(); });
                });

} // namespace

} // namespace Guides
