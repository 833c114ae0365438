#include "kit/iks_singleton.h"

#include "engine/core/world.h"

#include <gtest/gtest.h>

namespace {

class Bus final : public IKSSingleton<Bus>
{
public:
    static inline std::string Calls;
    void OnEnable() override { Calls += "enabled "; }
    void OnUpdate() override { Calls += "update "; }

private:
    void Init() override { Calls += "init "; }
    void Finish() override { Calls += "finish "; }
};

} // namespace

TEST(Singleton, KeepsTheFirstAndRemovesOthers)
{
    Bus::Calls.clear();
    ManualClock clock;
    World world(clock);
    EXPECT_FALSE(Bus::Instance);

    Bus& first = world.Create("First").Add<Bus>();
    SceneObject& other = world.Create("Other");
    other.Add<Bus>();
    world.Frame();
    EXPECT_EQ(Bus::Instance, &first);
    EXPECT_EQ(other.Get<Bus>(), nullptr);
    EXPECT_EQ(Bus::Calls, "init enabled update ");

    Destroy(&first);
    world.Frame();
    EXPECT_FALSE(Bus::Instance);
    EXPECT_TRUE(Bus::Calls.ends_with("finish "));
    other.Add<Bus>();
    EXPECT_EQ(Bus::Instance, other.Get<Bus>());
}
