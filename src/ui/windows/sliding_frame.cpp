/*
 * Slides the frame and fades the group together, and keeps the object active until a fade-out has
 * ended.
 */
#include "ui/windows/sliding_frame.h"

REGISTER_COMPONENT(UIWindowFixed, "FixedWindow");

void UIWindowFixed::Show(bool show)
{
    constexpr float Seconds = 0.25f;
    constexpr Vec2 Shown(0, 0), Hidden(0, -100);

    // Stopped first, so an earlier fade-out can't deactivate the object after it is shown again.
    m_Anim.Stop();
    if (show)
        Object().Active(true);
    else if (!Object().Active())
        return;
    Tween(m_FrameRect).To("Rect.position", show ? Shown : Hidden, Seconds).Unscaled();
    m_Anim = Tween(*this).To("Group.Alpha", show ? 1 : 0, Seconds).Unscaled();
    if (!show)
        m_Anim.OnEnd([this] { Object().Active(false); });
}
