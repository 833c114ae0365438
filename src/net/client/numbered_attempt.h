// One attempt to send a request that must take effect only once: see RequestOnce() in lobby/lobby_work.h. While it
// lives, what is sent carries its number, by which the server recognizes a repetition.
#pragma once

#include <cstdint>

namespace WLClient {

class NumberedAttempt
{
public:
    explicit NumberedAttempt(std::int64_t number);
    ~NumberedAttempt();
    NumberedAttempt(const NumberedAttempt&) = delete;

    static std::int64_t Number(); // Of the current attempt. 0: there is none.
    static std::int64_t NewNumber();

private:
    const std::int64_t m_Outer;
};

} // namespace WLClient
