// Conversion between the simulation's fixed-point positions and those of the scene. Both have the same axes and units.
#pragma once

#include "engine/core/scene_object.h"
#include "simulation/fvector3.h"

#include <glm/gtc/quaternion.hpp>

#include <cmath>
#include <numbers>

inline Vec3 ToVec3(FVector3 position) { return {position.x.ToFloat(), position.y.ToFloat(), position.z.ToFloat()}; }
inline FVector3 ToFVector3(Vec3 position) { return {FInt32(position.x), FInt32(position.y), FInt32(position.z)}; }

// The part of a distance that is covered in this time by something that closes in at that rate.
inline float Approach(float rate, float seconds) { return 1 - std::exp(-rate * seconds); }

// In degrees about y, from +z.
inline float YawOf(Vec3 direction) { return std::atan2(direction.x, direction.z) * 180 / std::numbers::pi_v<float>; }
inline float YawOfSide(int side) { return side == 0 ? 0.0f : 180.0f; }

// Aligns an object's +z along a direction in the world, unless that is zero.
inline void FaceAlong(SceneObject& object, Vec3 direction)
{
    if (direction == Vec3(0))
        return;
    const float pitch = -glm::degrees(std::atan2(direction.y, std::hypot(direction.x, direction.z)));
    const Quat inWorld = FromEuler({pitch, YawOf(direction), 0});
    object.Rotation(object.Parent() ? glm::inverse(object.Parent()->WorldRotation()) * inWorld : inWorld);
}
