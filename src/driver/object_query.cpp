#include "driver/object_query.h"

#include "base/format.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/stage.h"
#include "engine/physics/collider.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls/control.h"
#include "engine/ui/graphic.h"
#include "engine/ui/screen_point.h"

#include <algorithm>

namespace ObjectQuery {

namespace {

// The image on which the camera's texture is shown; null if there is none.
const Graphic* ImageOf(const Camera& camera)
{
    for (const Graphic* graphic : World::Current().Root().GetInChildren<Graphic>())
        if (graphic->Shown() == camera.Target)
            return graphic;
    return nullptr;
}

Vec2 FromCanvas(Vec3 position) { return {position.x, Screen::Size().y - position.y}; }

std::optional<Vec2> Project(const Camera& camera, Vec3 position)
{
    const Graphic* const image = camera.Target ? ImageOf(camera) : nullptr;
    if ((camera.ToView() * Vec4(position, 1)).z <= 0 || (camera.Target && !image))
        return std::nullopt;
    const Rect target = image ? image->Transform().Area() : Rect{{0, 0}, Screen::Size()};
    const Vec2 size = target.Size * Vec2(camera.Area.z, camera.Area.w);
    const Vec2 point = target.Size * Vec2(camera.Area) + size * camera.PointOf(position, size.x / size.y);
    if (!image)
        return point;
    return FromCanvas(image->Object().ToWorld() * Vec4(target.Min.x + point.x, target.Max().y - point.y, 0, 1));
}

const Collider* ColliderOf(const SceneObject& object)
{
    const std::vector<Collider*> colliders = object.GetInChildren<Collider>();
    return colliders.empty() || RectTransform::Of(object) ? nullptr : colliders.front();
}

} // namespace

std::optional<Vec2> ScreenPointOf(const SceneObject& object)
{
    const RectTransform* const rect = RectTransform::Of(object);
    const Collider* const collider = ColliderOf(object);
    const Vec3 position = collider ? collider->Object().ToWorld() * Vec4(collider->Center, 1)
                                   : object.ToWorld() * Vec4(rect ? rect->Area().Center() : Vec2(0), 0, 1);
    const Canvas* const canvas = rect ? Canvas::Of(object) : nullptr;
    if (canvas && canvas->ScreenOrder())
        return FromCanvas(position);
    std::vector<const Camera*> cameras = World::Current().Get<Stage>().Cameras();
    // A view's own camera first: the main one may see every layer.
    std::stable_partition(cameras.begin(), cameras.end(),
                          [](const Camera* camera) { return camera->Target != nullptr; });
    for (const Camera* camera : cameras)
        if (camera->Mask >> object.Layer() & 1)
            if (const auto point = Project(*camera, position))
                return point;
    return std::nullopt;
}

std::optional<Vec2> ScreenPointOf(Vec3 worldPosition)
{
    const Camera* const camera = World::Current().Get<Stage>().MainCamera();
    return camera ? Project(*camera, worldPosition) : std::nullopt;
}

TapTarget TapTargetOf(const SceneObject& object)
{
    if (const Control* const control = object.Get<Control>(); control && !control->Usable())
        return {{}, "it isn't interactable"};
    const auto point = ScreenPointOf(object);
    if (!point || !Rect{{0, 0}, Screen::Size()}.Contains(*point))
        return {{}, "it is off the screen"};
    const SceneObject* const hit = PointerTargetAt(*point);
    const bool takesHits = RectTransform::Of(object) || ColliderOf(object);
    const bool reached = takesHits ? hit && hit->IsWithin(object) : !hit || !hit->GetInParents<Control>();
    if (reached)
        return {point, {}};
    return {{}, hit ? Format("the tap would hit '{0}'", PathOf(*hit)) : "nothing on it takes hits"};
}

} // namespace ObjectQuery
