#include "kit/user_data.h"

#include <gtest/gtest.h>

TEST(UserData, ConvertsAValueToTheRequestedType)
{
    KSUserData data;
    data.SetData("Guide", true);
    data.SetData("Speed", 1.5f);
    data.SetData("Result", "12");
    EXPECT_EQ(data.GetData<int>("Guide"), 1);
    EXPECT_EQ(data.GetData<double>("Speed"), 1.5);
    EXPECT_EQ(data.GetData<int>("Result"), 12);
    EXPECT_EQ(data.GetData<std::string>("Nothing"), "");

    data.SetData("Result", "win");
    EXPECT_THROW(data.GetData<int>("Result"), ConversionError);
    EXPECT_TRUE(data.RemoveData("Result"));
    EXPECT_FALSE(data.RemoveData("Result"));
    EXPECT_FALSE(data.HasData("Result"));
}
