// The registry of a world's active drawables, cameras and lights.
#pragma once

#include "engine/core/world.h"
#include "engine/graphics/drawing.h"

class Stage final : public System
{
public:
    static constexpr Phase RunsIn = Phase::Render;

    // Implemented by the display while it is open. Without one, nothing is drawn.
    struct Painter
    {
        virtual ~Painter() = default;
        virtual void Paint(const Stage& stage) = 0;
    };
    static void PaintWith(Painter* painter);

    void Frame() override;

    // In no particular order: for tree order, sort by TreeOrderPath().
    const std::vector<Drawable*>& Drawables() const { return m_Drawables; }
    std::vector<const Camera*> Cameras() const;                // In draw order.
    Camera* MainCamera() const;                                // The first camera that renders to the screen, or null.
    const Camera* CameraFor(const Component& component) const; // The first camera that sees it, or null.
    static bool Sees(const Camera& camera, const Component& component);
    const Light* LightFor(const Camera& camera) const; // The one registered last, if there are several.

    bool IsDimmed = false; // Whether a window dims what the cameras show.

private:
    friend class Drawable;
    friend class Camera;
    friend class Light;

    std::vector<Drawable*> m_Drawables;
    std::vector<Camera*> m_Cameras;
    std::vector<const Light*> m_Lights;
};

// The path from the root as sibling indices: comparing two gives their drawing order.
std::vector<std::size_t> TreeOrderPath(const SceneObject& object);
