// Timers that need no task of their own, and real-time waits.
#pragma once

#include "engine/core/clock.h"
#include "engine/core/scene_object.h"

namespace Kestova::Utility {

// A pending call: a component on one hidden object, removed with its call. Destroying that object drops all of them.
class ICallHelper : public Component
{
protected:
    template <class Helper> static Helper& Begin(float time, std::function<void()> callback)
    {
        Helper& helper = AutoObj().template Add<Helper>();
        helper.m_Time = time;
        helper.m_Callback = std::move(callback);
        return helper;
    }
    void Run(); // Runs once: the component is marked for destruction before the callback starts.

    float m_Time = 0; // The requested delay.

private:
    static SceneObject& AutoObj();
    std::function<void()> m_Callback;
};

// Calls back after a delay in game time or unscaled time, whichever ends first. Without a delay, immediately.
class Invoker final : public ICallHelper
{
public:
    static void Begin(float seconds, std::function<void()> callback);
    void OnUpdate() override;

private:
    float m_GameTime = 0; // Elapsed since the start.
    float m_Unscaled = 0;
};

// After that many whole frames: the call runs in the frame that follows them.
class WaitFramesCaller final : public ICallHelper
{
public:
    static void Begin(float frames, std::function<void()> callback);
    void OnUpdate() override;

private:
    float m_Frames = 0;
};

} // namespace Kestova::Utility

using KSWaitFrames = Kestova::Utility::WaitFramesCaller;

// A reusable real-time wait for `co_await`; it ignores the time scale.
class KSWaitForSecondsRealtime final : public Waitable
{
public:
    explicit KSWaitForSecondsRealtime(float seconds) { ResetWithSeconds(seconds); }
    void Reset() { m_RealtimeExpired = Time::Real() + m_Duration; }
    void ResetWithSeconds(float seconds);
    bool KeepWaiting() override { return Time::Real() < m_RealtimeExpired; }

private:
    double m_RealtimeExpired = 0;
    float m_Duration = 0;
};
