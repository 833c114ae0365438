/*
 * Draws the sky as a unit dome with its gradient in the vertex colours, scaled to just within the
 * camera's far plane. Face must run before Draw for each camera, as it stores the transform that
 * Draw passes on. The dome is rebuilt only when one of the three gradient colours changes.
 */
#include "engine/graphics/sky.h"

#include "engine/core/vectors.h"
#include "engine/graphics/mesh_builder.h"

#include <glm/trigonometric.hpp>

#include <cmath>

REGISTER_COMPONENT(Sky, "Sky");
REGISTER_COMPONENT(Fog, "Fog");

Sky::Sky()
{
    Shader = ::Shader::Unlit;
    Fogged = false;
}

void Sky::Face(const Camera& camera)
{
    m_AroundCamera = Compose(camera.Object().WorldPosition(), Object().WorldRotation(), Vec3(camera.Far * 0.99f));
}

void Sky::Draw(std::vector<DrawItem>& items)
{
    if (!m_Dome || m_BuiltWith != std::array{Zenith, Horizon, Ground})
        Rebuild();
    items.push_back({.Mesh = m_Dome.get(), .Material = &ShownMaterial(), .ToWorld = m_AroundCamera});
}

void Sky::Rebuild()
{
    constexpr std::uint32_t Segments = 24;
    constexpr float Elevations[] = {-90, -45, -10, 0, 4, 10, 20, 35, 60, 90}; // Dense where the colour changes fast.
    MeshBuilder dome;
    for (const float elevation : Elevations) {
        const float height = std::sin(glm::radians(elevation)), radius = std::cos(glm::radians(elevation));
        // The fourth power concentrates the change near the horizon: 10 degrees up, the colour is
        // already 53% of the way to the zenith.
        const Color color = Mix(Horizon, height > 0 ? Zenith : Ground, 1 - std::pow(1 - std::abs(height), 4.0f));
        for (std::uint32_t i = 0; i <= Segments; ++i) {
            const float turn = static_cast<float>(i) / Segments, angle = glm::radians(turn * 360);
            const Vec3 position(std::sin(angle) * radius, height, std::cos(angle) * radius);
            // The normal points to the centre, so the triangles face the camera inside.
            const std::uint32_t added = dome.Add(position, -position, {turn, 0.5f - elevation / 180}, color);
            // A ring has Segments + 1 vertices, so the same corner one ring back is that many
            // indices earlier. The first ring has nothing to join to.
            if (i > 0 && added > Segments)
                dome.AddQuad(added - 1, added, added - Segments - 1, added - Segments - 2);
        }
    }
    m_Dome = dome.Build();
    m_BuiltWith = {Zenith, Horizon, Ground};
}
