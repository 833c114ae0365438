#include "engine/graphics/screen.h"
#include "engine/services/stored_settings.h"
#include "engine/ui/screen_point.h"
#include "guide/window/guide_window.h"
#include "guide/window/pulsing.h"
#include "kit/event_bus.h"
#include "kit/tools/object_query.h"
#include "lobby/lobby.h"
#include "tests/game/guide/guide_test.h"

using namespace Guides;

namespace {

std::string Say(std::string_view text) { return "Log: { Log: true, LogString: '> " + std::string(text) + "' }"; }

// A task that says its name.
std::string Task(std::string_view kind, std::string_view fields, std::string_view name)
{
    return "- " + std::string(kind) + ": { " + std::string(fields) + "Statement: { " + Say(name) + " } }\n";
}

} // namespace

TEST_F(GuideTest, AHandWaitsForThePlayerButNotWhereHeCantTap)
{
    EnterLobby();
    for (const std::string blocks : {"true", "false"}) { // Around a hand, nothing else can be tapped in any case.
        Run("- TaskPost: { BlockRaycast: " + blocks +
            ", Statement: { ObjectOperation: { Operation: Click, Finder: Town/Battle } } }");
        m_Game.Wait(120);
        EXPECT_TRUE(m_Game.IsShown("Battle/Hand"));
        UILobby::Instance->PageManager()->Show(0);
        m_Game.Wait(15);
        m_Game.Tap("PageBar/Cards");
        m_Game.Tap("PageBar/Town");
    }
}

TEST_F(GuideTest, StatementsTakeTheirFramesAndExecutionsNoneOfTheirOwn)
{
    EnterLobby();
    m_WithFrames = true;
    Run("- " + Say("a") + "\n- " + Say("b") + "\n- If: { Trigger: { AND: {} }, TrueState: { " + Say("c") +
        " } }\n- If: { Trigger: { OR: {} }, TrueState: { " + Say("never") +
        " } }\n- MultiExecutionSequential: { Executions: [{ SetCache: { Key: A, Value: 1 } }, { SetCache: { Key: B, "
        "Value: 2 } }] }\n- " +
        Say("d") + "\n- WaitTrigger: { Trigger: { AND: {} } }\n- " + Say("e"));
    FinishGuide();
    EXPECT_EQ(Said(), "0:a 1:b 2:c 4:d 6:e");
}

TEST_F(GuideTest, TasksRunWhenTheyAreDueAndOnceWhereTheyAreClosed)
{
    EnterLobby();
    StoredSettings::SetText("GuideSystem:Done", "close");
    StoredSettings::SetText("GuideSystem:Tomorrow", "open@2026-01-02 12:00:00Z");
    StoredSettings::SetText("GuideSystem:Over", "open@~2025-12-31 00:00:00Z");
    const std::string guide =
        Task("TaskPost", "", "post") + Task("TaskSchedule", "Key: New, Value: open, CloseOnFinished: true, ", "new") +
        Task("TaskSchedule", "Key: Done, Value: open, ", "done") +
        Task("TaskSchedule", "Key: Over, Value: open, ", "over") + Task("TaskSchedule", "Key: Tomorrow, ", "tomorrow") +
        Task("TaskEventSchedule", "GameEvent: LURE_BUY, ", "event");
    Run(guide);
    m_Game.Wait(1);
    EXPECT_EQ(Said(), "post new");
    EXPECT_FALSE(Machine().IsProcessingTask());
    KSEventManager::SendEvent(EGameEvent::ENTER_MAP);
    m_Game.Wait(1);
    EXPECT_EQ(Said(), "");
    KSEventManager::SendEvent(EGameEvent::LURE_BUY);
    m_Game.SkipTime(24 * 3600);
    m_Game.Wait(1);
    EXPECT_EQ(Said(), "event tomorrow");

    Machine().Stop();
    Run(guide);
    m_Game.Wait(1);
    EXPECT_EQ(Said(), "post tomorrow");
}

TEST_F(GuideTest, ARowOfTheTableOpensOrClosesATask)
{
    EnterLobby();
    const auto row = [](int serial) -> CoreObjects::GuideSchedule& {
        return *CoreObjectManager::Instance().getCoreObject<CoreObjects::GuideSchedule>("GuideSchedule", serial);
    };
    row(-2).State(CoreObjects::EGuideScheduleState::close);
    row(-3).StartDate("2026-01-02");
    row(-3).EndDate("2026-01-03");
    StoredSettings::SetText("GuideSystem:#-1", "open@2025-12-01~2025-12-02"); // The end is the row's.
    Run(Task("TaskSchedule", "Key: '#-1', ", "open") + Task("TaskSchedule", "Key: '#-2', ", "closed") +
        Task("TaskSchedule", "Key: '#-3', ", "missed"));
    m_Game.Wait(1);
    EXPECT_TRUE(Machine().IsRunning());
    m_Game.SkipTime(3 * 24 * 3600);
    FinishGuide();
    EXPECT_EQ(Said(), "open");
}

TEST_F(GuideTest, AGuideThatIsStoppedOrFailsLeavesNothingBehind)
{
    EnterLobby();
    const std::string place = ObjectQuery::PathOf(*ObjectQuery::Find("PageBar/Shop"));
    Run("- SetTimeScale: { TimeScale: 0.5 }\n"
        "- GraphicRaycasterOperation: { GoPath: PageBar, Operation: Disable }\n"
        "- PageOperation: { Operation: Active_Disable, PageToggleFinder: PageBar/Cards }\n"
        "- ObjectPulsingOperation: { Operation: Add, Finders: [Town/Battle], ScaleMultiplier: 2, GoPeriod: 9 }\n"
        "- AssignCover: { Finder: Town/Battle, CoverAsset: guide/lock }\n"
        "- ObjectOperation:\n"
        "    Operation: Click\n"
        "    Finder: PageBar/Shop\n"
        "    TipStringID: 1600024012\n"
        "    ObjectHandleCmd: [{ Finder: Strip, HandleGameObjectActive: true, GameObjectActive: false }]\n");
    m_Game.WaitFor("Shop/Hand");
    EXPECT_TRUE(Machine().IsProcessingTask());
    EXPECT_FALSE(m_Game.IsShown("Strip"));
    EXPECT_EQ(Time::Scale(), 0.5f);
    EXPECT_TRUE(m_Game.IsShown("Battle/Lock"));
    m_Game.Back(); // Is ignored.

    Machine().Stop();
    m_Game.Wait(1);
    EXPECT_EQ(ObjectQuery::PathOf(*ObjectQuery::Find("PageBar/Shop")), place);
    EXPECT_TRUE(m_Game.IsShown("Strip"));
    EXPECT_TRUE(m_Game.IsShown("PageBar/Cards"));
    EXPECT_FALSE(m_Game.IsShown("Battle/Lock"));
    EXPECT_TRUE(ObjectQuery::Find("Town/Battle")->Get<Button>()->Interactable());
    EXPECT_FALSE(ObjectQuery::Find("Town/Battle")->Get<UIPulsing>());
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_FALSE(Machine().IsProcessingTask());
    EXPECT_FALSE(m_Game.IsShown("Shop/Hand"));
    m_Game.Tap("PageBar/Avatar");

    Run("- SetTimeScale: { TimeScale: 0.5 }\n- TaskPost: { Statement: { Execute: {} } }\n- WaitGameObject: { Finder: "
        "Nowhere }");
    m_Game.Wait(0.5);
    Destroy(&UIGuideWindow::Instance->Object());
    m_Game.Wait(0.5);
    EXPECT_EQ(Time::Scale(), 1);
}

TEST_F(GuideTest, AStepThatWaitsInVainFreesThePlayerAndTheLobbysGuideBeginsAnew)
{
    EnterLobby();
    StoredSettings::SetText("GuideSystem:FirstChangeAvatar", "open");
    const std::string stuck = "- SetTimeScale: { TimeScale: 0.5 }\n"
                              "- TaskPost: { BlockRaycast: true, Statement: { WaitGameObject: { Finder: Nowhere } } }";
    std::string warning;
    const Log::Listening listening([&](Log::Level level, std::string_view text) {
        if (level == Log::Level::Warning && text.starts_with("Guide: "))
            warning = text;
    });
    m_Game.Resize({1600, 900});
    Run(stuck);
    m_Game.Wait(5);
    EXPECT_TRUE(Machine().BlocksScreen());
    EXPECT_TRUE(ObjectAt({50, 450})) << "The map beside the controls can be touched.";
    m_Game.WaitFor("Chat/Balloon"); // The lobby's guide speaks.
    EXPECT_EQ(warning, "Guide: Unable to find Nowhere.");
    EXPECT_EQ(Time::Scale(), 1);

    Machine().Stop();
    // Also if the lobby is waiting for the player to close what has opened behind the guide.
    UILobby::Instance->PostWork([]() -> Routine { co_await Until([] { return !UIGuide::IsBlocking(); }); }());
    Run(stuck); // Once more it doesn't come back.
    m_Game.Wait(35);
    EXPECT_FALSE(Machine().IsProcessingTask());
    m_Game.Tap("PageBar/Shop");
}

TEST_F(GuideTest, AStepWaitsWhileTheLobbyGetsOnWithItsWork)
{
    EnterLobby();
    const auto wait = [](double seconds) -> Routine { co_await Seconds(seconds); };
    for (int i = 0; i < 4; ++i)
        UILobby::Instance->PostWork(wait(9));
    Run("- TaskPost: { BlockRaycast: true, Statement: { WaitGameObject: { Finder: Nowhere } } }");
    m_Game.Wait(4 * 9 + 5);
    EXPECT_TRUE(Machine().BlocksScreen());
}

TEST_F(GuideTest, ATapThatItAsksForIsNeverDropped)
{
    EnterLobby();
    const auto wait = [](double seconds) -> Routine { co_await Seconds(seconds); };
    Run("- TaskPost:\n"
        "    BlockRaycast: true\n"
        "    Statement:\n"
        "      - ObjectOperation: { Operation: Click, Finder: Strip/Settings }\n"
        "      - WindowOperation: { WindowName: SETTING_WINDOW, Source: Find, DoNotAutoShow: true }\n"
        "      - WindowOperation: { WindowName: SETTING_WINDOW, Operation: WaitClosed }\n"
        "      - WaitSeconds: { WaitSeconds: 5 }");
    m_Game.WaitFor("Settings/Hand");
    UILobby::Instance->DoWork(wait(3));
    m_Game.Tap("Tips/Settings");
    m_Game.Tap("SETTING_WINDOW/Close"); // Meanwhile the guide steps aside.
    m_Game.Wait(1);
    EXPECT_TRUE(Machine().BlocksScreen());
}

TEST_F(GuideTest, AFingerThatIsOnThePageTurnsNoneBehindALesson)
{
    EnterLobby();
    m_Game.Press(Screen::Size() * Vec2(0.9f, 0.3f));
    Run("- TaskPost: { BlockRaycast: true, Statement: { ObjectOperation: { Operation: Click, Finder: Town/Battle } } "
        "}");
    m_Game.WaitFor("Battle/Hand");
    m_Game.MoveTo(Screen::Size() * Vec2(0.1f, 0.3f), 0.5);
    m_Game.Release();
    m_Game.Wait(1);
    m_Game.Tap("Tips/Battle");
}

TEST_F(GuideTest, FaultsInAGuideNameTheirLine)
{
    const std::pair<const char*, const char*> faults[] = {
        {"- WaitSeconds: {}\n- Dance: {}", "test.yaml:2: there is no guide class 'Dance'"},
        {"- WaitSeconds: { Seconds: 2 }", "test.yaml:1: there is no field 'Seconds' here"},
        {"- ChatOperation:\n    ContentStringID: 5", "test.yaml:2: there is no text 5"},
        {"- If: { Trigger: { WaitSeconds: {} } }", "there is no guide class 'WaitSeconds'"},
        {"- TaskPost: { Statement: { GuideTriggerAND: {} } }", "'GuideTriggerAND' can't stand here"},
    };
    EnterLobby(); // The texts are loaded.
    for (const auto& [yaml, expected] : faults)
        try {
            Guide::Decode(yaml, "test");
            ADD_FAILURE() << yaml;
        } catch (const DataError& error) {
            EXPECT_NE(std::string(error.what()).find(expected), std::string::npos) << error.what();
        }
}
