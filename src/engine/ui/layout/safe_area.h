// Parts of the screen for UI objects: the safe one for controls, and all of it for what lies behind them.
#pragma once

#include "engine/ui/rect_transform.h"

// Keeps its object, a child of the canvas, inside the part of the screen without notches and rounded corners.
class SafeArea final : public Component
{
public:
    static void Describe(auto& type) { type.Field("MaxWidth", &SafeArea::m_MaxWidth); }

    void OnCreate() override;
    void OnUpdate() override;

private:
    float m_MaxWidth = 0; // In canvas units. Wider screens show it in a centred column. 0: no limit.
    Rect m_Area;          // The area that it was last fitted to.
    Vec2 m_Screen{0, 0};
};

// Extends its object, which stretches with its parent, to the edges of the canvas.
class FullScreen final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Width", &FullScreen::m_Width);
        type.Field("Height", &FullScreen::m_Height);
    }

    void OnUpdate() override;

private:
    bool m_Width = true, m_Height = true;
};
