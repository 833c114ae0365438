/*
 * Treats each shape as a rotated box grown by a radius, so that the same functions serve spheres
 * and boxes. OffsetFromBox carries the distance tests, while two boxes go to BoxesOverlap. Sweep
 * takes a first guess from Bounds::Entry and refines it for round corners.
 */
#include "engine/physics/geometry.h"

#include "engine/core/vectors.h"

#include <glm/gtc/quaternion.hpp>

#include <cmath>

namespace {

// The vector from the nearest point of the volume's box to the point.
Vec3 OffsetFromBox(const Volume& volume, Vec3 point)
{
    // The conjugate undoes a unit rotation. For a point inside the box the clamp changes nothing,
    // and the offset is zero.
    const Vec3 local = glm::conjugate(volume.Rotation) * (point - volume.Center);
    return volume.Rotation * (local - glm::clamp(local, -volume.HalfSize, volume.HalfSize));
}

// The separating axis test.
bool BoxesOverlap(const Volume& a, const Volume& b)
{
    const glm::mat3 axesA = glm::mat3_cast(a.Rotation), axesB = glm::mat3_cast(b.Rotation);
    const auto separates = [&](Vec3 axis) {
        // Parallel edges give a cross product near zero, where both sides of the comparison
        // vanish; the small margin keeps that from counting as a gap.
        const float reach = glm::dot(glm::abs(axis * axesA), a.HalfSize) + glm::dot(glm::abs(axis * axesB), b.HalfSize);
        return std::abs(glm::dot(axis, b.Center - a.Center)) > reach + 1e-5f;
    };
    for (int i = 0; i < 3; ++i) {
        if (separates(axesA[i]) || separates(axesB[i]))
            return false;
        for (int j = 0; j < 3; ++j)
            if (separates(glm::cross(axesA[i], axesB[j])))
                return false;
    }
    return true;
}

} // namespace

Bounds Bounds::Joined(const Bounds& other) const { return {glm::min(Min, other.Min), glm::max(Max, other.Max)}; }

bool Bounds::Overlaps(const Bounds& other) const
{
    return glm::all(glm::lessThanEqual(Min, other.Max)) && glm::all(glm::lessThanEqual(other.Min, Max));
}

std::optional<float> Bounds::Entry(Vec3 origin, Vec3 direction, float maxDistance) const
{
    float enter = 0, leave = maxDistance;
    for (int axis = 0; axis < 3; ++axis) {
        // A ray parallel to these two faces never crosses them, and dividing by zero would give no
        // usable distance.
        if (direction[axis] == 0) {
            if (origin[axis] < Min[axis] || origin[axis] > Max[axis])
                return std::nullopt;
            continue;
        }
        const float a = (Min[axis] - origin[axis]) / direction[axis], b = (Max[axis] - origin[axis]) / direction[axis];
        // The ray is inside once it has entered on all axes and until it leaves on one. From x = 6
        // towards -x, a box from 2 to 4 gives a = 4 and b = 2, so min and max sort them.
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
    }
    return enter <= leave ? std::optional(enter) : std::nullopt;
}

Bounds Volume::GetBounds() const
{
    const glm::mat3 axes = glm::mat3_cast(Rotation);
    const Vec3 reach =
        glm::abs(axes[0]) * HalfSize.x + glm::abs(axes[1]) * HalfSize.y + glm::abs(axes[2]) * HalfSize.z + Radius;
    return {Center - reach, Center + reach};
}

Vec3 Volume::ClosestPoint(Vec3 point) const
{
    const Vec3 offset = OffsetFromBox(*this, point);
    return point - Normalized(offset) * std::max(glm::length(offset) - Radius, 0.0f);
}

bool Volume::Overlaps(const Volume& other) const
{
    // A box of size zero is a sphere. If just this volume is one, the roles are swapped, and the
    // second call ends in this branch.
    if (other.HalfSize == Vec3(0))
        return glm::length(OffsetFromBox(*this, other.Center)) <= Radius + other.Radius;
    return HalfSize == Vec3(0) ? other.Overlaps(*this) : BoxesOverlap(*this, other);
}

std::optional<float> Volume::Sweep(Vec3 origin, Vec3 direction, float maxDistance, float radius) const
{
    const float reach = Radius + radius;
    // In the box's own frame it is axis-aligned, as Bounds::Entry needs.
    const Quat toLocal = glm::conjugate(Rotation);
    const Vec3 start = toLocal * (origin - Center), way = toLocal * direction;
    // The grown box encloses the rounded shape, so its entry is never too late. Without a radius
    // the corners are sharp and the result is exact.
    std::optional<float> distance = Bounds{-HalfSize - reach, HalfSize + reach}.Entry(start, way, maxDistance);
    if (!distance || reach == 0)
        return distance;

    // The corners are round. The gap is convex along the sweep, so Newton's method converges without overshooting.
    for (int step = 0; step < 32 && *distance <= maxDistance; ++step) {
        const Vec3 at = start + way * *distance, offset = at - glm::clamp(at, -HalfSize, HalfSize);
        const float gap = glm::length(offset) - reach;
        if (gap <= reach * 1e-3f)
            return distance;
        // How much the gap shrinks per unit travelled: a gap of 1 closing at 0.5 moves the sphere
        // on by 2. If it doesn't shrink, the sphere is passing by.
        const float closing = -glm::dot(Normalized(offset), way);
        if (closing <= 0)
            break;
        *distance += gap / closing;
    }
    return std::nullopt;
}
