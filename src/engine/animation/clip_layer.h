// A clip blended over whatever else drives its fields: a flinch of the upper body over a walk.
#pragma once

#include "engine/animation/clip_player.h"

class ClipLayer
{
public:
    // Fades in to the weight and, when the clip has ended, out again. An empty mask lets all of its tracks through.
    ClipLayer(std::string name, Asset<Clip> clip, SceneObject& root, const ClipMask& mask, float speed, float weight,
              float fade);

    const std::string& Name() const { return m_Name; }
    void FadeTo(float weight, float fade);
    bool Over() const { return m_Weight == 0 && m_Goal == 0; }

    // Each frame: Lift(), then the lower layers update, then Advance().
    void Lift(); // Restores the underlying values.
    void Advance(float seconds);
    void Stop() { m_Player.Stop(); }

private:
    std::string m_Name;
    ClipPlayer m_Player;
    float m_Speed;
    float m_Weight = 0, m_Goal = 0;
    float m_Fade = 0; // Seconds for a change of 1.
};
