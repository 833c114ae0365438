/*
 * Turns a stage into a finished frame: cameras that draw into textures come first, then the
 * screen's cameras, then the overlays. For each camera, DrawView sorts what it sees into solid and
 * blended items, renders the shadow map if the light casts shadows, draws both lists and applies
 * the image effects. In software, the screen's cameras may draw into a smaller picture that is
 * kept between frames, and m_FramesKept decides whether it is drawn anew. Later steps rely on the
 * framebuffer and viewport set by earlier ones, so their order matters.
 */
#include "engine/render/stage_renderer.h"
#include "engine/graphics/quality.h"

#include "engine/core/scene_object.h"
#include "engine/core/vectors.h"
#include "engine/graphics/sky.h"
#include "engine/render/device_copies.h"

#include <glm/gtc/matrix_transform.hpp>
#include <glm/matrix.hpp>

#include <algorithm>
#include <map>

namespace {

// Targets have their top row first.
Mat4 TopRowFirst(const Mat4& toClip) { return glm::scale(Mat4(1), Vec3(1, -1, 1)) * toClip; }

// Items whose order matters, keyed by their canvas's sort order and their position in the tree.
using Ordered = std::map<std::pair<int, std::vector<std::size_t>>, std::vector<DrawItem>>;

// The map iterates in the order of its keys, so the joined list is already in drawing order.
std::vector<DrawItem> Joined(const Ordered& parts)
{
    std::vector<DrawItem> items;
    for (const auto& [place, part] : parts)
        items.insert(items.end(), part.begin(), part.end());
    return items;
}

SphereBounds BoundingSphereOf(const DrawItem& item)
{
    const SphereBounds& bounds = item.Mesh->BoundingSphere();
    return {item.ToWorld * Vec4(bounds.Center, 1), bounds.Radius * MaxScale(item.ToWorld)};
}

// Frustum culling, and LOD selection for a view of this height in pixels.
void Cull(std::vector<DrawItem>& items, const Mat4& toClip, float height)
{
    // The rows give the frustum's planes: a point is inside where w + x, w - x and so on are at
    // least 0, and rows[3] yields w.
    const Mat4 rows = glm::transpose(toClip);
    // Pixels per unit of length at a w of 1. With a vertical factor of 1.732 and a height of 720
    // this is about 623.5, so a sphere of radius 0.5 at a w of 10 covers a radius of about 31
    // pixels.
    const float scale = glm::length(Vec3(rows[1])) * height / 2;
    std::erase_if(items, [&](DrawItem& item) {
        const SphereBounds bounds = BoundingSphereOf(item);
        for (int axis = 0; axis < 3; ++axis)
            for (const float side : {-1.0f, 1.0f}) {
                const Vec4 border = rows[3] + rows[axis] * side;
                // The planes aren't normalized, so the radius is multiplied by the length of the
                // plane's normal instead. Only spheres wholly outside one plane are dropped.
                if (glm::dot(border, Vec4(bounds.Center, 1)) < -bounds.Radius * glm::length(Vec3(border)))
                    return true;
            }
        // The lower limit covers centers beside or behind the camera, where w is zero or negative;
        // such items count as large and tend to keep their fine mesh.
        const float radius = bounds.Radius * scale / std::max(glm::dot(rows[3], Vec4(bounds.Center, 1)), 0.01f);
        while (item.Mesh->Coarser && radius <= item.Mesh->CoarserUpTo)
            item.Mesh = item.Mesh->Coarser.get();
        return false;
    });
}

// The transparent items of one drawable. They stay together: a canvas's batches must keep their order.
struct Transparent
{
    int Order;
    float Depth;
    const SceneObject* Object;
    std::vector<DrawItem> Items;
};

std::vector<DrawItem> BackToFront(std::vector<Transparent>& parts)
{
    // Lower orders come first and, within an order, greater depths: (0, depth 10), (0, depth 4),
    // (1, depth 20). The tree paths are built only to settle exact ties.
    std::ranges::stable_sort(parts, [](const Transparent& a, const Transparent& b) {
        if (a.Order != b.Order || a.Depth != b.Depth)
            return std::pair(a.Order, -a.Depth) < std::pair(b.Order, -b.Depth);
        return TreeOrderPath(*a.Object) < TreeOrderPath(*b.Object);
    });
    std::vector<DrawItem> items;
    for (const Transparent& part : parts)
        items.insert(items.end(), part.Items.begin(), part.Items.end());
    return items;
}

// The effects keep the order of the camera's components, which is the order they are applied in.
// The pointers are borrowed from the camera.
std::vector<const ImageEffect*> ImageEffectsOf(const Camera& camera)
{
    std::vector<const ImageEffect*> effects;
    for (const auto& component : camera.Object().Components())
        if (const auto* effect = dynamic_cast<const ImageEffect*>(component.get()); effect && effect->Running())
            effects.push_back(effect);
    return effects;
}

bool IsTemporal(const ImageEffect* effect)
{
    const std::vector<ImagePass> passes = effect->Passes();
    return std::ranges::find(passes, ImagePass::Kind::Temporal, &ImagePass::What) != passes.end();
}

// Moves the picture by a part of a pixel, to either side in turn, so that two frames together show finer edges.
Mat4 Jitter(Vec2 size, bool isOddFrame)
{
    // Clip space is 2 wide, so this is an eighth of a pixel: at a width of 800 the offset is
    // 0.0003125 and a pixel is 0.0025.
    const Vec2 offset = (isOddFrame ? -0.25f : 0.25f) / size;
    return glm::translate(Mat4(1), {offset.x, -offset.y, 0});
}

// The scissor is needed because glClear ignores the viewport and would wipe other cameras' areas.
// The viewport stays set for the drawing that follows. Depth is cleared even if color isn't, so a
// camera can draw over the picture of an earlier one.
void Clear(const Camera& camera, const Rect& area)
{
    const auto left = static_cast<GLint>(area.Min.x), top = static_cast<GLint>(area.Min.y);
    const auto width = static_cast<GLsizei>(area.Size.x), height = static_cast<GLsizei>(area.Size.y);
    glViewport(left, top, width, height);
    glScissor(left, top, width, height);
    glEnable(GL_SCISSOR_TEST);
    glDepthMask(GL_TRUE);
    const Color& color = camera.Background;
    glClearColor(color.R * color.A, color.G * color.A, color.B * color.A, color.A);
    glClear(GL_DEPTH_BUFFER_BIT | (camera.Clear ? GL_COLOR_BUFFER_BIT : 0));
    glDisable(GL_SCISSOR_TEST);
}

} // namespace

void StageRenderer::Draw(const Stage& stage, DrawTarget& screen)
{
    m_IsOddFrame = !m_IsOddFrame;
    // Render textures first, so that the screen shows them as they are in this frame.
    std::vector<const Camera*> cameras = stage.Cameras();
    // False sorts before true, so cameras without a target come last. Sorting by pointer puts
    // cameras that share a target side by side, and the stable sort keeps their order within it.
    std::ranges::stable_sort(
        cameras, {}, [](const Camera* camera) { return std::pair(camera->Target == nullptr, camera->Target.get()); });

    for (auto camera = cameras.begin(); camera != cameras.end() && (*camera)->Target; ++camera) {
        DrawTarget& target = TargetOnDevice(*(*camera)->Target);
        DrawView(stage, **camera, target);
        if (camera + 1 == cameras.end() || camera[1]->Target != (*camera)->Target)
            target.Finish();
    }

    // ViewFor also updates m_FramesKept, so it has to run before the test below. Zero and negative
    // values mean that the picture is drawn in this frame.
    DrawTarget& view = ViewFor(stage, screen);
    if (m_FramesKept <= 0) {
        view.Begin();
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        for (const Camera* camera : cameras)
            if (!camera->Target)
                DrawView(stage, *camera, view);
    }
    if (&view != &screen)
        screen.Show(view);
    // Overlays go to the screen itself at its full size, and in every frame, even while the view
    // below them is smaller or kept.
    DrawScreen(stage, screen);
    screen.Finish();
}

// Where the cameras draw. In software that is a smaller picture than a large screen, and one that is kept for some
// frames while a window dims it.
DrawTarget& StageRenderer::ViewFor(const Stage& stage, DrawTarget& screen)
{
    constexpr float MaxSide = 1067;
    constexpr int FramesWhileDimmed = 4;
    const Vec2 size(screen.Width(), screen.Height());
    // A screen of 1920 x 1080 gives about 0.556 and a picture of 1067 x 600; smaller screens
    // aren't enlarged.
    const float scale = std::min(MaxSide / std::max(size.x, size.y), 1.0f);
    // While dimmed this runs 0, 1, 2, 3, 0 and so on, so one frame in four is drawn. It starts
    // from -1, so the first dimmed frame is drawn at once.
    m_FramesKept = m_IsSoftware && stage.IsDimmed ? (m_FramesKept + 1) % FramesWhileDimmed : -1;
    if (!m_IsSoftware || (scale == 1 && !stage.IsDimmed))
        return screen;
    const glm::ivec2 pixels = glm::round(size * scale);
    if (!m_View || m_View->Width() != pixels.x || m_View->Height() != pixels.y) {
        m_View.emplace(pixels.x, pixels.y);
        // A new target holds no picture yet, so it must be drawn now.
        m_FramesKept = 0;
    }
    return *m_View;
}

void StageRenderer::DrawView(const Stage& stage, const Camera& camera, DrawTarget& target)
{
    const Vec2 size(target.Width(), target.Height());
    // The camera's area is an offset and a size in fractions of the target: (0.5, 0, 0.5, 1) on
    // 800 x 600 starts at (400, 0) and measures 400 x 600. Leaving out areas below one pixel also
    // keeps the aspect ratio from dividing by zero.
    const Rect area{Vec2(camera.Area) * size, Vec2(camera.Area.z, camera.Area.w) * size};
    if (area.Size.x < 1 || area.Size.y < 1)
        return;

    const Mat4 toView = camera.ToView();
    const Mat4 toClip = camera.ToClip(area.Size.x / area.Size.y) * toView;
    const Vec4 depthPlane = glm::transpose(toView)[2]; // Dotted with a world position: its view depth.
    std::vector<DrawItem> items, solid;
    std::vector<Transparent> blended;
    for (Drawable* drawable : stage.Drawables()) {
        if (drawable->ScreenOrder() || !Stage::Sees(camera, *drawable))
            continue;
        items.clear();
        drawable->Face(camera);
        drawable->Draw(items);
        const auto opaque = [](const DrawItem& item) { return item.Material->Blend == Blend::Opaque; };
        // Solid items aren't culled yet, because those outside the view may still cast shadows
        // into it. Blended ones can be culled at once.
        const auto rest = std::stable_partition(items.begin(), items.end(), opaque);
        solid.insert(solid.end(), items.begin(), rest);
        items.erase(items.begin(), rest);
        Cull(items, toClip, area.Size.y);
        if (!items.empty())
            blended.push_back({items[0].Material->Order,
                               glm::dot(depthPlane, Vec4(BoundingSphereOf(items[0]).Center, 1)), &drawable->Object(),
                               items});
    }

    // A scene without a light gets a default one beside the camera.
    static const Light usual;
    const Light* own = stage.LightFor(camera);
    const Light& light = own ? *own : usual;
    // The default light turns with the camera.
    const Quat sunRotation =
        own ? own->Object().WorldRotation() : camera.Object().WorldRotation() * FromEuler({40, 35, 0});
    const std::vector<const ImageEffect*> effects = ImageEffectsOf(camera);
    const bool isTemporal = std::ranges::any_of(effects, IsTemporal);
    ShaderProgram::View view{
        .ToClip = TopRowFirst(isTemporal ? Jitter(area.Size, m_IsOddFrame) * toClip : toClip),
        .Eye = camera.Object().WorldPosition(),
        .SunDirection = sunRotation * Vec3(0, 0, 1),
        .Sun = light.Sun,
        .Ambient = light.Ambient,
        .Rim = light.Rim,
        .Shadow = light.Shadow,
    };
    // With a start of 10 and an end of 60, a point at depth 35 gives (35 - 10) / 50 = 0.5. The
    // lower limit prevents division by zero when both are equal.
    if (const Fog* fog = camera.Object().Get<Fog>(); fog && fog->Running()) {
        view.Fog = fog->Color;
        view.FogPlane = (depthPlane - Vec4(0, 0, 0, fog->Start)) / std::max(fog->End - fog->Start, 0.001f);
    }
    // Culls a copy, as DrawShadows needs the full list for its casters.
    std::vector<DrawItem> seen = solid;
    Cull(seen, toClip, area.Size.y);
    if (view.Shadow > 0)
        DrawShadows(view, camera, sunRotation, seen, solid);

    // Must follow DrawShadows, which leaves the shadow map's framebuffer and viewport set.
    target.Begin();
    Clear(camera, area);
    m_List.Draw(seen, DrawList::Pass::Solid, view);
    m_List.Draw(BackToFront(blended), DrawList::Pass::Blended, view);
    if (camera.Clear && seen.empty() && blended.empty())
        return; // Behind a page, for example.
    // Effects get the matrix without the jitter.
    for (const ImageEffect* effect : effects)
        m_PostProcessor.Apply(*effect, target, area, TopRowFirst(toClip));
}

// Takes `seen` by value, since the caller still draws it, but filters and culls `all` in place;
// the caller has no use for that list afterwards.
void StageRenderer::DrawShadows(ShaderProgram::View& view, const Camera& camera, const Quat& sunRotation,
                                std::vector<DrawItem> seen, std::vector<DrawItem>& all)
{
    // Only Lit surfaces cast and receive shadows.
    for (std::vector<DrawItem>* items : {&seen, &all})
        std::erase_if(*items, [](const DrawItem& item) { return item.Material->Shader != Shader::Lit; });
    // Measures to the item's origin, not to its sphere. Only receivers are limited this way, which
    // keeps the map from being stretched over distant ones.
    std::erase_if(seen, [eye = camera.Object().WorldPosition()](const DrawItem& item) {
        return glm::distance(eye, Vec3(item.ToWorld[3])) >= Quality::ShadowDistance;
    });
    if (seen.empty()) {
        // Without receivers the map isn't rendered, and a strength of 0 tells the later passes so.
        view.Shadow = 0;
        return;
    }
    std::vector<SphereBounds> seenBounds, allBounds;
    std::ranges::transform(seen, std::back_inserter(seenBounds), BoundingSphereOf);
    std::ranges::transform(all, std::back_inserter(allBounds), BoundingSphereOf);
    // Flipping a second time undoes the first flip, so ShadowMap gets the camera's matrix
    // unflipped.
    view.ToShadow = ShadowMap::ToClip(sunRotation, camera, TopRowFirst(view.ToClip), seenBounds, allBounds);
    // Drops casters outside the light's box and picks their LOD by their size in the shadow map,
    // not on the screen.
    Cull(all, view.ToShadow, ShadowMap::Resolution);
    m_Shadows.Begin();
    m_List.Draw(all, DrawList::Pass::Shadow, {.ToClip = view.ToShadow});
    m_Shadows.Bind();
}

void StageRenderer::DrawScreen(const Stage& stage, const DrawTarget& screen)
{
    Ordered canvases;
    for (Drawable* drawable : stage.Drawables())
        if (const auto order = drawable->ScreenOrder())
            drawable->Draw(canvases[{*order, TreeOrderPath(drawable->Object())}]);
    std::vector<DrawItem> items = Joined(canvases);

    const float width = static_cast<float>(screen.Width()), height = static_cast<float>(screen.Height());
    Mat4 toClip = glm::ortho(0.0f, width, 0.0f, height);
    toClip[2][2] = 0; // Flattens z, so that items rotated out of the screen plane aren't clipped.
    // The cameras have left their own viewports behind. Items are placed in screen pixels from the
    // bottom left corner.
    glViewport(0, 0, screen.Width(), screen.Height());
    m_List.Draw(items, DrawList::Pass::Screen, {.ToClip = TopRowFirst(toClip)});
}
