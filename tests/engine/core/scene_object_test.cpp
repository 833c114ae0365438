#include "engine/core/world.h"

#include <gtest/gtest.h>

namespace {

std::string s_Told;

// Records every hook that runs on it, and runs the test's callback in them.
class Teller : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Name", &Teller::m_Name);
        type.Field("Other", &Teller::m_Other);
    }

    void OnCreate() override { Tell("create"); }
    void OnEnable() override { Tell("enable"); }
    void OnFirstFrame() override { Tell("first"); }
    void OnUpdate() override { Tell("update"); }
    void OnDisable() override { Tell("disable"); }
    void OnDestroy() override { Tell("destroy"); }

    std::string m_Name;
    Ref<Teller> m_Other;
    std::map<std::string, std::function<void(Teller&)>> m_On;

private:
    void Tell(const char* what)
    {
        s_Told += m_Name + " " + what + ", ";
        if (const auto found = m_On.find(what); found != m_On.end())
            found->second(*this);
    }
};

Routine Count(int& steps)
{
    for (;; ++steps)
        co_await NextFrame();
}

class SceneObjectTest : public testing::Test
{
protected:
    SceneObjectTest() { s_Told.clear(); }

    Teller& Make(const std::string& name, SceneObject* parent = nullptr, bool active = false)
    {
        SceneObject& object = m_World.Create(name, parent);
        object.Active(active);
        Teller& teller = object.Add<Teller>();
        teller.m_Name = name;
        return teller;
    }
    std::string Told() { return std::exchange(s_Told, {}); }

    ManualClock m_Clock;
    World m_World{m_Clock};
};

} // namespace

TEST_F(SceneObjectTest, RunsItsLifeCycleInOrder)
{
    Teller& parent = Make("p");
    Make("c", &parent.Object(), true);
    Make("hidden", &parent.Object());
    EXPECT_EQ(Told(), "");
    parent.Object().Active(true);
    EXPECT_EQ(Told(), "p create, c create, p enable, c enable, ");
    m_World.Frame();
    EXPECT_EQ(Told(), "p first, c first, p update, c update, ");
    parent.Enabled(false);
    m_World.Frame();
    EXPECT_EQ(Told(), "p disable, c update, ");
    Destroy(&parent.Object());
    m_World.Frame();
    EXPECT_EQ(Told(), "c update, c disable, p destroy, c destroy, ");
}

TEST_F(SceneObjectTest, ACopyPointsIntoItself)
{
    Teller& parent = Make("p");
    Teller& child = Make("c", &parent.Object(), true);
    Teller& outside = Make("o");
    parent.m_Other = child;
    child.m_Other = outside;
    SceneObject& copy = Instantiate(parent.Object());
    EXPECT_EQ(copy.Get<Teller>()->m_Other, copy.Child(0).Get<Teller>());
    EXPECT_EQ(copy.Child(0).Get<Teller>()->m_Other, &outside);
}

TEST_F(SceneObjectTest, AReferenceNoticesDestruction)
{
    const Ref<Teller> ref = Make("a", nullptr, true);
    Destroy(&ref->Object());
    EXPECT_TRUE(ref);
    m_World.Frame();
    EXPECT_FALSE(ref);
    EXPECT_THROW(ref->Object(), UnsetReference);
    Make("b"); // Takes the freed slot.
    EXPECT_FALSE(ref);
}

TEST_F(SceneObjectTest, MayDestroyOrSwitchItselfInItsCreationHook)
{
    Teller& doomed = Make("d");
    doomed.m_On["create"] = [](Teller& self) { Destroy(&self.Object()); };
    doomed.Object().Active(true);
    Teller& shy = Make("s");
    shy.m_On["create"] = [](Teller& self) { self.Object().Active(false); };
    shy.Object().Active(true);
    m_World.Frame();
    EXPECT_EQ(Told(), "d create, d enable, s create, d first, d update, d disable, d destroy, ");
}

TEST_F(SceneObjectTest, IsEnabledOnlyWhileActiveAndAfterItsCreation)
{
    Teller& teller = Make("a");
    teller.Enabled(false);
    teller.Enabled(true);
    EXPECT_FALSE(teller.Object().ActiveInTree());
    EXPECT_EQ(Told(), "");
    teller.m_On["create"] = [](Teller& self) {
        self.Enabled(false);
        self.Enabled(true);
        s_Told += "created, ";
    };
    teller.Object().Active(true);
    EXPECT_EQ(Told(), "a create, created, a enable, ");
}

TEST_F(SceneObjectTest, NothingBringsBackWhatIsBeingDestroyed)
{
    int steps = 0;
    const std::function<void(Teller&)> attempts[] = {
        [](Teller& self) { self.Enabled(true); },
        [](Teller& self) {
            self.Object().Active(false);
            self.Object().Active(true);
        },
        [&](Teller& self) { self.StartTask(Count(steps)); },
    };
    for (const auto& attempt : attempts)
        for (const char* hook : {"disable", "destroy"})
            for (const bool whole : {true, false}) {
                Teller& teller = Make("a", nullptr, true);
                teller.m_On[hook] = attempt;
                Told();
                if (whole)
                    Destroy(&teller.Object());
                else
                    Destroy(&teller);
                m_World.Frame();
                m_World.Frame();
                EXPECT_EQ(Told(), "a first, a update, a disable, a destroy, ");
            }
    EXPECT_EQ(steps, 0);
}

TEST_F(SceneObjectTest, AHookMaySaveAChildOrDoomOthers)
{
    Teller& parent = Make("p", nullptr, true);
    Teller& saved = Make("s", &parent.Object(), true);
    Teller& doomed = Make("d", nullptr, true);
    Teller& moved = Make("m", nullptr, true);
    m_World.Frame();
    parent.m_On["destroy"] = [&](Teller& self) {
        saved.Object().Parent(nullptr);
        Destroy(&doomed);
        moved.Object().Parent(&self.Object());
        Told();
    };
    Destroy(&parent.Object());
    m_World.Frame();
    EXPECT_EQ(Told(), "m destroy, d disable, d destroy, ");
    m_World.Frame();
    EXPECT_EQ(Told(), "s update, ");
}

TEST_F(SceneObjectTest, WorldsStandSideBySide)
{
    m_World.Frame();
    m_World.Frame();
    {
        World other(m_Clock);
        SceneObject& object = other.Create("o");
        Teller& teller = object.Add<Teller>();
        teller.m_On["destroy"] = [](Teller&) { World::Current().Create("late").Add<Teller>(); };
        m_World.Frame(); // The current one now.
        int steps = 0;
        teller.StartTask(Count(steps));
        EXPECT_EQ(&World::Current(), &other); // Its code has run.
        Make("c", &object, true);
        Told();
        other.Frame();
        EXPECT_EQ(steps, 1);
        EXPECT_EQ(Told(), " first, c first,  update, c update, ");
    }
    EXPECT_EQ(Told(), " disable, c disable,  destroy, c destroy, "); // What came late never began.
    EXPECT_EQ(&World::Current(), &m_World);
}

TEST_F(SceneObjectTest, ItsTasksStopWhenItGoesInactive)
{
    Teller& owner = Make("o", nullptr, true);
    int steps = 0;
    owner.StartTask(Count(steps));
    m_World.Frame();
    owner.Object().Active(false);
    owner.Object().Active(true);
    m_World.Frame();
    EXPECT_EQ(steps, 1);

    const auto destroy = [](SceneObject& object) -> Routine {
        Destroy(&object);
        co_await NextFrame();
    };
    owner.StartTask(destroy(owner.Object()));
    m_World.Frame();
    EXPECT_EQ(m_World.Root().ChildCount(), 0u);
}

TEST_F(SceneObjectTest, KeepsItsPlaceInTheWorldUnderANewParent)
{
    SceneObject& turned = m_World.Create("turned");
    turned.Position({1, 2, 3});
    turned.Euler({0, 90, 0});
    SceneObject& moved = m_World.Create("moved");
    moved.Position({5, 5, 5});
    moved.Parent(&turned, true);
    EXPECT_NEAR(moved.WorldPosition().x, 5, 1e-4);
    EXPECT_NEAR(moved.WorldPosition().z, 5, 1e-4);
    turned.Position({2, 2, 3});
    EXPECT_NEAR(moved.WorldPosition().x, 6, 1e-4);
}
