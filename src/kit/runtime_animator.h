// Plays single clips on an object that has no Animator, in unscaled time, and only while a task waits for it:
//
//   co_await RuntimeAnimator::PlayClip(cover, clip).Run();
#pragma once

#include "engine/animation/clip_player.h"

namespace KESTOVA::Animations {

class RuntimeAnimator final : public Component
{
public:
    // Adds the component if it is missing. `transitionTime` cross-fades from the previous clip; `normalizedTime` is
    // where to begin, from 0 to 1.
    static RuntimeAnimator& PlayClip(SceneObject& object, Asset<Clip> clip, float transitionTime = 0,
                                     float normalizedTime = 0);
    void PlayClip(Asset<Clip> clip, float transitionTime = 0, float normalizedTime = 0);

    bool isAnimating() const { return !m_Player.Ended(); }
    bool MoveNext();                       // Advances by one frame; false once the clip has ended.
    Routine Run() { return CoRun(*this); } // Advances once a frame, to the end.

    void OnDisable() override { m_Player.Stop(); }

private:
    static Routine CoRun(Ref<RuntimeAnimator> animator);

    ClipPlayer m_Player;
};

} // namespace KESTOVA::Animations
