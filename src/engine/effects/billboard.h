// Keeps its object facing the camera: a Quad mesh as a sprite, or a canvas in the world as a name tag.
#pragma once

#include "engine/core/component.h"

class Billboard final : public Component
{
public:
    static void Describe(auto& type) { type.Field("Upright", &Billboard::Upright); }

    bool Upright = false; // Rotates only around the vertical axis, like a tree.

    void OnLateUpdate() override;
};
