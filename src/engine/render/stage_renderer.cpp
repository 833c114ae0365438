#include "engine/render/stage_renderer.h"

#include "engine/core/scene_object.h"
#include "engine/render/device_copies.h"

#include <glm/gtc/matrix_transform.hpp>

#include <algorithm>
#include <map>

namespace {

// Targets have their upper row first.
Mat4 UpperRowFirst(const Mat4& toClip) { return glm::scale(Mat4(1), Vec3(1, -1, 1)) * toClip; }

// Items whose order matters, by what they hang on.
using Ordered = std::map<std::vector<std::size_t>, std::vector<DrawItem>>;

std::vector<DrawItem> Joined(const Ordered& parts)
{
    std::vector<DrawItem> items;
    for (const auto& [place, part] : parts)
        items.insert(items.end(), part.begin(), part.end());
    return items;
}

void Clear(const Camera& camera, const Rect& area)
{
    GLbitfield parts = GL_DEPTH_BUFFER_BIT;
    if (camera.Clear) {
        const Color& color = camera.Background;
        glClearColor(color.R * color.A, color.G * color.A, color.B * color.A, color.A);
        parts |= GL_COLOR_BUFFER_BIT;
    }
    glEnable(GL_SCISSOR_TEST);
    glScissor(static_cast<GLint>(area.Min.x), static_cast<GLint>(area.Min.y), static_cast<GLsizei>(area.Size.x),
              static_cast<GLsizei>(area.Size.y));
    glDepthMask(GL_TRUE);
    glClear(parts);
    glDisable(GL_SCISSOR_TEST);
}

} // namespace

void StageRenderer::Draw(const Stage& stage, DrawTarget& screen)
{
    // Textures first, so that the screen shows them as they are in this frame.
    std::vector<const Camera*> cameras = stage.Cameras();
    std::ranges::stable_sort(
        cameras, {}, [](const Camera* camera) { return std::pair(camera->Target == nullptr, camera->Target.get()); });

    DrawTarget* target = nullptr;
    const auto change = [&](DrawTarget& next) {
        if (target == &next)
            return;
        if (target)
            target->Finish();
        (target = &next)->Begin();
    };
    for (const Camera* camera : cameras)
        if (camera->Target) {
            change(TargetOnDevice(*camera->Target));
            DrawView(stage, *camera, *target);
        }
    change(screen);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    for (const Camera* camera : cameras)
        if (!camera->Target)
            DrawView(stage, *camera, screen);
    DrawScreen(stage, screen);
    screen.Finish();
}

void StageRenderer::DrawView(const Stage& stage, const Camera& camera, const DrawTarget& target)
{
    const Vec2 size(target.Width(), target.Height());
    const Rect area{Vec2(camera.Area) * size, Vec2(camera.Area.z, camera.Area.w) * size};
    if (area.Size.x < 1 || area.Size.y < 1)
        return;
    glViewport(static_cast<GLint>(area.Min.x), static_cast<GLint>(area.Min.y), static_cast<GLsizei>(area.Size.x),
               static_cast<GLsizei>(area.Size.y));
    Clear(camera, area);

    std::vector<DrawItem> items, solid;
    Ordered blended;
    for (Drawable* drawable : stage.Drawables()) {
        if (drawable->ScreenOrder() || !(camera.Mask >> drawable->Object().Layer() & 1))
            continue;
        items.clear();
        drawable->Draw(items);
        const auto opaque = [](const DrawItem& item) { return item.Material->Blend == Blend::Opaque; };
        const auto rest = std::stable_partition(items.begin(), items.end(), opaque);
        solid.insert(solid.end(), items.begin(), rest);
        if (rest != items.end())
            std::copy(rest, items.end(), std::back_inserter(blended[PlaceInTree(drawable->Object())]));
    }

    static const Light usual;
    const Light* sun = stage.Sun();
    const Light& light = sun ? *sun : usual;
    const ShaderProgram::View view{
        .ToClip = UpperRowFirst(camera.ToClip(area.Size.x / area.Size.y) * camera.ToView()),
        .Eye = camera.Object().WorldPosition(),
        .SunDirection = (sun ? sun->Object().WorldRotation() : FromEuler({50, 30, 0})) * Vec3(0, 0, 1),
        .Sun = light.Sun,
        .Ambient = light.Ambient,
        .Rim = light.Rim,
    };
    m_List.Draw(solid, DrawList::Order::Any, view);

    items = Joined(blended);
    m_List.Draw(items, DrawList::Order::Behind, view);
}

void StageRenderer::DrawScreen(const Stage& stage, const DrawTarget& screen)
{
    std::map<int, Ordered> canvases;
    for (Drawable* drawable : stage.Drawables())
        if (const auto order = drawable->ScreenOrder())
            drawable->Draw(canvases[*order][PlaceInTree(drawable->Object())]);

    const float width = static_cast<float>(screen.Width()), height = static_cast<float>(screen.Height());
    Mat4 toClip = glm::ortho(0.0f, width, 0.0f, height);
    toClip[2][2] = 0; // What is turned out of the screen's plane shows in full.
    glViewport(0, 0, screen.Width(), screen.Height());
    for (const auto& [order, parts] : canvases) {
        std::vector<DrawItem> items = Joined(parts);
        m_List.Draw(items, DrawList::Order::Over, {.ToClip = UpperRowFirst(toClip)});
    }
}
