// Live models inside a window:
//
//   Image: {}
//   SceneView: {}
//   children: [{ template: scenes/portrait }, { template: aliens/vega }]
#pragma once

#include "engine/graphics/drawing.h"
#include "engine/ui/image.h"

// Renders the models below its object into the image on the same object, through the camera among them. Each view has
// its own layer, so no other camera sees its models. When the layers run out, further views stay empty.
class SceneView final : public Component
{
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;

private:
    void TakeLayer();
    void FitTexture();

    int m_Layer = -1; // -1: not assigned yet.
    Ref<Camera> m_Camera;
    Ref<Image> m_Image;
};
