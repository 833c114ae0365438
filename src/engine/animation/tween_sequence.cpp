#include "engine/animation/tween_sequence.h"

#include <algorithm>

TweenSequence& TweenSequence::Append(Tweening tween)
{
    m_StepStart = m_End;
    return Join(std::move(tween));
}

TweenSequence& TweenSequence::Join(Tweening tween)
{
    tween.Delay(m_StepStart);
    if (m_Unscaled)
        tween.Unscaled();
    m_End = std::max(m_End, tween.SecondsLeft());
    m_Tweens.push_back(std::move(tween));
    return *this;
}

Tweening TweenSequence::Pause(float seconds) const
{
    return Tween(m_Owner).Value(0.0f, 0.0f, seconds, [](float) {});
}

TweenSequence& TweenSequence::Wait(float seconds) { return Append(Pause(seconds)); }

TweenSequence& TweenSequence::Call(std::function<void()> call) { return Append(Pause(0).OnEnd(std::move(call))); }

void TweenSequence::Stop() { std::ranges::for_each(m_Tweens, &Tweening::Stop); }

bool TweenSequence::Running() const { return std::ranges::any_of(m_Tweens, &Tweening::Running); }
