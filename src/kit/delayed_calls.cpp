/*
 * Keeps each pending call as a component on one shared object. The updates count time or frames up
 * to m_Time, then Run removes the component and calls back.
 */
#include "kit/delayed_calls.h"

#include "engine/core/world.h"

#include <cmath>

namespace Kestova::Utility {

SceneObject& ICallHelper::AutoObj()
{
    // Looked up by name each time, so a new object is made after the old one was destroyed.
    SceneObject* object = World::Current().Root().Find("_delayCall");
    return object ? *object : World::Current().Create("_delayCall");
}

void ICallHelper::Run()
{
    Destroy(this);
    // Emptying m_Callback first makes a second Run do nothing, even one from within the callback.
    if (const auto callback = std::exchange(m_Callback, nullptr))
        callback();
}

void Invoker::Begin(float seconds, std::function<void()> callback)
{
    Invoker& invoker = ICallHelper::Begin<Invoker>(seconds, std::move(callback));
    // The callback has then already run when Begin returns.
    if (seconds <= 0)
        invoker.Run();
}

void Invoker::OnUpdate()
{
    m_GameTime += Time::Delta();
    m_Unscaled += Time::UnscaledDelta();
    // At double speed a delay of 3 ends after 1.5 real seconds by game time; with game time
    // stopped, the unscaled time still ends it.
    if (std::max(m_GameTime, m_Unscaled) >= m_Time)
        Run();
}

void WaitFramesCaller::Begin(float frames, std::function<void()> callback)
{
    // Rounded down to whole frames: 2.9 waits for 2.
    ICallHelper::Begin<WaitFramesCaller>(std::floor(frames), std::move(callback));
}

void WaitFramesCaller::OnUpdate()
{
    // Compares before counting: with m_Time 2 the updates see 0, 1 and 2, so the third one calls
    // back.
    if (m_Frames++ >= m_Time)
        Run();
}

} // namespace Kestova::Utility

void KSWaitForSecondsRealtime::ResetWithSeconds(float seconds)
{
    // Set before Reset, which computes the deadline from it.
    m_Duration = seconds;
    Reset();
}
