// Plays one clip at a time on a subtree. The caller advances it; Animator does so from the world's clock.
#pragma once

#include "engine/animation/clip.h"

class ClipPlayer
{
public:
    // Shows the clip's first moment at once, or begins at a fraction of its length. With a fade the fields go over from
    // where the clip before has brought them; the first clip has nothing to fade from.
    void Play(Asset<Clip> clip, SceneObject& root, float fade = 0, float from = 0, const ClipMask& mask = {});
    void Stop() { m_Run = nullptr; } // Leaves everything where it is.

    // Samples the tracks, then fires the events that were passed, once for each loop. An event may play another clip,
    // which drops the remaining events.
    void Advance(float seconds);

    // For ClipLayer: the clip is blended over the values that its fields have, until Lift() puts those back. Fields
    // without numbers jump as usual.
    void PlayOver(Asset<Clip> clip, SceneObject& root, const ClipMask& mask);
    void AdvanceOver(float seconds, float weight);
    void Lift();

    Asset<Clip> Playing() const; // Also when it has ended.
    float Time() const;
    bool Ended() const; // It rests on its last frame, or there is no clip.

private:
    struct Run;
    void Show(const std::shared_ptr<Run>& run);

    std::shared_ptr<Run> m_Run;
};
