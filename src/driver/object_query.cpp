#include "driver/object_query.h"

#include "base/format.h"
#include "base/numbers.h"
#include "base/strings.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/stage.h"
#include "engine/physics/collider.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls/control.h"
#include "engine/ui/graphic.h"
#include "engine/ui/screen_point.h"

#include <algorithm>
#include <span>

namespace ObjectQuery {

namespace {

struct Match
{
    SceneObject* Object;
    int Skipped; // Levels between the names of the path.
};

// `anchored` is false until the first name has matched: levels above that one don't count.
void Collect(const SceneObject& parent, std::span<const std::string_view> names, int skipped, bool anchored,
             std::vector<Match>& matches)
{
    const auto wanted = names.front().starts_with('#') ? Numbers::ParseInt32(names.front().substr(1)) : std::nullopt;
    int index = 0;
    for (std::size_t i = 0; i < parent.ChildCount(); ++i) {
        SceneObject& child = parent.Child(i);
        if (!child.Active())
            continue;
        if (wanted ? *wanted == index++ : child.Name() == names.front()) {
            if (names.size() == 1)
                matches.push_back({&child, skipped});
            else
                Collect(child, names.subspan(1), skipped, true, matches);
        }
        if (!wanted)
            Collect(child, names, skipped + anchored, anchored, matches);
    }
}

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

std::vector<SceneObject*> FindAll(std::string_view path)
{
    std::vector<Match> matches;
    Collect(World::Current().Root(), Strings::Split(path, '/'), 0, false, matches);
    std::ranges::stable_sort(matches, {}, &Match::Skipped);
    std::vector<SceneObject*> objects;
    for (const Match& match : matches)
        if (std::ranges::find(objects, match.Object) == objects.end())
            objects.push_back(match.Object);
    return objects;
}

SceneObject* Find(std::string_view path)
{
    const std::vector<SceneObject*> objects = FindAll(path);
    return objects.empty() ? nullptr : objects.front();
}

std::string WhyNotFound(std::string_view path)
{
    const std::size_t slash = path.rfind('/');
    if (slash == std::string_view::npos)
        return Format("no active object is named '{0}'", path);
    const SceneObject* const parent = Find(path.substr(0, slash));
    if (!parent)
        return WhyNotFound(path.substr(0, slash));
    std::string children;
    for (std::size_t i = 0; i < parent->ChildCount(); ++i)
        children += Format(" {0}{1}", parent->Child(i).Name(), parent->Child(i).Active() ? "" : "(inactive)");
    return Format("'{0}' has no active '{1}'; its children:{2}", PathOf(*parent), path.substr(slash + 1), children);
}

std::string PathOf(const SceneObject& object)
{
    return object.Parent() ? PathOf(*object.Parent()) + "/" + object.Name() : object.Name();
}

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
