// Vectors, colours and rectangles. Space is left-handed: x right, y up, z forward; metres and degrees.
#pragma once

#include <glm/ext/matrix_float4x4.hpp>
#include <glm/ext/quaternion_float.hpp>
#include <glm/ext/vector_float2.hpp>
#include <glm/ext/vector_float3.hpp>
#include <glm/ext/vector_float4.hpp>

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Mat4 = glm::mat4;

// Rotates about z, then x, then y.
Quat FromEuler(Vec3 degrees);
Vec3 ToEuler(const Quat& rotation);
Mat4 Compose(Vec3 position, const Quat& rotation, Vec3 scale);

struct Color
{
    float R = 1, G = 1, B = 1, A = 1;

    Color WithAlpha(float alpha) const { return {R, G, B, alpha}; }
    friend Color operator*(Color a, Color b) { return {a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A}; }
    friend bool operator==(const Color&, const Color&) = default;
};

struct Rect
{
    Vec2 Min{0, 0};
    Vec2 Size{0, 0};

    Vec2 Max() const { return Min + Size; }
    Vec2 Center() const { return Min + Size * 0.5f; }
    bool Contains(Vec2 point) const
    {
        return point.x >= Min.x && point.y >= Min.y && point.x < Min.x + Size.x && point.y < Min.y + Size.y;
    }
    bool Empty() const { return Size.x <= 0 || Size.y <= 0; }
    Rect Intersection(const Rect& other) const; // The intersection; empty when there is none.
    Rect BoundsIn(const Mat4& space) const;     // The bounding box of its corners in that space.
    friend bool operator==(const Rect&, const Rect&) = default;
};
