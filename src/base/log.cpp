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
    int m_LastID = 0;
    bool m_ToStandardError = true;
};

// Never destroyed: objects of static life log as well, at their beginning and at their end.
Listeners& GetListeners()
{
    static Listeners& listeners = *new Listeners;
    return listeners;
}

void Write(Log::Level level, std::string_view mark, std::string_view message)
{
    const std::string line = std::string(mark) + Strings::Replace(message, "\n", "\\n") + "\n";

    Listeners& listeners = GetListeners();
    const std::lock_guard lock(listeners.m_Mutex);
    if (listeners.m_ToStandardError)
        std::fwrite(line.data(), 1, line.size(), stderr);
    for (const auto& [id, listener] : listeners.m_ByID)
        listener(level, message);
}

} // namespace

namespace Log {

void Info(std::string_view message) { Write(Level::Info, "info: ", message); }

void Warning(std::string_view message) { Write(Level::Warning, "warning: ", message); }

void Error(std::string_view message) { Write(Level::Error, "error: ", message); }

void ToStandardError(bool on)
{
    Listeners& listeners = GetListeners();
    const std::lock_guard lock(listeners.m_Mutex);
    listeners.m_ToStandardError = on;
}

Listening::Listening(Listener listener)
{
    Listeners& listeners = GetListeners();
    const std::lock_guard lock(listeners.m_Mutex);
    m_ID = ++listeners.m_LastID;
    listeners.m_ByID.emplace(m_ID, std::move(listener));
}

Listening::~Listening()
{
    Listeners& listeners = GetListeners();
    const std::lock_guard lock(listeners.m_Mutex);
    listeners.m_ByID.erase(m_ID);
}

} // namespace Log
