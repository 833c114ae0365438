/*
 * Checks a store of values by key that converts on reading and tells listeners the key, the old
 * value and the new one. The change log is one string, so it shows both which steps are announced
 * and which stay silent.
 */
#include "kit/user_data.h"

#include "engine/core/world.h"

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

TEST(UserData, TellsWhatHasChanged)
{
    ManualClock clock;
    World world(clock);
    SceneObject& listener = world.Create("Listener");
    std::string changes;
    KSUserData data;
    data.OnDataChanged().Add(listener, [&](const std::string& key, const CoreValue& old, const CoreValue& value) {
        changes += key + ":" + old.ToString() + ">" + value.ToString() + " ";
    });
    data.SetData("Count", "12", CoreValue::Type::Int);
    // An equal number is announced again, as 12>12, unlike an equal text.
    data.SetData("Count", 12);
    data.SetData("Name", "Vega");
    data.SetData("Name", "Vega"); // The same text is no change.
    // A failed conversion announces nothing, and neither does the removal below.
    EXPECT_THROW(data.SetData("Count", "many", CoreValue::Type::Int), ConversionError);
    data.RemoveData("Name");
    data.SetData("Nobody", CoreValue::Null, CoreValue::Type::Int);
    // Of the two nulls one is announced, and the key stays in the store.
    data.SetData("Nobody", CoreValue::Null);
    EXPECT_EQ(changes, "Count:>12 Count:12>12 Name:>Vega Nobody:> ");
    EXPECT_EQ(data.GetKeys(), (std::vector<std::string>{"Count", "Nobody"}));
    EXPECT_EQ(data.GetData("Count").type(), CoreValue::Type::Int);

    // This also ends the subscription, so the next value is not logged.
    data.ResetData();
    data.SetData("Count", 1);
    EXPECT_TRUE(changes.ends_with("Nobody:> "));
}
