// The program's log: three levels, one line a message, to standard error and to whoever listens.
#pragma once

#include <functional>
#include <string_view>

namespace Log {

enum class Level
{
    Info,
    Warning,
    Error
};

void Info(std::string_view message);
void Warning(std::string_view message);
void Error(std::string_view message);

// Messages go to standard error unless this is off: for programs that tell them in their own way.
void ToStandardError(bool on);

using Listener = std::function<void(Level, std::string_view)>;

// Hands every message to the listener as well, until the returned guard is gone. Tests use it to expect a message.
class Listening
{
public:
    explicit Listening(Listener listener);
    ~Listening();
    Listening(const Listening&) = delete;
    Listening& operator=(const Listening&) = delete;

private:
    int m_ID;
};

} // namespace Log
