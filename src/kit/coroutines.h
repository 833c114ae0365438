// The kit: what all features build on. This file has the slots that coroutines run in.
//
//   class Panel : public Component
//   {
//       KSObjectCoroutine m_Fade{*this};
//       void Close() { CoroutineManager::Start(m_Fade, CoFadeOut()); } // ends a fade that is still running
//   };
#pragma once

#include "engine/core/tasks.h"
#include "kit/iks_singleton.h"

namespace KESTOVA::Coroutines {

// Holds one run at a time; starting another stops the previous one.
class CoroutineState
{
public:
    CoroutineState() = default;
    virtual ~CoroutineState() { Reset(); }
    CoroutineState(const CoroutineState&) = delete;
    CoroutineState& operator=(const CoroutineState&) = delete;

    // Stops the run at its current suspension point. The routine itself may call this, or restart its own slot.
    void Reset();

    bool isInvoking() const { return m_Task && m_Task->Running(); }
    explicit operator bool() const { return isInvoking(); }

    // `co_await CoroutineState::Return(value)` ends the whole task from any depth and leaves the value here, until the
    // next start; `co_await CoroutineState::Break()` ends it without one.
    static EndTask Return(std::any value) { return EndTask(std::move(value)); }
    static EndTask Break() { return EndTask(); }

    // The type's default when the run has left nothing; a value of another type throws.
    template <class T> T GetResult() const
    {
        return m_Task && m_Task->Result().has_value() ? std::any_cast<T>(m_Task->Result()) : T{};
    }

    // The run ends without another step once this is false.
    virtual bool keepWorking() const { return true; }

private:
    friend class CoroutineManager;
    std::shared_ptr<RoutineTask> m_Task;
};

// A slot that is bound to the life of an object or component. It keeps running while its owner is inactive.
class CoroutineObject : public CoroutineState
{
public:
    explicit CoroutineObject(Ref<EngineObject> owner) : m_Object(owner) {}

    bool keepWorking() const override { return bool(m_Object); }

private:
    Ref<EngineObject> m_Object;
};

// The host of all slots. Lives on an object of its own that lives as long as the program; while that is inactive, every
// slot is paused.
class CoroutineManager final : public IKSSingleton<CoroutineManager>
{
public:
    // The first step runs inside the call.
    static void Start(CoroutineState& slot, Routine routine);

    // A task of its own, for work that must not end another: it lasts until it finishes or its owner is destroyed.
    static std::shared_ptr<CoroutineState> Start(Ref<EngineObject> owner, Routine routine);

    void OnEnable() override { Pause(false); }
    void OnDisable() override { Pause(true); }

private:
    void Run(CoroutineState& slot, Routine routine, RoutineTask::KeepWorking keepWorking);
    void Pause(bool paused);

    std::vector<std::weak_ptr<RoutineTask>> m_States; // In the order of their start.
};

} // namespace KESTOVA::Coroutines

using KSObjectCoroutine = KESTOVA::Coroutines::CoroutineObject;
