// Small helpers on vectors, matrices and colours that glm lacks.
#pragma once

#include "engine/core/math.h"

#include <glm/geometric.hpp>

#include <algorithm>

// A zero-length vector gives the fallback instead of NaN.
inline Vec3 Normalized(Vec3 vector, Vec3 fallback = {0, 0, 0})
{
    const float length = glm::length(vector);
    return length > 1e-12f ? vector / length : fallback;
}

// The largest scale along any of the transform's axes.
inline float MaxScale(const Mat4& transform)
{
    return std::max({glm::length(transform[0]), glm::length(transform[1]), glm::length(transform[2])});
}

inline Color Mix(const Color& from, const Color& to, float weight)
{
    const auto mix = [weight](float a, float b) { return a + (b - a) * weight; };
    return {mix(from.R, to.R), mix(from.G, to.G), mix(from.B, to.B), mix(from.A, to.A)};
}
