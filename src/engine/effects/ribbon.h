// Strips of quads through a list of points: lines (beams, rings, arcs) and the trails of moving objects.
//
//   Line: { Points: [[0, 0, 0], [0, 0, 5]], Width: 0.3, Colors: [accent, accent 0%] }
//   Trail: { Time: 0.4, Width: 0.2, WidthAlong: { 0: 1, 1: 0 }, Blend: Additive }
//
// The texture's u runs along the strip from 0 to 1; PictureScale and PictureOffset repeat and scroll it.
#pragma once

#include "engine/animation/curve.h"
#include "engine/animation/gradient.h"
#include "engine/graphics/renderer.h"

#include <deque>

class Ribbon : public Renderer
{
public:
    static void Describe(auto& type)
    {
        Renderer::Describe(type);
        type.Field("Width", &Ribbon::Width);
        type.Field("WidthAlong", &Ribbon::WidthAlong);
        type.Field("Colors", &Ribbon::Colors);
        type.Field("Flat", &Ribbon::Flat);
    }

    float Width = 0.1f;                              // Scales with the object's scale.
    Curve WidthAlong{std::vector<CurveKey>{{0, 1}}}; // From the first point (0) to the last (1), by distance.
    Gradient Colors;                                 // From the first point to the last, by distance.
    bool Flat = false;                               // Lies on the ground instead of facing the camera.

    void Face(const Camera& camera) override;

protected:
    Ribbon();
    void DrawThrough(std::vector<Vec3> worldPoints, bool closed, std::vector<DrawItem>& items);

private:
    Vec3 m_Eye{0, 0, 0};
    Mesh m_Mesh;
};

class LineRenderer final : public Ribbon
{
public:
    static void Describe(auto& type)
    {
        Ribbon::Describe(type);
        type.Field("Points", &LineRenderer::Points);
        type.Field("InWorld", &LineRenderer::InWorld);
        type.Field("Closed", &LineRenderer::Closed);
    }

    std::vector<Vec3> Points;
    bool InWorld = false; // The points are world positions, not relative to the object.
    bool Closed = false;

    void Draw(std::vector<DrawItem>& items) override;
};

// Its first point is the object. It starts empty whenever that becomes active.
class TrailRenderer final : public Ribbon
{
public:
    static void Describe(auto& type)
    {
        Ribbon::Describe(type);
        type.Field("Time", &TrailRenderer::Lifetime);
        type.Field("MinDistance", &TrailRenderer::MinDistance);
        type.Method("Clear", &TrailRenderer::Clear);
    }

    float Lifetime = 0.5f;    // Seconds until a point disappears.
    float MinDistance = 0.1f; // Between two points.

    void Clear() { m_Samples.clear(); } // Call after a teleport, to avoid a streak.

    void OnDisable() override;
    void OnLateUpdate() override;
    void Draw(std::vector<DrawItem>& items) override;

private:
    struct Sample
    {
        Vec3 Position;
        double Time;
    };
    std::deque<Sample> m_Samples; // The newest first.
};
