/*
 * Checks the life of objects and components: the order of their hooks, and what happens when hooks
 * create, destroy, move or switch things. Each Recorder appends its name and the hook to one
 * shared string, then runs the callback that the test has set for that hook. Tests change the
 * tree, run frames and compare the string, which TakeCalls empties. Activation runs hooks at once,
 * while destruction waits for the frame.
 */
#include "engine/core/world.h"

#include <gtest/gtest.h>

namespace {

// Shared by the recorders of every world, so the fixture clears it before each test.
std::string s_Calls;

// Records every hook that runs on it, and runs the test's callback in them.
class Recorder : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Name", &Recorder::m_Name);
        type.Field("Other", &Recorder::m_Other);
    }

    void OnCreate() override { Record("create"); }
    void OnEnable() override { Record("enable"); }
    void OnFirstFrame() override { Record("first"); }
    void OnUpdate() override { Record("update"); }
    void OnDisable() override { Record("disable"); }
    void OnDestroy() override { Record("destroy"); }

    std::string m_Name;
    Ref<Recorder> m_Other;
    std::map<std::string, std::function<void(Recorder&)>> m_On;

private:
    void Record(const char* what)
    {
        // Noted before the callback runs, so whatever the callback causes comes later in the
        // trace.
        s_Calls += m_Name + " " + what + ", ";
        if (const auto found = m_On.find(what); found != m_On.end())
            found->second(*this);
    }
};

// Runs up to its first wait when started, so steps counts the frames since then and not the start.
// The counter is held by reference and must outlive the running task.
Routine Count(int& steps)
{
    for (;; ++steps)
        co_await NextFrame();
}

class SceneObjectTest : public testing::Test
{
protected:
    SceneObjectTest() { s_Calls.clear(); }

    Recorder& Make(const std::string& name, SceneObject* parent = nullptr, bool active = false)
    {
        SceneObject& object = m_World.Create(name, parent);
        // Set before the component is added, so that an inactive object runs no hooks yet. On an
        // active one the creation hooks run inside Add, before the name is set, and are recorded
        // without it.
        object.Active(active);
        Recorder& teller = object.Add<Recorder>();
        teller.m_Name = name;
        return teller;
    }
    std::string TakeCalls() { return std::exchange(s_Calls, {}); }

    ManualClock m_Clock;
    World m_World{m_Clock};
};

} // namespace

TEST_F(SceneObjectTest, RunsItsLifeCycleInOrder)
{
    Recorder& parent = Make("p");
    Make("c", &parent.Object(), true);
    Make("hidden", &parent.Object());
    EXPECT_EQ(TakeCalls(), "");
    parent.Object().Active(true);
    // The whole tree is created before any of it is enabled, parents first. The inactive child
    // gets no hook, here or later, not even on destruction.
    EXPECT_EQ(TakeCalls(), "p create, c create, p enable, c enable, ");
    m_World.Frame();
    EXPECT_EQ(TakeCalls(), "p first, c first, p update, c update, ");
    parent.Enabled(false);
    m_World.Frame();
    // Disabling a component affects neither its object nor the children.
    EXPECT_EQ(TakeCalls(), "p disable, c update, ");
    Destroy(&parent.Object());
    m_World.Frame();
    // Destruction comes at the end of the frame, so the child still gets its update. The parent
    // was disabled already and isn't disabled twice.
    EXPECT_EQ(TakeCalls(), "c update, c disable, p destroy, c destroy, ");
}

TEST_F(SceneObjectTest, ACloneRemapsItsInternalReferences)
{
    Recorder& parent = Make("p");
    Recorder& child = Make("c", &parent.Object(), true);
    Recorder& outside = Make("o");
    parent.m_Other = child;
    child.m_Other = outside;
    SceneObject& copy = Instantiate(parent.Object());
    // A reference to something inside the copied tree leads to its copy; one that leads out of the
    // tree stays as it is.
    EXPECT_EQ(copy.Get<Recorder>()->m_Other, copy.Child(0).Get<Recorder>());
    EXPECT_EQ(copy.Child(0).Get<Recorder>()->m_Other, &outside);
}

TEST_F(SceneObjectTest, AReferenceNoticesDestruction)
{
    const Ref<Recorder> ref = Make("a", nullptr, true);
    Destroy(&ref->Object());
    // Still set, as the object lives until the end of the frame.
    EXPECT_TRUE(ref);
    m_World.Frame();
    EXPECT_FALSE(ref);
    EXPECT_THROW(ref->Object(), UnsetReference);
    Make("b"); // Takes the freed slot.
    // The slot alone doesn't identify an object, or the old reference would now lead to the new
    // one.
    EXPECT_FALSE(ref);
}

TEST_F(SceneObjectTest, MayDestroyOrSwitchItselfInItsCreationHook)
{
    Recorder& doomed = Make("d");
    doomed.m_On["create"] = [](Recorder& self) { Destroy(&self.Object()); };
    doomed.Object().Active(true);
    Recorder& shy = Make("s");
    shy.m_On["create"] = [](Recorder& self) { self.Object().Active(false); };
    shy.Object().Active(true);
    m_World.Frame();
    // The doomed one is destroyed only at the end of the frame and goes through every hook until
    // then. The one that switches itself off is never enabled and so gets no first frame or
    // update.
    EXPECT_EQ(TakeCalls(), "d create, d enable, s create, d first, d update, d disable, d destroy, ");
}

TEST_F(SceneObjectTest, IsEnabledOnlyWhileActiveAndAfterItsCreation)
{
    Recorder& teller = Make("a");
    teller.Enabled(false);
    teller.Enabled(true);
    EXPECT_FALSE(teller.Object().ActiveInTree());
    EXPECT_EQ(TakeCalls(), "");
    teller.m_On["create"] = [](Recorder& self) {
        self.Enabled(false);
        self.Enabled(true);
        s_Calls += "created, ";
    };
    teller.Object().Active(true);
    // Switching while inactive calls nothing. Switching inside the creation hook waits until that
    // hook has returned, and then leads to a single enable.
    EXPECT_EQ(TakeCalls(), "a create, created, a enable, ");
}

TEST_F(SceneObjectTest, NothingBringsBackWhatIsBeingDestroyed)
{
    int steps = 0;
    // Each attempt is made from the disable and the destroy hook, both when the whole object is
    // destroyed and when only its component is.
    const std::function<void(Recorder&)> attempts[] = {
        [](Recorder& self) { self.Enabled(true); },
        [](Recorder& self) {
            self.Object().Active(false);
            self.Object().Active(true);
        },
        [&](Recorder& self) { self.StartTask(Count(steps)); },
    };
    for (const auto& attempt : attempts)
        for (const char* hook : {"disable", "destroy"})
            for (const bool whole : {true, false}) {
                Recorder& teller = Make("a", nullptr, true);
                teller.m_On[hook] = attempt;
                TakeCalls();
                if (whole)
                    Destroy(&teller.Object());
                else
                    Destroy(&teller);
                m_World.Frame();
                // A second frame, in which anything that had been brought back would show up.
                m_World.Frame();
                EXPECT_EQ(TakeCalls(), "a first, a update, a disable, a destroy, ");
            }
    // A task started by a dying component never gets to its next step.
    EXPECT_EQ(steps, 0);
}

TEST_F(SceneObjectTest, AHookMayRescueAChildOrDestroyOthers)
{
    Recorder& parent = Make("p", nullptr, true);
    Recorder& saved = Make("s", &parent.Object(), true);
    Recorder& doomed = Make("d", nullptr, true);
    Recorder& moved = Make("m", nullptr, true);
    m_World.Frame();
    parent.m_On["destroy"] = [&](Recorder& self) {
        saved.Object().Parent(nullptr);
        Destroy(&doomed);
        moved.Object().Parent(&self.Object());
        // Drops what was recorded so far, the parent's own calls included, so that only what
        // follows its hook is compared.
        TakeCalls();
    };
    Destroy(&parent.Object());
    m_World.Frame();
    // What is moved into the dying tree dies with it, and what the hook destroys goes in the same
    // frame.
    EXPECT_EQ(TakeCalls(), "m destroy, d disable, d destroy, ");
    m_World.Frame();
    // The rescued child lives on and doesn't get its first frame again.
    EXPECT_EQ(TakeCalls(), "s update, ");
}

TEST_F(SceneObjectTest, WorldsAreIndependent)
{
    m_World.Frame();
    m_World.Frame();
    {
        World other(m_Clock);
        SceneObject& object = other.Create("o");
        Recorder& teller = object.Add<Recorder>();
        // Runs while the other world is torn down, when that world must be the current one.
        teller.m_On["destroy"] = [](Recorder&) { World::Current().Create("late").Add<Recorder>(); };
        m_World.Frame(); // The current one now.
        int steps = 0;
        teller.StartTask(Count(steps));
        EXPECT_EQ(&World::Current(), &other); // Its code has run.
        Make("c", &object, true);
        TakeCalls();
        other.Frame();
        // A task counts the frames of its own world, however many the other one has run.
        EXPECT_EQ(steps, 1);
        // The first recorder has no name, hence the bare blanks before its calls.
        EXPECT_EQ(TakeCalls(), " first, c first,  update, c update, ");
    }
    EXPECT_EQ(TakeCalls(), " disable, c disable,  destroy, c destroy, "); // Objects created late never started.
    EXPECT_EQ(&World::Current(), &m_World);
}

TEST_F(SceneObjectTest, ItsTasksStopWhenItGoesInactive)
{
    Recorder& owner = Make("o", nullptr, true);
    int steps = 0;
    owner.StartTask(Count(steps));
    m_World.Frame();
    owner.Object().Active(false);
    owner.Object().Active(true);
    m_World.Frame();
    // Switching off ends the task for good: it made one step before, and none after the object is
    // active again.
    EXPECT_EQ(steps, 1);

    // Destroys the object that owns the running task, then waits; the frame must clear away both.
    const auto destroy = [](SceneObject& object) -> Routine {
        Destroy(&object);
        co_await NextFrame();
    };
    owner.StartTask(destroy(owner.Object()));
    m_World.Frame();
    EXPECT_EQ(m_World.Root().ChildCount(), 0u);
}

TEST_F(SceneObjectTest, KeepsItsWorldTransformWhenReparented)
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
    // The parent's own move isn't turned by its rotation, so 1 along x moves the child from 5 to
    // 6.
    EXPECT_NEAR(moved.WorldPosition().x, 6, 1e-4);
}
