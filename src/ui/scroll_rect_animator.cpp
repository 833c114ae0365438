#include "ui/scroll_rect_animator.h"

#include "ui/rect_transform_extensions.h"

#include <algorithm>

using RectTransformExtensions::GetWorldRect;

REGISTER_COMPONENT(ScrollRectAnimator, "ScrollAnimator");

// Screen-space heights, and the scroll position (0 is the content's bottom, 1 its top) that moves one to another.
struct ScrollRectAnimator::Heights
{
    Heights(const Component& animator, const RectTransform& target)
        : Scrolled(*Ref(animator.Object().Get<ScrollView>()))
    {
        Scrolled.Content().RebuildNow();
        Target = GetWorldRect(&target);
        View = GetWorldRect(&Scrolled.View());
        Content = GetWorldRect(&Scrolled.Content());
    }

    // The scroll position that aligns the height with the one on the view.
    float Bring(float height, float to) const
    {
        const float room = Content.Size.y - View.Size.y;
        return room > 0 ? std::clamp((height - Content.Min.y - (to - View.Min.y)) / room, 0.0f, 1.0f)
                        : Scrolled.Position().y;
    }

    ScrollView& Scrolled;
    Rect Target, View, Content;
};

void ScrollRectAnimator::AnimateVerticalTo(const RectTransform& target, float smoothTime)
{
    AnimateVerticalTo(target, smoothTime, 0, 1);
}

void ScrollRectAnimator::AnimateVerticalTo(const RectTransform& target, float smoothTime,
                                           float viewportNormalizedPosition, float targetPivot)
{
    const Heights at(*this, target);
    Animate(at.Bring(at.Target.Min.y + at.Target.Size.y * targetPivot,
                     at.View.Max().y - at.View.Size.y * viewportNormalizedPosition),
            smoothTime);
}

void ScrollRectAnimator::AnimateVerticalToPreferred(const RectTransform& target, Vec2 pad, float smoothTime)
{
    const Heights at(*this, target);
    pad *= at.View.Size.y / at.Scrolled.View().Size().y; // It is given in canvas units.
    const float top = at.View.Max().y - pad.x, bottom = at.View.Min.y + pad.y;
    if (at.Target.Max().y > top)
        Animate(at.Bring(at.Target.Max().y, top), smoothTime);
    else if (at.Target.Min.y < bottom)
        Animate(at.Bring(at.Target.Min.y, bottom), smoothTime);
    else
        Stop();
}

void ScrollRectAnimator::VerticalTo(const RectTransform& target)
{
    Stop();
    const Heights at(*this, target);
    at.Scrolled.Position({0, at.Bring(at.Target.Max().y, at.View.Max().y)});
}

void ScrollRectAnimator::Animate(float position, float smoothTime)
{
    ScrollView& view = *Object().Get<ScrollView>();
    Stop();
    m_Animation = Tween(*this).Value(view.Position().y, position, smoothTime * 3, [scrolled = Ref(view)](float y) {
        scrolled->Position({0, y});
    });
    m_Animation.Unscaled();
}
