/*
 * Projects world positions to screen pixels and builds a rectangle around a model from its
 * projected vertices. Points behind the camera are left out, but nothing is clipped to the screen,
 * so results may lie beyond its edges.
 */
#include "guide/window/screen_bounds.h"

#include "capture/capture_world.h"
#include "engine/graphics/mesh_renderer.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/stage.h"

#include <glm/common.hpp>

namespace Guides {

const Camera* SceneCamera()
{
    if (KSCaptureWorld::Instance)
        return &KSCaptureWorld::Instance->ActiveCamera();
    return World::Current().Get<Stage>().MainCamera();
}

std::optional<Vec2> PointOnScreen(const Camera& camera, Vec3 worldPosition)
{
    // The projection divides by depth, so a point at or behind the camera has no meaningful place
    // on the screen.
    if ((camera.ToView() * Vec4(worldPosition, 1)).z <= 0)
        return std::nullopt;
    const Vec2 screen = Screen::Size();
    const Vec2 point = camera.PointOf(worldPosition, screen.x / screen.y) * screen;
    // Turns y from the top into y from the bottom: on a screen 1000 high, 300 becomes 700.
    return Vec2(point.x, screen.y - point.y);
}

std::optional<Rect> BoundsOnScreen(const Camera& camera, const SceneObject& model)
{
    std::optional<Rect> bounds;
    const auto include = [&](Vec2 point) {
        // The first point starts a rectangle of size zero, which later points stretch.
        const Vec2 low = bounds ? glm::min(bounds->Min, point) : point;
        const Vec2 high = bounds ? glm::max(bounds->Max(), point) : point;
        bounds = Rect{low, high - low};
    };
    std::vector<DrawItem> items;
    for (MeshRenderer* part : model.GetInChildren<MeshRenderer>())
        part->Draw(items);
    for (const DrawItem& item : items) {
        const Mesh* mesh = item.Mesh;
        while (mesh->Coarser) // The coarsest one is accurate enough.
            mesh = mesh->Coarser.get();
        // A model partly behind the camera is measured by its remaining vertices; if none remain,
        // the bounds stay empty.
        for (const Vertex& vertex : mesh->Vertices())
            if (const auto point = PointOnScreen(camera, item.ToWorld * Vec4(vertex.Position, 1)))
                include(*point);
    }
    return bounds;
}

} // namespace Guides
