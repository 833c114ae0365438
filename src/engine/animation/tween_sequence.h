// A sequence of tweens, serial or parallel, that is stopped or awaited as a whole:
//
//   m_Flash = TweenSequence(*this)
//                 .Append(Tween(m_Card).Scale(1.2f, 0.1f))
//                 .Join(Tween(m_Glow).To("Group.Alpha", 1, 0.1f))
//                 .Wait(0.5f)
//                 .Call([this] { ShowNext(); });
//
// The shipped game doesn't use it.
#pragma once

#include "engine/animation/tween.h"

#include <vector>

class TweenSequence final : public Waitable
{
public:
    TweenSequence() = default;
    // Its calls end with the owner; each tween ends with its own.
    explicit TweenSequence(Component& owner, bool unscaled = false) : m_Owner(owner), m_Unscaled(unscaled) {}

    TweenSequence& Append(Tweening tween); // Starts when all earlier steps have ended.
    TweenSequence& Join(Tweening tween);   // Starts together with the previous step.
    TweenSequence& Wait(float seconds);
    TweenSequence& Call(std::function<void()> call);

    void Stop(); // Leaves the values where they are, and makes no further call.
    bool Running() const;
    bool KeepWaiting() override { return Running(); }

private:
    Tweening Pause(float seconds) const;

    Ref<Component> m_Owner;
    bool m_Unscaled = false;
    std::vector<Tweening> m_Tweens;
    float m_StepStart = 0, m_End = 0; // In seconds from the sequence's start.
};
