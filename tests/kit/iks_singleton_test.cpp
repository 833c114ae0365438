/*
 * Checks two kinds of singleton component in a world stepped by hand: one that is added to
 * objects, where the first one in place wins, and one that makes its own object when asked for.
 * Bus writes its callbacks into a shared string, so their order can be compared.
 */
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
    void LateInit() override { Calls += "late "; }
    void Finish() override { Calls += "finish "; }
};

class Service final : public Kestova::Utility::IComponentSingleton<Service>
{
};
REGISTER_COMPONENT(Service, "Service");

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

    for (int i = 0; i < 4; ++i)
        world.Frame();
    // The late part follows the third update: one frame ran above and four here, so two more
    // updates come after it.
    EXPECT_EQ(Bus::Calls, "init enabled update update update late update update ");

    Destroy(&first);
    world.Frame();
    EXPECT_FALSE(Bus::Instance);
    EXPECT_TRUE(Bus::Calls.ends_with("finish "));
    other.Add<Bus>();
    EXPECT_EQ(Bus::Instance, other.Get<Bus>());

    Destroy(Bus::Instance.Get()); // Before its late part, which never comes then.
    Bus::Calls.clear();
    for (int i = 0; i < 4; ++i)
        world.Frame();
    // Destruction waits for the frame: the component still gets one update before it finishes.
    EXPECT_EQ(Bus::Calls, "update finish ");
}

TEST(Singleton, OneIsMadeOnFirstUse)
{
    ManualClock clock;
    World world(clock);
    EXPECT_FALSE(Service::HasInstance());
    Service& service = Service::Instance();
    world.Frame();
    EXPECT_EQ(&Service::Instance(), &service);
    EXPECT_EQ(service.Object().Name(), "_auto_Service");
}
