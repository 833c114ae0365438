/*
 * Checks that Update blends with the previous input and not the previous result: 20 after 20 gives
 * 20.
 */
#include "kit/tools/exponential_moving_average.h"

#include <gtest/gtest.h>

TEST(ExponentialMovingAverage, BlendsEachNumberWithTheOneBefore)
{
    ExponentialMovingAverage average(0.5);
    EXPECT_EQ(average.Update(10), 10);
    EXPECT_EQ(average.Update(20), 15);
    EXPECT_EQ(average.Update(20), 20);
    EXPECT_EQ(ExponentialMovingAverage(40, 0.25).Update(0), 30);
}
