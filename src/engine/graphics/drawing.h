// Drawables, cameras and lights: drawables submit draw items for each camera.
#pragma once

#include "engine/core/component.h"
#include "engine/graphics/material.h"
#include "engine/graphics/mesh.h"

class Camera;

struct DrawItem
{
    const ::Mesh* Mesh = nullptr; // The drawable keeps mesh and material until the frame is drawn.
    const ::Material* Material = nullptr;
    Mat4 ToWorld{1};
    std::uint32_t FirstIndex = 0;
    std::uint32_t IndexCount = 0;            // 0: the whole mesh.
    std::optional<Rect> Clip = std::nullopt; // A clip rectangle in the mesh's own x and y.
};

// A component that renders something. Drawn in tree order where depth doesn't decide.
class Drawable : public Component
{
public:
    // Called before Draw() for each camera, for billboards.
    virtual void Face(const Camera&) {}
    virtual void Draw(std::vector<DrawItem>& items) = 0;

    // These register it with the world's Stage: overrides must call them.
    void OnEnable() override;
    void OnDisable() override;

    // Nullopt: it is in world space, rendered by cameras. Otherwise it is a screen-space overlay: ToWorld maps to
    // pixels from the lower left corner, and it is drawn after the cameras, the lowest order first.
    virtual std::optional<int> ScreenOrder() const { return std::nullopt; }
};

// Renders the drawables on the layers of its mask. Cameras draw in their order, each over the previous ones.
class Camera : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Order", &Camera::Order);
        type.Field("Mask", &Camera::Mask);
        type.Field("FieldOfView", &Camera::FieldOfView);
        type.Field("OrthographicHeight", &Camera::OrthographicHeight);
        type.Field("MinAspect", &Camera::MinAspect);
        type.Field("Near", &Camera::Near);
        type.Field("Far", &Camera::Far);
        type.Field("Clear", &Camera::Clear);
        type.Field("Background", &Camera::Background);
        type.Field("Area", &Camera::Area);
    }

    int Order = 0;
    std::uint32_t Mask = 0xffffffff;
    float FieldOfView = 50;       // Vertical, in degrees.
    float OrthographicHeight = 0; // Metres from bottom to top; 0 is a perspective camera.
    // Viewports with an aspect ratio below this show more above and below, not less at the sides.
    float MinAspect = 0;
    float Near = 0.1f;
    float Far = 500;
    bool Clear = true; // Fills the area with the background first; depth is always cleared.
    Color Background{0, 0, 0, 1};
    Vec4 Area{0, 0, 1, 1};                 // The viewport: left, top, width and height, normalized.
    std::shared_ptr<RenderTexture> Target; // Null: the screen.
    Mat4 ViewOffset{1};                    // Moves the view without moving the object: for camera shake.

    Mat4 ToView() const;
    Mat4 ToClip(float aspect) const;
    // Converts a normalized point of the target (0, 0 upper left, 1, 1 lower right) to a world ray, and back.
    struct Ray
    {
        Vec3 Origin, Direction;
    };
    Ray RayThrough(Vec2 point, float aspect) const;
    Vec2 PointOf(Vec3 worldPosition, float aspect) const;

    void OnEnable() override;
    void OnDisable() override;
};

// The directional and ambient light of Lit materials, for the cameras that see its layer.
class Light : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Sun", &Light::Sun);
        type.Field("Ambient", &Light::Ambient);
        type.Field("Rim", &Light::Rim);
        type.Field("Shadow", &Light::Shadow);
    }
    Color Sun{1, 0.96f, 0.88f, 1}; // Shines along the object's forward direction.
    Color Ambient{0.36f, 0.42f, 0.58f, 1};
    Color Rim{0.16f, 0.2f, 0.28f, 1}; // Rim light, for a clear outline.
    float Shadow = 0.8f;              // The strength of shadows.

    void OnEnable() override;
    void OnDisable() override;
};
