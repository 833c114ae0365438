#include "kit/iks_singleton.h"

#include "engine/core/world.h"

#include <gtest/gtest.h>

namespace {

class Bus final : public IKSSingleton<Bus>
{
public:
    static inline std::string Told;
    void OnEnable() override { Told += "enabled "; }
    void OnUpdate() override { Told += "update "; }

private:
    void Init() override { Told += "init "; }
    void Finish() override { Told += "finish "; }
};

} // namespace

TEST(Singleton, KeepsTheFirstAndRemovesOthers)
{
    Bus::Told.clear();
    ManualClock clock;
    World world(clock);
    EXPECT_FALSE(Bus::Instance);

    Bus& first = world.Create("First").Add<Bus>();
    SceneObject& other = world.Create("Other");
    other.Add<Bus>();
    world.Frame();
    EXPECT_EQ(Bus::Instance, &first);
    EXPECT_EQ(other.Get<Bus>(), nullptr);
    EXPECT_EQ(Bus::Told, "init enabled update ");

    Destroy(&first);
    world.Frame();
    EXPECT_FALSE(Bus::Instance);
    EXPECT_TRUE(Bus::Told.ends_with("finish "));
    other.Add<Bus>();
    EXPECT_EQ(Bus::Instance, other.Get<Bus>());
}
