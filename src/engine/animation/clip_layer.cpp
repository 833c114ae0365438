/*
 * Plays a clip over other animation with a weight that moves towards a goal, and drops the goal to
 * 0 once the clip has ended.
 */
#include "engine/animation/clip_layer.h"

ClipLayer::ClipLayer(std::string name, Asset<Clip> clip, SceneObject& root, const ClipMask& mask, float speed,
                     float weight, float fade)
    : m_Name(std::move(name)), m_Speed(speed)
{
    m_Player.PlayOver(std::move(clip), root, mask);
    FadeTo(weight, fade);
}

void ClipLayer::FadeTo(float weight, float fade)
{
    m_Goal = std::clamp(weight, 0.0f, 1.0f);
    m_Fade = fade;
}

void ClipLayer::Lift() { m_Player.Lift(); }

void ClipLayer::Advance(float seconds)
{
    if (m_Player.Ended())
        m_Goal = 0;
    // With a fade of 0.5, a frame of 0.1 seconds moves the weight by at most 0.2; without a fade
    // it jumps.
    const float step = m_Fade > 0 ? std::abs(seconds) / m_Fade : 1;
    m_Weight = std::clamp(m_Goal, m_Weight - step, m_Weight + step);
    if (!Over())
        m_Player.AdvanceOver(seconds * m_Speed, m_Weight);
}
