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

    // In no particular order: what needs the order of the tree sorts by PlaceInTree().
    const std::vector<Drawable*>& Drawables() const { return m_Drawables; }
    std::vector<const Camera*> Cameras() const; // In their order of drawing.
    Camera* MainCamera() const;                 // The first that draws on the screen itself; none when none does.
    const Camera* CameraFor(const Component& component) const; // The first that sees it; none when none does.
    static bool Sees(const Camera& camera, const Component& component);
    const Light* LightFor(const Camera& camera) const; // The one that came last, if there are several.

private:
    friend class Drawable;
    friend class Camera;
    friend class Light;

    std::vector<Drawable*> m_Drawables;
    std::vector<Camera*> m_Cameras;
    std::vector<const Light*> m_Lights;
};

// The path from the root as sibling indices: comparing two gives their drawing order.
std::vector<std::size_t> PlaceInTree(const SceneObject& object);
