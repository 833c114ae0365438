// Live models inside a window:
//
//   Image: {}
//   SceneView: {}
//   children: [{ template: scenes/portrait }, { template: aliens/vega }]
#pragma once

#include "engine/graphics/drawing.h"
#include "engine/ui/image.h"

// Shows the bodies that stand below its object in the image beside it, through the camera that stands among them. Each
// view has a layer to itself, so that no other shows the same bodies. While too many are in sight, the last stay empty.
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

    int m_Layer = -1; // None yet.
    Ref<Camera> m_Camera;
    Ref<Image> m_Image;
};
