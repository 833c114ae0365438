// The main function of every test program.
#include "base/log.h"
#include "tests/expected_errors.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <mutex>

namespace {

// Compares the errors that a test has logged, on any thread, with those that it expects.
class ErrorCheck final : public testing::EmptyTestEventListener
{
public:
    void Accept(std::string text, bool required) { m_Accepted[std::move(text)] |= required; }

private:
    void OnTestEnd(const testing::TestInfo& test) override
    {
        const std::lock_guard lock(m_Mutex);
        std::map<std::string, int> unexpected = m_Logged;
        for (const auto& accepted : m_Accepted) {
            const auto matches = [&](const auto& logged) {
                return logged.first.find(accepted.first) != std::string::npos;
            };
            std::erase_if(unexpected, matches);
            if (accepted.second && std::none_of(m_Logged.begin(), m_Logged.end(), matches))
                ADD_FAILURE_AT(test.file(), test.line()) << "The expected error wasn't logged: " << accepted.first;
        }
        for (const auto& [message, count] : unexpected)
            ADD_FAILURE_AT(test.file(), test.line())
                << "Unexpected error in the log (" << count << " times; see tests/expected_errors.h): " << message;
        m_Logged.clear();
        m_Accepted.clear();
    }

    std::map<std::string, bool> m_Accepted; // Whether it is required.
    std::mutex m_Mutex;
    std::map<std::string, int> m_Logged; // With their counts.
    const Log::Listening m_Listening{[this](Log::Level level, std::string_view message) {
        const std::lock_guard lock(m_Mutex);
        if (level == Log::Level::Error)
            ++m_Logged[std::string(message)];
    }};
};

ErrorCheck* s_ErrorCheck = nullptr; // GoogleTest owns it.

} // namespace

void ExpectError(std::string text) { s_ErrorCheck->Accept(std::move(text), true); }
void AllowError(std::string text) { s_ErrorCheck->Accept(std::move(text), false); }

int main(int count, char** arguments)
{
    // Tests stay away from the user's speakers and key ring, and don't depend on the user's language.
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    setenv("LANG", "en_US.UTF-8", 1);
    unsetenv("LANGUAGE");
    setenv("LC_ALL", "C.UTF-8", 1); // Shells complain about one that isn't installed.
    setenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/dev/null", 1);

    testing::InitGoogleTest(&count, arguments);
    testing::UnitTest::GetInstance()->listeners().Append(s_ErrorCheck = new ErrorCheck);
    return RUN_ALL_TESTS();
}
