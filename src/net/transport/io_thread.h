// The I/O thread of all connections, and its helpers.
#pragma once

#include <chrono>
#include <condition_variable>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

// Must follow the standard headers, or translation units disagree on Asio's allocator.
#define ASIO_STANDALONE
#include <asio/io_context.hpp>
#include <asio/post.hpp>
#include <asio/steady_timer.hpp>

// An object on the I/O thread that must be closed before the thread exits.
class Closable
{
public:
    virtual ~Closable() = default;
    virtual void End() = 0;
};

// Kept alive by every connection handle, so that one can be closed at any time.
class IoThread
{
public:
    explicit IoThread(std::chrono::milliseconds idleTimeout);

    // Closes all objects on the thread, and stops the thread.
    void End();

    // Posts an action to the thread. Dropped once the thread has stopped.
    template <class Action> void Post(Action action)
    {
        const std::lock_guard lock(m_Mutex);
        if (!m_Ending)
            asio::post(Context, std::move(action));
    }

    // I/O thread only.
    void Add(const std::shared_ptr<Closable>& closable);

    // Wakes the owner's thread.
    void WakeOwner();
    void WaitForWake(double seconds);

    const std::chrono::milliseconds IdleTimeout;
    asio::io_context Context;

private:
    asio::executor_work_guard<asio::io_context::executor_type> m_Work{Context.get_executor()};
    std::vector<std::weak_ptr<Closable>> m_Closables;

    std::mutex m_Mutex;
    std::condition_variable m_WakeSignal;
    bool m_WakePending = false;
    bool m_Ending = false;

    std::thread m_Thread;
};

// A timer on the I/O thread that can be cancelled or restarted.
class Delay
{
public:
    explicit Delay(IoThread& io) : m_Timer(io.Context) {}

    // The action keeps the delay's owner alive.
    template <class Action> void Start(std::chrono::milliseconds time, Action action)
    {
        m_Timer.expires_after(time);
        m_Timer.async_wait([this, action = std::move(action)](std::error_code stopped) {
            if (!stopped && m_Timer.expiry() <= std::chrono::steady_clock::now())
                action();
        });
    }
    void Stop() { m_Timer.expires_at(std::chrono::steady_clock::time_point::max()); }

private:
    asio::steady_timer m_Timer;
};

// The owner's handle to an object of the I/O thread. Releasing it closes the object, which lives until the thread is
// done with it.
template <class T> std::shared_ptr<T> Owned(std::shared_ptr<T> closable)
{
    T* const target = closable.get();
    return {target, [closable = std::move(closable)](T*) { closable->Close(); }};
}
