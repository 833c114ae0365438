// A dialog frame that slides and fades in and out, outside the window stack.
#pragma once

#include "engine/animation/tween.h"
#include "engine/ui/rect_transform.h"

// Its own object fades, through its Group; the frame, on or below it, slides.
class UIWindowFixed : public Component
{
public:
    static void Describe(auto& type) { type.Field("Frame", &UIWindowFixed::m_FrameRect); }

    void Show(bool show);

private:
    Ref<RectTransform> m_FrameRect;
    Tweening m_Anim;
};
