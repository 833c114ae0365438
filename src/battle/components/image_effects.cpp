/*
 * Packs each component's settings into the one pass that it asks the engine to draw.
 */
#include "battle/components/image_effects.h"

#include <cmath>

REGISTER_COMPONENT(KSMobileBloom, "MobileBloom");
REGISTER_COMPONENT(KSBloom, "SceneBloom");
REGISTER_COMPONENT(KSBlur, "SceneBlur");

std::vector<ImagePass> KSMobileBloom::Passes() const
{
    return {{ImagePass::Kind::Bloom, {Spread(), 0, m_Threshhold, m_Intensity}}};
}

std::vector<ImagePass> KSBlur::Passes() const
{
    // The mask keeps the exponent within 0 to 31; the defaults give 3 * 2^-1 = 1.5.
    return {{ImagePass::Kind::Blur, Vec4(m_BlurSize * std::ldexp(1.0f, -(m_DownSample & 31)), 0, 0)}};
}
