// A dialog frame that slides and fades in and out, without a place in the window stack.
#pragma once

#include "engine/animation/tween.h"
#include "engine/ui/rect_transform.h"

// Its own object fades, by the Group beside it; the frame, on or below it, slides.
class UIWindowFixed : public Component
{
public:
    static void Describe(auto& type) { type.Field("Frame", &UIWindowFixed::m_FrameRect); }

    void Show(bool show);

private:
    Ref<RectTransform> m_FrameRect;
    Tweening m_Anim;
};
