// A unit's min and max range as rings on the ground. The template battle/range is one.
#pragma once

#include "engine/core/scene_object.h"

class KSUnitRange final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Mask", &KSUnitRange::m_Mask);
        type.Field("InnerRange", &KSUnitRange::m_InnerRange);
        type.Field("OuterRange", &KSUnitRange::m_OuterRange);
    }

    void SetRange(float max, float min); // A ring of radius 0 is hidden.

    void OnCreate() override { m_MaskScaleMultiply = m_Mask->Scale() / m_InnerRange->Scale(); }

private:
    Ref<SceneObject> m_Mask, m_InnerRange, m_OuterRange;
    Vec3 m_MaskScaleMultiply{1};
};
