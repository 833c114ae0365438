#include "engine/graphics/image_effect.h"

REGISTER_COMPONENT(Bloom, "Bloom");
REGISTER_COMPONENT(Blur, "Blur");
REGISTER_COMPONENT(RadialBlur, "RadialBlur");

std::vector<ImagePass> Bloom::Passes() const
{
    if (Intensity <= 0)
        return {};
    return {{ImagePass::Kind::Bloom, {Spread, 0, Threshold, Intensity}}};
}

std::vector<ImagePass> Blur::Passes() const
{
    if (Spread == Vec2(0))
        return {};
    return {{ImagePass::Kind::Blur, {Spread, 0, 0}}};
}

std::vector<ImagePass> RadialBlur::Passes() const
{
    if (Amount == 0)
        return {};
    return {{ImagePass::Kind::RadialBlur, {Center, Amount, Samples}}};
}
