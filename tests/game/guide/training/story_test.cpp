/*
 * Plays short stories written as text and compares what their beats and parts noted down in one
 * shared string. Make clears that string, builds the scene and starts the story without waiting
 * for it. Play adds the waiting and the clean-up, for stories that end by themselves, and returns
 * the notes. A story that needs a tap is started with Make, and the test then destroys the scene
 * itself. The first test also reads the server's log to see that the start and the end were
 * reported.
 */
#include "base/format.h"
#include "coreobjects/records/cards.h"
#include "datacenters/data_center.h"
#include "guide/training/training_behaviour.h"
#include "guide/training/training_module.h"
#include "tests/game/guide/guide_test.h"

using namespace Guides;

namespace {

std::string s_Story; // What the parts below have done.

// Notes its name with a space before it, so " A D" means that A ran and then D. It also checks
// that input is blocked while a beat runs; Play checks that the block is gone afterwards.
struct NotingBeat final : TrainingModule
{
    Routine Run() override
    {
        EXPECT_TRUE(TrainingBehaviour::Instance->IsRaycastBlocked());
        s_Story += " " + Object().Name();
        // Besides letting a frame pass, this makes Run a coroutine, which a body without any
        // co_await, co_yield or co_return wouldn't be.
        co_await NextFrame();
    }
};
REGISTER_COMPONENT(NotingBeat, "NotingBeat");

// Marks entering with + and leaving with -, so the notes show how parts lie around the beat they
// belong to.
struct NotingPart final : TrainingSubModule
{
    void OnEnter() override { s_Story += " +" + Object().Name(); }
    void OnLeave() override { s_Story += " -" + Object().Name(); }
};
REGISTER_COMPONENT(NotingPart, "NotingPart");

struct Jumper final : TrainingStepJumper
{
    // Static, because the tests set it before Make creates the component from text.
    static inline bool s_Jumps;
    bool IsJump() const override { return s_Jumps; }
};
REGISTER_COMPONENT(Jumper, "Jumper");

REGISTER_COMPONENT(TrainingBehaviour, "SomeTraining");

struct TrainingStory : GuideTest
{
    // Starts the story of that step, in the lobby.
    static SceneObject& Make(const std::string& beats)
    {
        s_Story.clear();
        SceneObject& scene = Instantiate(*Template::Decode("Rect: { anchor: stretch }\n"
                                                           "SomeTraining: { Steps: [My step], Blocker: Blocker }\n"
                                                           "children:\n"
                                                           "  - { name: Blocker, Image: { Hits: false } }\n"
                                                           "  - { name: My step, children: [" +
                                                               beats + "] }\n",
                                                           "test"));
        // The story goes on over later frames after this returns, so callers have to let the game
        // run before they read s_Story.
        auto& training = *scene.Get<TrainingBehaviour>();
        training.StartTask(training.DoStory(0, *training.Object().Find("My step")));
        return scene;
    }
    // Half a second has to be enough for the whole story, since an unfinished one would still
    // block input and fail the check.
    std::string Play(const std::string& beats)
    {
        SceneObject& scene = Make(beats);
        m_Game.Wait(0.5);
        EXPECT_FALSE(TrainingBehaviour::Instance->IsRaycastBlocked());
        Destroy(&scene);
        return s_Story;
    }
    // Without a log file this is empty, and both searches in the test below then find nothing.
    std::string Log() { return Files::Read(m_Server->DataFolder / "progress.log").value_or(""); }
};

TEST_F(TrainingStory, RunsItsBeatsInTheOrderOfTheTreeAndReportsThem)
{
    EnterLobby();
    const std::string parts =
        "{ name: First, NotingBeat: {}, NotingPart: {}, children: [{ name: Low, NotingPart: {} }] }";
    // Parts are entered from the parent down and left in that same order, not in reverse. Both
    // happen around the beat of First, the child's part included, and the inactive beat leaves no
    // note.
    EXPECT_EQ(Play(parts + ", { name: Off, active: false, NotingBeat: {} }, { name: Second, NotingBeat: {} }"),
              " +First +Low First -First -Low Second");
    const std::string log = Log();
    // The step is named "My step" in the scene but appears as My_step in the log.
    const auto start = log.find(Format("TrainingProgress {0} 1 LOBBY 0 My_step - - 0 0\n", Player().ID()));
    const auto end = log.find(Format("TrainingProgress {0} 0 LOBBY 0 1 Second - 0 0\n", Player().ID()));
    // If the start is missing, its position is npos and this check fails. If the end is missing,
    // npos would let it pass, which is why the next check is needed.
    EXPECT_LT(start, end) << log;
    EXPECT_NE(end, log.npos) << log;

    // A jump skips its own beat too. Neither the first beat nor one of elsewhere can be its target.
    const auto jumping = [](std::string_view target) {
        return Format("{ name: A, NotingBeat: {} }, { name: B, NotingBeat: {}, Jumper: { JumpTo: {0} } }, "
                      "{ name: C, NotingBeat: {} }, { name: D, NotingBeat: {} }",
                      target);
    };
    for (const auto& [jumps, target, story] : {std::tuple(true, "D", " A D"),
                                               {false, "D", " A B C D"},
                                               {true, "A", " A B C D"},
                                               {true, "Blocker", " A B C D"}})
    {
        Jumper::s_Jumps = jumps;
        EXPECT_EQ(Play(jumping(target)), story) << target;
    }
}

TEST_F(TrainingStory, SwitchesObjectsOpensWindowsAndAsksForTheRace)
{
    EnterLobby();
    const auto jumpIf = [](std::string_view race) {
        return Format("{ name: A, NotingBeat: {} }, { name: B, NotingBeat: {}, TrainingJumpIfRaceAlreadySelected: { "
                      "JumpTo: D, Race: {0} } }, { name: C, NotingBeat: {} }, { name: D, NotingBeat: {} }",
                      race);
    };
    // The race is set on the deck in use. DEVIL matches it and jumps from B to D, leaving out B's
    // own note; HUMAN doesn't match, so all four run.
    EditPlayer([](ServerPlayer& player) { ResolveID<CoreObjects::CardDeck>(player.Account.DeckInUse())->Race(1); });
    EXPECT_EQ(Play(jumpIf("DEVIL")), " A D");
    EXPECT_EQ(Play(jumpIf("HUMAN")), " A B C D");

    SceneObject& lamp = World::Current().Create("Lamp", nullptr);
    Play("{ TrainingSceneLocator: { Objects: [Lamp] }, TrainingObjectActivity: { Active: false } }");
    // Play has destroyed the story's scene by now, so this also shows that the switch outlasts the
    // story.
    EXPECT_FALSE(lamp.Active());

    SceneObject& scene = Make("{ TrainingWindow: { WindowName: EXERCISE_WINDOW } }, { name: Next, NotingBeat: {} }");
    m_Game.WaitFor("EXERCISE_WINDOW/Fight");
    // The window's beat holds the story back: Next may note itself only after the window was
    // closed.
    EXPECT_EQ(s_Story, "");
    m_Game.Tap("EXERCISE_WINDOW/Close");
    m_Game.Wait(1);
    EXPECT_EQ(s_Story, " Next");
    Destroy(&scene);
}

} // namespace
