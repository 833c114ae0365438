// The gallery shows every control, text in many scripts, cards, live models and effects: newcomers copy from it.
#pragma once

#include "engine/graphics/drawing.h"
#include "engine/ui/image.h"

// Shows bodies that stand below its object in the image beside it, through a camera that stands among them. They keep
// to themselves: no other view shows them.
class SceneView final : public Component
{
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;

private:
    void FitTexture();

    int m_Layer = -1; // Of all that it shows, while it is enabled.
    Ref<Camera> m_Camera;
    Ref<Image> m_Image;
};
