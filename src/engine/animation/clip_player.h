// Plays one clip at a time on a subtree. The caller advances it; Animator does so from the world's clock.
#pragma once

#include "engine/animation/clip.h"

class ClipPlayer
{
public:
    // Samples the clip's first frame immediately, or starts at a normalized time. With a fade, the fields cross-fade
    // from the previous clip's pose; the first clip has nothing to fade from.
    void Play(Asset<Clip> clip, SceneObject& root, float fade = 0, float from = 0, const ClipMask& mask = {});
    void Stop() { m_Run = nullptr; } // Keeps the current pose.

    // Samples the tracks, then fires the events that were passed, once for each loop. An event may play another clip,
    // which drops the remaining events.
    void Advance(float seconds);

    // For ClipLayer: the clip is blended over the values that its fields have, until Lift() restores those. Discrete
    // fields step as usual.
    void PlayOver(Asset<Clip> clip, SceneObject& root, const ClipMask& mask);
    void AdvanceOver(float seconds, float weight);
    void Lift();

    Asset<Clip> Playing() const; // Also when it has ended.
    float Time() const;
    bool Ended() const; // It holds its last frame, or there is no clip.

private:
    struct Run;
    void Show(const std::shared_ptr<Run>& run);

    std::shared_ptr<Run> m_Run;
};
