#include "net/client/numbered_attempt.h"

#include "net/client/session.h"

#include <random>

namespace WLClient {

namespace {

struct CurrentAttempt
{
    std::int64_t Number = 0;
};

} // namespace

NumberedAttempt::NumberedAttempt(std::int64_t number) : m_Outer(Number())
{
    Session::Current().Get<CurrentAttempt>().Number = number;
}

NumberedAttempt::~NumberedAttempt() { Session::Current().Get<CurrentAttempt>().Number = m_Outer; }

std::int64_t NumberedAttempt::Number() { return Session::Current().Get<CurrentAttempt>().Number; }

// It only has to differ from the player's last few.
std::int64_t NumberedAttempt::NewNumber()
{
    std::random_device random;
    return std::uniform_int_distribution<std::int64_t>(1)(random);
}

} // namespace WLClient
