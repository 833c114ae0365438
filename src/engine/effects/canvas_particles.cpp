#include "engine/effects/canvas_particles.h"

#include <glm/matrix.hpp>

REGISTER_COMPONENT(UIParticles, "UIParticles");

void UIParticles::OnCreate()
{
    Graphic::OnCreate();
    m_System = Object().Get<ParticleSystem>();
    if (m_System)
        m_System->m_OnCanvas = true;
}

void UIParticles::OnLateUpdate()
{
    if (m_HasQuads || (m_System && m_System->Playing()))
        LookChanged();
}

void UIParticles::OverrideSprite(Asset<Texture> sprite)
{
    m_Override = std::move(sprite);
    LookChanged();
}

Asset<Texture> UIParticles::Shown() const
{
    return m_Override || !m_System ? m_Override : m_System->ShownMaterial().Picture;
}

bool UIParticles::Additive() const { return m_System && m_System->ShownMaterial().Blend == Blend::Additive; }

void UIParticles::Build(GraphicMesh& mesh)
{
    const Mat4& toWorld = Object().ToWorld();
    m_HasQuads = m_System && m_System->Count() > 0 && glm::determinant(toWorld) != 0;
    if (!m_HasQuads)
        return;
    m_System->BuildQuads(glm::inverse(toWorld), Quat(1, 0, 0, 0), mesh.Vertices, mesh.Indices);
    if (const Color tint = m_System->ShownMaterial().Tint; tint != Color{})
        for (Vertex& vertex : mesh.Vertices)
            vertex.Color = PackColor(UnpackColor(vertex.Color) * tint);
}
