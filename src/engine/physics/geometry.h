// Intersection tests between rays, spheres and oriented boxes, as plain functions.
#pragma once

#include "engine/core/math.h"

#include <optional>

// An axis-aligned bounding box.
struct Bounds
{
    Vec3 Min{0, 0, 0}, Max{0, 0, 0};

    Bounds Joined(const Bounds& other) const;
    bool Overlaps(const Bounds& other) const;
    // Where the ray enters, 0 when it starts inside; nullopt when it misses within the distance.
    std::optional<float> Entry(Vec3 origin, Vec3 direction, float maxDistance) const;
};

// A collider in world space: all points within Radius of an oriented box. A sphere's box is a point; a box's radius 0.
struct Volume
{
    Vec3 Center{0, 0, 0};
    Quat Rotation{1, 0, 0, 0};
    Vec3 HalfSize{0, 0, 0};
    float Radius = 0;

    Bounds GetBounds() const;
    Vec3 ClosestPoint(Vec3 point) const; // The point itself when it lies inside.
    bool Overlaps(const Volume& other) const;

    // How far a sphere travels along a unit direction until it touches; 0 when it does from the start. With a radius
    // of 0 it is a ray.
    std::optional<float> Sweep(Vec3 origin, Vec3 direction, float maxDistance, float radius = 0) const;

    friend bool operator==(const Volume&, const Volume&) = default;
};
