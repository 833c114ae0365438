// Keeps its object, a child of the canvas, inside the part of the screen without notches and rounded corners.
#pragma once

#include "engine/ui/rect_transform.h"

class SafeArea final : public Component
{
public:
    void OnCreate() override;
    void OnUpdate() override;

private:
    Rect m_Area; // The area that it was last fitted to.
    Vec2 m_Screen{0, 0};
};
