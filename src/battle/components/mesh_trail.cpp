/*
 * Records where the object has been and draws that path as a strip of quads. Each late update adds
 * samples between the last position and the current one, moves the samples' lifetime towards its
 * target, and then drops those that have outlived it. Draw rebuilds the whole mesh from the
 * samples that are left. The control methods mostly just set the lifetime, its target and its
 * speed, on which the next update acts.
 */
#include "battle/components/mesh_trail.h"

#include "engine/core/clock.h"
#include "engine/core/vectors.h"

#include <glm/gtc/quaternion.hpp>

REGISTER_COMPONENT(KSMeshTrail, "MeshTrail");

void KSMeshTrail::OnCreate()
{
    m_InitColor = std::exchange(Tint, m_EndColor);
    m_LastRotation = Object().WorldRotation();
}

void KSMeshTrail::StartTrail(float timeToTweenTo, float fadeInTime)
{
    m_DesiredTime = timeToTweenTo;
    // Going from 0.5 to 2 seconds within 0.1 gives a speed of 15 per second.
    if (m_Time != m_DesiredTime)
        m_TimeTransitionSpeed = std::abs(m_DesiredTime - m_Time) / fadeInTime;
    // Samples are added only while the lifetime is above zero, so this lets the very next update
    // begin the trail.
    if (m_Time <= 0)
        m_Time = 0.01f;
}

void KSMeshTrail::SetTime(float trailTime, float timeToTweenTo, float tweenSpeed)
{
    m_Time = trailTime;
    m_DesiredTime = timeToTweenTo;
    m_TimeTransitionSpeed = tweenSpeed;
    if (trailTime <= 0)
        ClearTrail();
}

void KSMeshTrail::FadeOut(float fadeTime)
{
    m_DesiredTime = 0;
    if (m_Time > 0)
        m_TimeTransitionSpeed = m_Time / fadeTime;
}

void KSMeshTrail::ClearTrail()
{
    m_TimeTransitionSpeed = m_Time = 0;
    ClearMesh();
}

void KSMeshTrail::OnLateUpdate()
{
    constexpr float MaxTimeStep = 0.066f;
    const float step = std::min(Time::Delta(), MaxTimeStep);
    // An increment of zero or less would keep the loop below from ever ending.
    if (step <= 0 || m_AnimationIncrement <= 0)
        return;
    const Vec3 position = Object().WorldPosition(), lastPosition = m_LastPosition.value_or(position);
    const Quat rotation = Object().WorldRotation();
    while (m_TempTime < step) {
        m_TempTime += m_AnimationIncrement;
        // With a step of 0.016 and an increment of 0.003, six samples are tried, at 0.003 to
        // 0.018. The last is clamped to the current position, and the 0.002 left over shifts the
        // next frame's samples.
        const float rate = std::min(1.0f, m_TempTime / step);
        const Vec3 point = glm::mix(lastPosition, position, rate);
        if (m_Time > 0 && (m_ElementList.empty() || glm::distance(m_ElementList.front().Point, point) > m_MinDistance))
        {
            const Vec3 up = m_AlwaysUp ? Vec3(0, 1, 0) : glm::slerp(m_LastRotation, rotation, rate) * Vec3(0, 1, 0);
            // The time is set back by the part of the step that lay ahead of the sample, so that
            // the samples of one frame expire one after another.
            m_ElementList.push_front({point, up, Time::Now() - step * (1 - rate)});
        }
    }
    m_TempTime -= step;
    m_LastPosition = position;
    m_LastRotation = rotation;

    const float maximum = m_TimeTransitionSpeed * Time::Delta();
    m_Time += std::clamp(m_DesiredTime - m_Time, -maximum, maximum);
    // The oldest are at the back, so the first one that is still alive ends the search.
    while (!m_ElementList.empty() && Time::Now() >= m_ElementList.back().Time + m_Time)
        m_ElementList.pop_back();
}

void KSMeshTrail::Draw(std::vector<DrawItem>& items)
{
    if (m_ElementList.size() < 2)
        return;
    std::vector<Vertex>& vertices = m_Mesh.ChangeVertices();
    std::vector<std::uint32_t>& indices = m_Mesh.ChangeIndices();
    vertices.clear();
    indices.clear();
    for (const TrailElement& element : m_ElementList) {
        const auto first = static_cast<std::uint32_t>(vertices.size());
        // The newest sample counts as new however old it is, so the leading edge keeps the start
        // colour even when the object rests.
        const float age =
            first == 0 ? 0 : std::clamp(static_cast<float>(Time::Now() - element.Time) / m_Time, 0.0f, 1.0f);
        const std::uint32_t color = PackColor(Mix(m_StartColor, m_EndColor, age));
        vertices.push_back({element.Point, {0, 1, 0}, {age, 0}, color});
        vertices.push_back({element.Point + element.UpDir * m_Height, {0, 1, 0}, {age, 1}, color});
        // Two triangles join this pair of vertices to the previous one: the second sample adds 0,
        // 1, 2 and 2, 1, 3.
        if (first > 0)
            indices.insert(indices.end(), {first - 2, first - 1, first, first, first - 1, first + 1});
    }
    items.push_back({&m_Mesh, &ShownMaterial()});
}
