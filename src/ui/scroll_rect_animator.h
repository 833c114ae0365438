// Scrolls the vertical scroll view on its object to a child. A drag by the player cancels it.
#pragma once

#include "engine/animation/tween.h"
#include "engine/ui/controls/scroll_view.h"

class ScrollRectAnimator final : public Component, public OnDrag
{
public:
    // Aligns the target's top with the view's. The time is a smoothing time: the move takes three times as long.
    void AnimateVerticalTo(const RectTransform& target, float smoothTime);
    // Aligns this point of the target's height (0 is its bottom) with this point of the view's (0 is its top).
    void AnimateVerticalTo(const RectTransform& target, float smoothTime, float viewportNormalizedPosition,
                           float targetPivot);
    // Scrolls the minimum that shows all of the target, with padding above (x) and below (y).
    void AnimateVerticalToPreferred(const RectTransform& target, Vec2 pad, float smoothTime);
    void VerticalTo(const RectTransform& target); // Like the first one, without animation.

    void Stop() { m_Animation.Stop(); }
    bool isAnimating() const { return m_Animation.Running(); }

    void OnDisable() override { Stop(); }
    void Drag(PointerEvent&) override { Stop(); }

private:
    struct Heights;
    void Animate(float position, float smoothTime);

    Tweening m_Animation;
};
