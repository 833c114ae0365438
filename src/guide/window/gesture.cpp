#include "guide/window/gesture.h"

#include "engine/core/assets/templates.h"
#include "engine/ui/controls/control.h"
#include "engine/ui/image.h"
#include "kit/animation_tasks.h"
#include "ui/widgets/event_listener.h"

namespace Guides {

REGISTER_COMPONENT(UIGesture, "GuideHand");

static UIGesture& MakeHand(SceneObject& parent)
{
    return *Instantiate(*NeedAsset<Template>("guide/hand"), &parent).Get<UIGesture>();
}

UIGesture& UIGesture::CreateTouch(SceneObject& target, bool handleEvent, DirectionType direction,
                                  GuidePart<GuideEventHandler> handler)
{
    UIGesture& hand = MakeHand(target);
    const bool left = direction == DirectionType::UpLeft || direction == DirectionType::DownLeft;
    const bool down = direction == DirectionType::DownRight || direction == DirectionType::DownLeft;
    hand.Object().Scale({left ? -1 : 1, down ? -1 : 1, 1});
    hand.m_Handler = std::move(handler);
    if (handleEvent)
        hand.ListenTo(target);
    hand.ShowTouch();
    return hand;
}

UIGesture& UIGesture::CreateDrag(SceneObject& parent, Vec3 from, Vec3 to)
{
    UIGesture& hand = MakeHand(parent);
    hand.ShowDrag(from, to);
    return hand;
}

void UIGesture::ListenTo(SceneObject& target)
{
    const auto controls = target.GetInChildren<Control>();
    SceneObject& tapped = controls.empty() ? Object() : controls.front()->Object();
    if (controls.empty())
        Object().Get<Image>()->Hits(true);
    UIEventListener& listener = tapped.Add<UIEventListener>();
    m_Listener = listener;
    listener.onClick = [this](SceneObject&) {
        if (std::exchange(m_IsClicked, true))
            return;
        if (m_Handler)
            m_Handler->HandleEvent();
    };
}

void UIGesture::OnDestroy()
{
    if (Component* const listener = m_Listener.Get())
        Destroy(listener);
}

void UIGesture::Remove()
{
    Object().Active(false);
    Destroy(&Object());
}

void UIGesture::ShowTouch()
{
    StopTasks();
    m_DragWay.reset();
    m_Animator->Play("Touch");
}

void UIGesture::ShowDrag(Vec3 from, Vec3 to)
{
    StopTasks();
    m_DragWay = {from, to};
    StartTask(DoDrag(from, to));
}

Routine UIGesture::DoDrag(Vec3 from, Vec3 to)
{
    const std::string begin = "DragBegin", end = "DragEnd";
    while (true) {
        m_HandRect->WorldPosition(from);
        co_await WLAnimator::PlayUntilStateChangedOrEnd(m_Animator, begin);
        m_Animator->Play("Drag");
        co_await WLAnimator::TweenPosition(m_HandRect, to, 0.5f);
        co_await WLAnimator::PlayUntilStateChangedOrEnd(m_Animator, end);
    }
}

Routine UIGesture::WaitClickedAndDestroy(Ref<UIGesture> hand)
{
    // A target may vanish by the very tap, before its listener is told.
    co_await Until([=] { return !hand || hand->m_IsClicked || !hand->Object().ActiveInTree(); });
    if (hand)
        hand->Remove();
}

} // namespace Guides
