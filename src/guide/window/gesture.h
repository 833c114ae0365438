// The hand that shows the player where to tap or drag. It hangs on the object that it points at.
//
//   const Ref<UIGesture> hand = UIGesture::CreateTouch(button, true);
//   co_await UIGesture::WaitClickedAndDestroy(hand);
#pragma once

#include "engine/animation/animator.h"
#include "engine/ui/rect_transform.h"
#include "guide/machine/guide_task.h"

#include <optional>

namespace Guides {

class UIGesture final : public Component
{
public:
    enum class DirectionType // Where the finger points to.
    {
        UpRight,
        UpLeft,
        DownRight,
        DownLeft
    };
    friend EnumNames Names(DirectionType) { return {"UpRight", "UpLeft", "DownRight", "DownLeft"}; }

    static void Describe(auto& type)
    {
        type.Field("Animator", &UIGesture::m_Animator);
        type.Field("Hand", &UIGesture::m_HandRect);
    }

    // With handleEvent it notices taps on the target's control, which works as ever; a target without one is covered.
    static UIGesture& CreateTouch(SceneObject& target, bool handleEvent,
                                  DirectionType direction = DirectionType::UpRight,
                                  GuidePart<GuideEventHandler> handler = {});
    // Drags from one place to another, over and over, until it is destroyed or shows something else.
    static UIGesture& CreateDrag(SceneObject& parent, Vec3 from, Vec3 to);

    void ShowTouch();
    void ShowDrag(Vec3 from, Vec3 to); // In the world.
    // The drag's two ends; nullopt while it shows a touch.
    const std::optional<std::pair<Vec3, Vec3>>& DragWay() const { return m_DragWay; }

    // Until the target was tapped, or is gone.
    static Routine WaitClickedAndDestroy(Ref<UIGesture> hand);
    bool IsClicked() const { return m_IsClicked; }
    void Remove();

    void OnDestroy() override;

private:
    void ListenTo(SceneObject& target);
    Routine DoDrag(Vec3 from, Vec3 to);

    Ref<Animator> m_Animator;
    Ref<SceneObject> m_HandRect; // Moves while it drags.
    Ref<Component> m_Listener;   // On the target's control.
    GuidePart<GuideEventHandler> m_Handler;
    std::optional<std::pair<Vec3, Vec3>> m_DragWay;
    bool m_IsClicked = false;
};

} // namespace Guides
