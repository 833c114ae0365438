/*
 * Writes each message to standard error as one line and hands it unformatted to the listeners, on
 * the thread that logs. One mutex guards the shared state and stays held while the listeners run,
 * so threads take turns.
 */
#include "base/log.h"

#include "base/strings.h"

#include <cstdio>
#include <map>
#include <mutex>
#include <string>

namespace {

struct Listeners
{
    std::recursive_mutex m_Mutex; // recursive: a listener may log
    std::map<int, Log::Listener> m_ByID;
    // IDs only count up, so listeners are called in the order of their registration.
    int m_LastID = 0;
    std::optional<Log::Level> m_ToStandardError = Log::Level::Info;
};

// Never destroyed: static objects log from their constructors and destructors.
Listeners& GetListeners()
{
    static Listeners& listeners = *new Listeners;
    return listeners;
}

void Write(Log::Level level, std::string_view message)
{
    // Formatted before the lock is taken, so other threads don't wait for it.
    const std::string line = Log::Line(level, message);

    Listeners& listeners = GetListeners();
    const std::lock_guard lock(listeners.m_Mutex);
    if (listeners.m_ToStandardError && level >= *listeners.m_ToStandardError)
        std::fwrite(line.data(), 1, line.size(), stderr);
    for (const auto& [id, listener] : listeners.m_ByID)
        listener(level, message);
}

} // namespace

namespace Log {

void Info(std::string_view message) { Write(Level::Info, message); }

void Warning(std::string_view message) { Write(Level::Warning, message); }

void Error(std::string_view message) { Write(Level::Error, message); }

std::string Line(Level level, std::string_view message)
{
    // Indexed by Level, so the order must follow the enum.
    constexpr const char* marks[] = {"info: ", "warning: ", "error: "};
    return marks[static_cast<int>(level)] + Strings::Replace(message, "\n", "\\n") + "\n";
}

void ToStandardError(std::optional<Level> minLevel)
{
    Listeners& listeners = GetListeners();
    const std::lock_guard lock(listeners.m_Mutex);
    listeners.m_ToStandardError = minLevel;
}

Listening::Listening(Listener listener)
{
    Listeners& listeners = GetListeners();
    const std::lock_guard lock(listeners.m_Mutex);
    m_ID = ++listeners.m_LastID;
    listeners.m_ByID.emplace(m_ID, std::move(listener));
}

// Waits for a message that another thread is delivering, so the listener isn't running there once
// this returns.
Listening::~Listening()
{
    Listeners& listeners = GetListeners();
    const std::lock_guard lock(listeners.m_Mutex);
    listeners.m_ByID.erase(m_ID);
}

} // namespace Log
