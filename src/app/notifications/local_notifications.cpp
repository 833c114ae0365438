#include "app/notifications/local_notifications.h"

int LocalNotifications::Schedule(Notification notification)
{
    const std::scoped_lock lock(m_Mutex);
    const int id = ++m_LastID;
    if (Desktop && notification.Delay > 0) {
        constexpr std::int64_t Year = 365 * 86400; // No run lasts longer, and the clock's range is limited.
        m_Due.emplace(SteadyClock::now() + std::chrono::seconds(std::min(notification.Delay, Year)), id);
        if (!m_Timer.joinable())
            m_Timer = std::jthread([this](const std::stop_token& stop) { RunTimer(stop); });
        m_Changed.notify_one();
    }
    m_Pending.emplace(id, std::move(notification));
    return id;
}

void LocalNotifications::Cancel(int id)
{
    const std::scoped_lock lock(m_Mutex);
    m_Pending.erase(id);
    std::erase_if(m_Due, [id](const auto& due) { return due.second == id; });
    if (const auto shown = m_Shown.extract(id))
        Desktop->Withdraw(shown.mapped());
}

std::map<int, LocalNotifications::Notification> LocalNotifications::Pending() const
{
    const std::scoped_lock lock(m_Mutex);
    return m_Pending;
}

void LocalNotifications::RunTimer(const std::stop_token& stop)
{
    std::unique_lock lock(m_Mutex);
    while (m_Changed.wait(lock, stop, [this] { return !m_Due.empty(); }) && !stop.stop_requested()) {
        if (const SteadyClock::time_point due = m_Due.begin()->first; SteadyClock::now() < due) {
            m_Changed.wait_until(lock, stop, due, [this, known = m_LastID] { return m_LastID != known; });
            continue;
        }
        const int id = m_Due.extract(m_Due.begin()).mapped();
        const Notification notification = m_Pending.at(id);
        lock.unlock();
        const std::uint32_t handle = Desktop->Show(notification.Title, notification.Message);
        lock.lock();
        if (m_Pending.erase(id) > 0)
            m_Shown.emplace(id, handle);
        else // Cancelled meanwhile.
            Desktop->Withdraw(handle);
    }
}
