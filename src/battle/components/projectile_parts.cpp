/*
 * Moves the visible parts of projectiles, each component on its own. A burst picks random points
 * in a start and an end disc and launches a particle between each pair. An arrow follows its
 * parent at its own offset and takes its direction from the parent's last movement, for which
 * Initial records the first position. The shadow and the beam are placed anew from current
 * positions at each call.
 */
#include "battle/components/projectile_parts.h"

#include "battle/scene/view_space.h"
#include "engine/core/clock.h"
#include "kit/chance.h"

REGISTER_COMPONENT(ParticleProjectile, "ParticleProjectile");
REGISTER_COMPONENT(KSArrow, "Arrow");
REGISTER_COMPONENT(KSArrowShadow, "ArrowShadow");
REGISTER_COMPONENT(KSBeam, "Beam");

void ParticleProjectile::OneShot(Vec3 from, Vec3 to, float radius, float speed)
{
    ParticleSystem& particles = *Object().Get<ParticleSystem>();
    const int count = m_MinCount + Chance::Below(m_MaxCount - m_MinCount + 1);
    for (int i = 0; i < count; ++i) {
        // The root spreads the points evenly, as area grows with the square of the radius: a draw
        // of 0.25 gives half the radius, which encloses a quarter of the area.
        const float angle = glm::radians(Chance::Between(0, 360)), distance = radius * std::sqrt(Chance::Between(0, 1));
        const float x = distance * std::cos(angle), y = distance * std::sin(angle);
        // The start disc stands upright in x and y, while the end disc lies flat in x and z.
        const Vec3 start = from + Vec3(x, -y, 0) * m_BeginShapeScale, end = to + Vec3(x, 0, y) * m_EndShapeScale;
        // Each particle's time follows from its own distance, so 20 units at a speed of 10 take 2
        // seconds plus the random delay.
        particles.Launch(start, end, glm::distance(start, end) / speed + Chance::Between(0, m_RandomTimeDelayRange));
    }
}

void KSArrow::Initial(float range)
{
    constexpr int Copies = 9;
    m_Offset = Vec3(0);
    m_PrePos = Object().Parent()->WorldPosition();
    for (int copy = 0; copy < Copies; ++copy) {
        // The copies become siblings of this arrow, which itself stays in the middle with no
        // offset.
        KSArrow& arrow = *Instantiate(Object(), Object().Parent()).Get<KSArrow>();
        arrow.m_Offset = {Chance::Between(-range, range), 0, Chance::Between(-range, range)};
        arrow.m_PrePos = m_PrePos;
    }
}

void KSArrow::OnUpdate()
{
    const Vec3 parent = Object().Parent()->WorldPosition();
    FaceAlong(Object(), parent - std::exchange(m_PrePos, parent));
    m_Offset.y = parent.y;
    Object().Position(m_Offset);
}

void KSArrowShadow::OnUpdate()
{
    const float height = m_Root->WorldPosition().y;
    // The size is 1 on the ground, 0.5 at a height of 2.5, and stays at 0.3 from 3.5 upwards.
    const float size = std::clamp((5 - height) / 5, 0.3f, 1.0f);
    Object().Position({0, 0.01f - height, 0});
    Object().Scale({size, 0.01f, size});
}

void KSBeam::ShootBeamInDir(Vec3 start, Vec3 end)
{
    m_BeamStart->WorldPosition(start);
    m_BeamEnd->WorldPosition(end);
    FaceAlong(*m_BeamStart, end - start);
    FaceAlong(*m_BeamEnd, start - end);
    m_Line->InWorld = true;
    m_Line->Points = {start, end};
    // Scaling by length keeps the picture from stretching: 12 units at a picture length of 3 give
    // a scale of 4.
    m_Line->PictureScale = {glm::distance(start, end) / m_TextureLengthScale, 1};
    m_Line->PictureOffset.x -= Time::Delta() * m_TextureScrollSpeed;
}
