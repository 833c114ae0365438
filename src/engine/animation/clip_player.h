// Plays one clip at a time on the objects below one. It is moved by hand; Animator moves it by the world's clock.
#pragma once

#include "engine/animation/clip.h"

class ClipPlayer
{
public:
    // Shows the clip's first moment at once, or begins at a fraction of its length. With a fade the fields go over from
    // where the clip before has brought them; the first clip has nothing to fade from.
    void Play(Asset<Clip> clip, SceneObject& root, float fade = 0, float from = 0, const ClipMask& mask = {});
    void Stop() { m_Run = nullptr; } // Leaves everything where it is.

    // Sets the fields, then calls the events that were passed, once for every round. They may do anything, even play
    // another clip: the rest of this one's is dropped then.
    void Advance(float seconds);

    // For ClipLayer: the clip is blended over the values that its fields have, until Lift() puts those back. Fields
    // without numbers jump as usual.
    void PlayOver(Asset<Clip> clip, SceneObject& root, const ClipMask& mask);
    void AdvanceOver(float seconds, float weight);
    void Lift();

    Asset<Clip> Playing() const; // Also when it has ended.
    float Time() const;
    bool Ended() const; // It stands on its last moment, or there is none.

private:
    struct Run;
    void Show(const std::shared_ptr<Run>& run);

    std::shared_ptr<Run> m_Run;
};
