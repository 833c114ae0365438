/*
 * Checks a subject that hands its last value to whoever subscribes afterwards: late hears shop at
 * once, and guild reaches both in the order of subscription.
 */
#include "kit/observable.h"

#include "engine/core/world.h"

#include <gtest/gtest.h>

TEST(SubjectBehaviour, NotifiesLateSubscribers)
{
    ManualClock clock;
    World world(clock);
    SceneObject& early = world.Create("Early");
    SceneObject& late = world.Create("Late");
    std::string heard;
    KSSubjectBehaviour<std::string> link;

    link.Subscribe(early, [&](const std::string& value) { heard += "early " + value + ", "; });
    link.Next("shop");
    link.Subscribe(late, [&](const std::string& value) { heard += "late " + value + ", "; });
    link.Next("guild");
    EXPECT_EQ(heard, "early shop, late shop, early guild, late guild, ");

    heard.clear();
    link.Unsubscribe(early);
    // Reset forgets the last value but keeps the subscribers: early hears nothing on subscribing
    // again, while late still hears map.
    link.Reset();
    link.Subscribe(early, [&](const std::string& value) { heard += "again " + value + ", "; });
    EXPECT_EQ(heard, "");
    link.Next("map");
    EXPECT_EQ(heard, "late map, again map, ");
}
