// A snapshot of a model: each time this camera's object becomes active, it renders the target for one frame.
// The shipped game doesn't use it.
#pragma once

#include "engine/core/scene_object.h"

class UIFaceRT final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Target", &UIFaceRT::m_Target);
        type.Field("DelayTime", &UIFaceRT::m_DelayTime);
    }

    void Picture(float delay);
    void OnEnable() override { StartTask(CoRenderFace()); }

private:
    Routine CoRenderFace();

    Ref<SceneObject> m_Target;
    float m_DelayTime = 3;
};
