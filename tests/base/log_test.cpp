/*
 * Follows log messages to their three destinations: listeners, standard error and a log file. The
 * tests cover how long a listener hears messages, that lines stay whole when several threads log,
 * and that the log file's size stays bounded.
 */
#include "base/log.h"

#include "base/log_file.h"
#include "tests/base/temporary_folder.h"
#include "tests/expected_errors.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <string>
#include <thread>
#include <vector>

TEST(Log, ListenersGetMessagesUntilRemoved)
{
    ExpectError("no battery");
    std::vector<std::pair<Log::Level, std::string>> heard;
    {
        // The listener lasts as long as this object, so the message logged after the block isn't
        // heard.
        const Log::Listening listening(
            [&](Log::Level level, std::string_view message) { heard.emplace_back(level, message); });
        Log::Warning("low\nbattery");
        Log::Error("no battery");
    }
    Log::Info("unheard");
    ASSERT_EQ(heard.size(), 2u);
    EXPECT_EQ(heard[0], std::pair(Log::Level::Warning, std::string("low\nbattery")));
    EXPECT_EQ(heard[1].first, Log::Level::Error);
}

TEST(Log, LinesFromManyThreadsDontInterleave)
{
    ExpectError("first");
    constexpr int THREADS = 4;
    constexpr int MESSAGES = 100;
    testing::internal::CaptureStderr();
    {
        // The threads join when this block ends, so the capture is read only after the last
        // message.
        std::vector<std::jthread> threads;
        for (int i = 0; i < THREADS; ++i)
            threads.emplace_back([] {
                for (int message = 0; message < MESSAGES; ++message)
                    Log::Error("first\nsecond");
            });
    }
    const std::string output = testing::internal::GetCapturedStderr();

    std::string expected;
    // All lines are equal, so the order of the threads doesn't matter. The line break within a
    // message is written as "\n" to keep one message on one line.
    for (int i = 0; i < THREADS * MESSAGES; ++i)
        expected += "error: first\\nsecond\n";
    EXPECT_EQ(output, expected);
}

TEST(LogFile, BeginsAnewWhenItHasGrownTooLong)
{
    const TemporaryFolder folder;
    const Files::Path file = folder.Path() / "game.log";
    const LogFile log(file);
    // Keeps 30 MB of filler off the console; the level is set again afterwards.
    Log::ToStandardError(std::nullopt);
    for (int i = 0; i < 30; ++i)
        Log::Info(std::string(1 << 20, 'x'));
    Log::ToStandardError(Log::Level::Info);
    // Of the 30 MB logged, the current and the old file together keep less than 20.
    EXPECT_LT(std::filesystem::file_size(file) + std::filesystem::file_size(folder.Path() / "game.log.old"), 20u << 20);
}
