// The program's log: three levels, one line a message, to standard error and to whoever listens.
#pragma once

#include <functional>
#include <optional>
#include <string>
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

std::string Line(Level level, std::string_view message); // As it is printed, with its line end.

// The least level that goes to standard error; at first, all do. None: for programs that report in their own way.
void ToStandardError(std::optional<Level> least);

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
