// Coroutines: work that spans many frames, written as one function.
//
//   Routine Panel::CoFadeOut()
//   {
//       while (m_Alpha > 0) {
//           Alpha(m_Alpha - Time::Delta());
//           co_await NextFrame();
//       }
//       co_await CoShowNext(); // another routine: runs nested in this one and costs no frame
//   }
//
// A routine takes its parameters by value and is never a capturing lambda: the frame outlives the call. The destructors
// of its locals may free resources but must not change game state: a task can end at any co_await.
//
// g++ 12 double-destroys a lambda created inside a co_await expression. Harmless for one that captures numbers and
// references; one with a string or a shared pointer must be named before the co_await.
#pragma once

#include <any>
#include <coroutine>
#include <exception>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>

class RoutineTask;

// An awaitable condition, polled immediately and then every frame.
class Waitable
{
public:
    virtual ~Waitable() = default;
    virtual bool KeepWaiting() = 0;
};

// What a task waits for. Timed waits cost one comparison per frame.
struct Wait
{
    enum class Kind
    {
        None,
        Frame,
        GameTime,
        RealTime,
        EndOfFrame,
        Condition
    };
    Kind What = Kind::None;
    double Seconds = 0;
    Waitable* Condition = nullptr;
};

inline Wait NextFrame() { return {Wait::Kind::Frame}; }
inline Wait EndOfFrame() { return {Wait::Kind::EndOfFrame}; } // After this frame was drawn.

// Scaled and unscaled time.
inline Wait Seconds(double seconds) { return {Wait::Kind::GameTime, seconds}; }
inline Wait RealSeconds(double seconds) { return {Wait::Kind::RealTime, seconds}; }

// `co_await Until([=] { return ...; })`
template <class Condition> class Until final : public Waitable
{
public:
    explicit Until(const Condition& condition) : m_Condition(condition) {}
    explicit Until(Condition&&) requires(!std::is_trivially_destructible_v<Condition>) =
        delete; // Give it a name first: see above.
    bool KeepWaiting() override { return !m_Condition(); }

private:
    Condition m_Condition;
};

// `co_await EndTask(result)` ends the whole task from any depth.
struct EndTask
{
    explicit EndTask(std::any result = {}) : Result(std::move(result)) {}
    std::any Result;
};

namespace Detail {

struct RoutinePromise
{
    RoutineTask* Task = nullptr;
    std::coroutine_handle<> Self;
    RoutinePromise* Outer = nullptr; // The caller, resumed when this one is done.
    std::exception_ptr Error;

    std::suspend_always initial_suspend() noexcept { return {}; }
    void unhandled_exception() { Error = std::current_exception(); }

    // A trampoline: control always returns to the task's stepping loop, which resumes the innermost routine. So nesting
    // and endless loops cost no stack, and a coroutine frame is never freed from inside itself.
    struct Suspend
    {
        bool Ready = false;
        bool await_ready() const noexcept { return Ready; }
        void await_suspend(std::coroutine_handle<>) const noexcept {}
        void await_resume() const noexcept {}
    };
    struct Finish
    {
        bool await_ready() const noexcept { return false; }
        template <class Promise> void await_suspend(std::coroutine_handle<Promise> routine) const noexcept
        {
            routine.promise().Finished();
        }
        void await_resume() const noexcept {}
    };
    Finish final_suspend() noexcept { return {}; }
    void Finished() noexcept;

    Suspend await_transform(Wait wait);
    Suspend await_transform(EndTask end);
    template <class T>
    requires std::is_base_of_v<Waitable, std::remove_reference_t<T>> Suspend await_transform(T&& condition)
    {
        return WaitFor(condition);
    }
    Suspend WaitFor(Waitable& condition);

    void Enter(RoutinePromise& inner);
};

} // namespace Detail

template <class T> class RoutineOf;
using Routine = RoutineOf<void>;

// A routine with a result: `const bool done = co_await CoAsk();`
template <class T> class [[nodiscard]] RoutineOf
{
    struct ResultPromise : Detail::RoutinePromise
    {
        std::optional<T> Result;
        void return_value(T value) { Result = std::move(value); }
        T Take() { return std::move(*Result); }
    };
    struct VoidPromise : Detail::RoutinePromise
    {
        void return_void() {}
        void Take() {}
    };

public:
    struct promise_type : std::conditional_t<std::is_void_v<T>, VoidPromise, ResultPromise>
    {
        using Detail::RoutinePromise::await_transform;
        RoutineOf get_return_object()
        {
            const auto handle = std::coroutine_handle<promise_type>::from_promise(*this);
            this->Self = handle;
            return RoutineOf(handle);
        }

        // A nested routine starts immediately, within this task. Its exceptions propagate.
        template <class Other> auto await_transform(RoutineOf<Other> inner)
        {
            struct Nested
            {
                RoutineOf<Other> Inner;
                Detail::RoutinePromise& Outer;
                bool await_ready() const noexcept { return false; }
                void await_suspend(std::coroutine_handle<>) const { Outer.Enter(Inner.Promise()); }
                Other await_resume() const
                {
                    if (Inner.Promise().Error)
                        std::rethrow_exception(Inner.Promise().Error);
                    return Inner.Promise().Take();
                }
            };
            return Nested{std::move(inner), *this};
        }
    };

    RoutineOf() = default;
    RoutineOf(RoutineOf&& other) noexcept : m_Handle(std::exchange(other.m_Handle, {})) {}
    RoutineOf& operator=(RoutineOf&& other) noexcept
    {
        std::swap(m_Handle, other.m_Handle);
        return *this;
    }
    ~RoutineOf()
    {
        if (m_Handle)
            m_Handle.destroy();
    }
    explicit operator bool() const { return bool(m_Handle); }
    promise_type& Promise() const { return m_Handle.promise(); }

private:
    explicit RoutineOf(std::coroutine_handle<promise_type> handle) : m_Handle(handle) {}
    std::coroutine_handle<promise_type> m_Handle;
};
