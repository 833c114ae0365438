/*
 * Keeps track of the enabled drawables, cameras and lights, and answers which camera or light
 * applies to what. Components add themselves to the current world's Stage when enabled and remove
 * themselves when disabled, so the same world must be current both times. The lists hold bare
 * pointers in the order of enabling, which settles ties. Drawing itself is left to the painter.
 */
#include "engine/graphics/stage.h"

#include <algorithm>

REGISTER_SYSTEM(Stage);

// Shared by every Stage and not owned. Without one, a frame paints nothing.
static Stage::Painter* s_Painter = nullptr;

void Stage::PaintWith(Painter* painter) { s_Painter = painter; }

void Stage::Frame()
{
    if (s_Painter)
        s_Painter->Paint(*this);
}

std::vector<const Camera*> Stage::Cameras() const
{
    std::vector<const Camera*> cameras(m_Cameras.begin(), m_Cameras.end());
    // Stable, so cameras of equal Order stay in the order they were enabled.
    std::stable_sort(cameras.begin(), cameras.end(),
                     [](const Camera* a, const Camera* b) { return a->Order < b->Order; });
    return cameras;
}

Camera* Stage::MainCamera() const
{
    Camera* main = nullptr;
    // Cameras with a Target don't count, and the result is null if no other is enabled.
    for (Camera* camera : m_Cameras)
        if (!camera->Target && (!main || camera->Order < main->Order))
            main = camera;
    return main;
}

const Camera* Stage::CameraFor(const Component& component) const
{
    const Camera* first = nullptr;
    for (const Camera* camera : m_Cameras)
        if (Sees(*camera, component) && (!first || camera->Order < first->Order))
            first = camera;
    return first;
}

bool Stage::Sees(const Camera& camera, const Component& component)
{
    // One bit for each layer: a mask of 5 sees layers 0 and 2.
    return camera.Mask >> component.Object().Layer() & 1;
}

const Light* Stage::LightFor(const Camera& camera) const
{
    const auto last =
        std::find_if(m_Lights.rbegin(), m_Lights.rend(), [&](const Light* light) { return Sees(camera, *light); });
    return last == m_Lights.rend() ? nullptr : *last;
}

void Drawable::OnEnable() { World::Current().Get<Stage>().m_Drawables.push_back(this); }
void Drawable::OnDisable() { std::erase(World::Current().Get<Stage>().m_Drawables, this); }
void Camera::OnEnable() { World::Current().Get<Stage>().m_Cameras.push_back(this); }
void Camera::OnDisable() { std::erase(World::Current().Get<Stage>().m_Cameras, this); }
void Light::OnEnable() { World::Current().Get<Stage>().m_Lights.push_back(this); }
void Light::OnDisable() { std::erase(World::Current().Get<Stage>().m_Lights, this); }

std::vector<std::size_t> TreeOrderPath(const SceneObject& object)
{
    std::vector<std::size_t> place;
    for (const SceneObject* at = &object; at; at = at->Parent())
        place.push_back(at->SiblingIndex());
    // From the root down, a parent's path is the beginning of its children's, so comparing paths
    // puts it before them.
    std::reverse(place.begin(), place.end());
    return place;
}
