#include "battle/scene/unit_range.h"

REGISTER_COMPONENT(KSUnitRange, "UnitRange");

void KSUnitRange::SetRange(float max, float min)
{
    const auto show = [](SceneObject& ring, float radius, Vec3 factor) {
        ring.Active(radius > 0);
        if (radius > 0)
            ring.Scale({2 * radius * factor.x, ring.Scale().y, 2 * radius * factor.z});
    };
    show(*m_OuterRange, max, Vec3(1));
    show(*m_InnerRange, min, Vec3(1));
    show(*m_Mask, min, m_MaskScaleMultiply);
}
