#include "engine/ui/screen_point.h"

#include "engine/graphics/screen.h"
#include "engine/graphics/stage.h"
#include "engine/physics/physics.h"
#include "engine/ui/canvas.h"
#include "engine/ui/physics_raycaster.h"

#include <glm/matrix.hpp>

#include <algorithm>

namespace {

struct PlaneHit
{
    Vec2 Point;     // On the object's plane.
    float Distance; // Along the ray.
};

std::optional<PlaneHit> IntersectPlane(const Camera::Ray& ray, const SceneObject& object)
{
    const Mat4 toObject = glm::inverse(object.ToWorld());
    const Vec3 origin = toObject * Vec4(ray.Origin, 1), direction = toObject * Vec4(ray.Direction, 0);
    if (direction.z == 0)
        return std::nullopt; // Edge-on.
    const float distance = -origin.z / direction.z;
    return PlaneHit{Vec2(origin + direction * distance), distance};
}

// A canvas on the screen is seen straight from its front, in pixels from the lower left corner.
Camera::Ray RayToScreen(Vec2 point) { return {{point.x, Screen::Size().y - point.y, 0}, {0, 0, 1}}; }

// The point is in pixels of the camera's target, from its upper left corner.
std::optional<Camera::Ray> RayOnTarget(const Camera& camera, Vec2 point, Vec2 targetSize)
{
    const Vec2 size = targetSize * Vec2(camera.Area.z, camera.Area.w);
    const Vec2 part = (point - targetSize * Vec2(camera.Area)) / size;
    if (!Rect{{0, 0}, {1, 1}}.Contains(part))
        return std::nullopt;
    return camera.RayThrough(part, size.x / size.y);
}

// Nullopt unless the object shows the camera's texture.
std::optional<Camera::Ray> RayInImage(const Camera& camera, const SceneObject& object, Vec2 screenPoint)
{
    const Graphic* image = object.Get<Graphic>();
    const auto point =
        image && camera.Target && image->Shown() == camera.Target ? PointOn(object, screenPoint) : std::nullopt;
    if (!point)
        return std::nullopt;
    const Rect area = image->Transform().Area();
    return RayOnTarget(camera, {point->x - area.Min.x, area.Max().y - point->y}, area.Size);
}

std::vector<const Camera*> CamerasFromFront()
{
    std::vector<const Camera*> cameras = World::Current().Get<Stage>().Cameras();
    std::reverse(cameras.begin(), cameras.end());
    return cameras;
}

SceneObject* ObjectInWorldAt(Vec2 screenPoint, const std::vector<Canvas*>& canvases)
{
    for (const Camera* camera : CamerasFromFront()) {
        const auto ray = RayOf(*camera, screenPoint);
        if (!ray)
            continue;
        std::vector<std::pair<PlaneHit, const Canvas*>> met;
        for (const Canvas* canvas : canvases)
            if (Stage::Sees(*camera, *canvas))
                if (const auto planeHit = IntersectPlane(*ray, canvas->Object()); planeHit && planeHit->Distance > 0)
                    met.emplace_back(*planeHit, canvas);
        std::sort(met.begin(), met.end(),
                  [](const auto& a, const auto& b) { return a.first.Distance < b.first.Distance; });
        for (const auto& [planeHit, canvas] : met)
            if (SceneObject* object = canvas->ObjectAt(planeHit.Point))
                return object;
    }
    return nullptr;
}

} // namespace

std::optional<Vec2> PointOn(const SceneObject& object, Vec2 screenPoint)
{
    const Canvas* canvas = Canvas::Of(object);
    if (!canvas)
        return std::nullopt;
    if (canvas->ScreenOrder()) {
        const auto planeHit = IntersectPlane(RayToScreen(screenPoint), object);
        return planeHit ? std::optional(planeHit->Point) : std::nullopt;
    }
    for (const Camera* camera : CamerasFromFront())
        if (Stage::Sees(*camera, *canvas))
            if (const auto ray = RayOf(*camera, screenPoint))
                if (const auto planeHit = IntersectPlane(*ray, object); planeHit && planeHit->Distance > 0)
                    return planeHit->Point;
    return std::nullopt;
}

SceneObject* ObjectAt(Vec2 screenPoint)
{
    std::vector<Canvas*> onScreen, inWorld;
    for (Canvas* canvas : World::Current().Get<Canvases>().All())
        (canvas->ScreenOrder() ? onScreen : inWorld).push_back(canvas);
    std::sort(onScreen.begin(), onScreen.end(), [](const Canvas* a, const Canvas* b) {
        return a->Order != b->Order ? a->Order > b->Order : TreeOrderPath(a->Object()) > TreeOrderPath(b->Object());
    });
    for (const Canvas* canvas : onScreen)
        if (const auto planeHit = IntersectPlane(RayToScreen(screenPoint), canvas->Object()))
            if (SceneObject* object = canvas->ObjectAt(planeHit->Point))
                return object;
    return inWorld.empty() ? nullptr : ObjectInWorldAt(screenPoint, inWorld);
}

std::optional<Camera::Ray> RayOf(const Camera& camera, Vec2 screenPoint)
{
    return camera.Target ? std::nullopt : RayOnTarget(camera, screenPoint, Screen::Size());
}

SceneObject* PointerTargetAt(Vec2 screenPoint)
{
    SceneObject* const inFront = ObjectAt(screenPoint);
    for (const Camera* camera : CamerasFromFront()) {
        const auto* raycaster = camera->Object().Get<PhysicsRaycaster>();
        if (!raycaster || !raycaster->Running())
            continue;
        if (const auto ray = inFront ? RayInImage(*camera, *inFront, screenPoint) : RayOf(*camera, screenPoint))
            if (const auto hit = Physics::Current().Raycast(ray->Origin, ray->Direction, camera->Far,
                                                            raycaster->EventMask & camera->Mask))
                return &hit->Collider->Object();
    }
    return inFront;
}
