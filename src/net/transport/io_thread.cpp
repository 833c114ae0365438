#include "net/transport/io_thread.h"

IoThread::IoThread(std::chrono::milliseconds idleTimeout)
    : IdleTimeout(idleTimeout), m_Thread([this] { Context.run(); })
{
}

void IoThread::End()
{
    {
        const std::lock_guard lock(m_Mutex);
        m_Ending = true;
        asio::post(Context, [this] {
            for (const auto& closable : m_Closables)
                if (const auto ending = closable.lock())
                    ending->End();
            m_Work.reset();
        });
    }
    m_Thread.join();
}

void IoThread::Add(const std::shared_ptr<Closable>& closable)
{
    std::erase_if(m_Closables, [](const auto& other) { return other.expired(); });
    m_Closables.push_back(closable);
}

void IoThread::WakeOwner()
{
    {
        const std::lock_guard lock(m_Mutex);
        m_WakePending = true;
    }
    m_WakeSignal.notify_all();
}

void IoThread::WaitForWake(double seconds)
{
    std::unique_lock lock(m_Mutex);
    m_WakeSignal.wait_for(lock, std::chrono::duration<double>(seconds), [this] { return m_WakePending; });
    m_WakePending = false;
}
