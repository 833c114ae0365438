/*
 * Plays the tutorial, checks that its progress reaches the account on the server, and that a
 * restarted client takes it over from there.
 */
#include "kit/guide_flags.h"
#include "tests/game/game_test.h"

using NewPlayer = GameTest;

TEST_F(NewPlayer, BeginsWithTheTutorialAndLearnsOnAnotherDeviceHowFarItCame)
{
    m_Game.PlayTutorial(true);
    m_Game.Reach("lobby");
    m_Game.WaitUntil("the report", [this] { return Player().Account.Tutorial_Steps() == 10; });
    EXPECT_FALSE(GuideFlags::IsClosed("FirstChangeName"));

    // Stands for another device that got from 10 to 20. The restart then closes FirstChangeName.
    EditPlayer([](ServerPlayer& player) { player.Account.Tutorial_Steps(20); });
    GuideFlags::Close("BranchUnlocked"); // What the server missed, it learns.
    RestartBoth();
    EXPECT_TRUE(GuideFlags::IsClosed("FirstChangeName"));
    EXPECT_FALSE(GuideFlags::IsClosed("CardEvolution"));
    m_Game.WaitUntil("the report", [this] { return Player().Account.Tutorial_SpecialSteps() != 0; });
    // A single bit: nothing but the flag closed above is reported.
    EXPECT_EQ(Player().Account.Tutorial_SpecialSteps(), 0x800);
}

TEST_F(NewPlayer, AReturningPlayerFindsEverythingOpen)
{
    m_Game.Reach("cards");
    EXPECT_GE(Player().Account.Tutorial_Steps(), 500);
    EXPECT_FALSE(m_Game.IsShown("CardPage/Unlock"));
    EXPECT_TRUE(GuideFlags::IsClosed("CardEvolution"));
}
