/*
 * Logs into a temporary folder and reads the files back. A log appears once the next Create or the
 * logger's end closes it, and text logged before the first Create is in none of them.
 */
#include "base/format.h"
#include "simulation/battle_logger.h"
#include "tests/base/temporary_folder.h"

#include <gtest/gtest.h>

TEST(BattleLogger, EachLogIsWrittenWhenItIsClosed)
{
    const TemporaryFolder folder;
    const auto read = [&](const char* name) { return Files::Read(folder.Path() / "Log" / name); };
    int line = 0;
    {
        WLBattleLogger logger(folder.Path() / "data");
        logger.Log("too early");
        logger.Create(WLBattleLogger::Kind::Replay, -123456789, 0);
        // __LINE__ must stay on the line of the call, whose number the log records.
        logger.Log("hit"), line = __LINE__;
        logger.LogPost("after");
        EXPECT_FALSE(read("Replay@123456789.log"));
        // One day and 3723 s after the epoch: January 2nd, 01:02:03.
        logger.Create(WLBattleLogger::Kind::Battle, 0, 86400 + 3723);
    }
    EXPECT_EQ(read("Replay@123456789.log"), Format("hit\n\tat (line:{0:0000}) battle_logger_test.TestBody\n", line));
    EXPECT_EQ(read("Replay@123456789.log.2"), "after\n");
    EXPECT_EQ(read("Battle@1970-01-02(010203).log"), "");
    EXPECT_FALSE(read("Battle@1970-01-02(010203).log.2"));
}
