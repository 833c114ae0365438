// The log: three levels, one line per message, to standard error and to listeners.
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

std::string Line(Level level, std::string_view message); // The formatted line, with its newline.

// The minimum level that goes to standard error; by default, all do. Nullopt silences it.
void ToStandardError(std::optional<Level> minLevel);

using Listener = std::function<void(Level, std::string_view)>;

// Forwards every message to the listener until the returned guard is destroyed. Tests use it to expect a message.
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
