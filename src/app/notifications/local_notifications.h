// Reminders for a player who is away. Here, the platform's part: notifications that show after a delay.
#pragma once

#include <condition_variable>
#include <cstdint>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <thread>

class LocalNotifications
{
public:
    struct Notification
    {
        std::int64_t Delay = 0; // In seconds. One that isn't positive is kept, but never shown.
        std::string Title, Message;
    };

    struct Presenter
    {
        // Returns a handle. It is called on a timer thread, because a minimized game runs no frames.
        std::function<std::uint32_t(const std::string& title, const std::string& message)> Show;
        std::function<void(std::uint32_t handle)> Withdraw;
    };
    // Set by the desktop build before the game starts. Without it notifications are only kept.
    static inline std::optional<Presenter> Desktop;

    int Schedule(Notification notification);
    void Cancel(int id); // Also withdraws one that is shown. An unknown id is ignored.
    std::map<int, Notification> Pending() const;

private:
    using SteadyClock = std::chrono::steady_clock;

    void RunTimer(const std::stop_token& stop);

    mutable std::mutex m_Mutex;
    std::condition_variable_any m_Changed;
    std::map<int, Notification> m_Pending;
    std::multimap<SteadyClock::time_point, int> m_Due;
    std::map<int, std::uint32_t> m_Shown; // Their handles.
    int m_LastID = 0;
    std::jthread m_Timer; // Last, so that it ends first.
};
