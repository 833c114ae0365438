// Scrolls the vertical scroll view on its object to one of the things inside. A drag by the player ends it.
#pragma once

#include "engine/animation/tween.h"
#include "engine/ui/controls/scroll_view.h"

class ScrollRectAnimator final : public Component, public OnDrag
{
public:
    // The target's upper edge comes to the view's. The time is one of smoothing: the way is done after three of them.
    void AnimateVerticalTo(const RectTransform& target, float smoothTime);
    // This point of the target's height (0 is its lower edge) comes to this point of the view's (0 is its upper edge).
    void AnimateVerticalTo(const RectTransform& target, float smoothTime, float viewportNormalizedPosition,
                           float targetPivot);
    // As little as shows all of the target, with some room above (x) and below (y).
    void AnimateVerticalToPreferred(const RectTransform& target, Vec2 pad, float smoothTime);
    void VerticalTo(const RectTransform& target); // As the first one, at once.

    void Stop() { m_Animation.Stop(); }
    bool isAnimating() const { return m_Animation.Running(); }

    void OnDisable() override { Stop(); }
    void Drag(PointerEvent&) override { Stop(); }

private:
    struct Heights;
    void Animate(float position, float smoothTime);

    Tweening m_Animation;
};
