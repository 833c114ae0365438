#include "net/transport/io_thread.h"

IoThread::IoThread(std::chrono::milliseconds mostSilence)
    : IdleTimeout(mostSilence), m_Thread([this] { Context.run(); })
{
}

void IoThread::End()
{
    {
        const std::lock_guard lock(m_Mutex);
        m_Ending = true;
        asio::post(Context, [this] {
            for (const auto& living : m_Living)
                if (const auto ending = living.lock())
                    ending->End();
            m_Work.reset();
        });
    }
    m_Thread.join();
}

void IoThread::Add(const std::shared_ptr<Closable>& living)
{
    std::erase_if(m_Living, [](const auto& other) { return other.expired(); });
    m_Living.push_back(living);
}

void IoThread::Ring()
{
    {
        const std::lock_guard lock(m_Mutex);
        m_WakePending = true;
    }
    m_Rings.notify_all();
}

void IoThread::WaitForWake(double seconds)
{
    std::unique_lock lock(m_Mutex);
    m_Rings.wait_for(lock, std::chrono::duration<double>(seconds), [this] { return m_WakePending; });
    m_WakePending = false;
}
