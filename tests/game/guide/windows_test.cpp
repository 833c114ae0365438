/*
 * Runs guide scripts in the lobby and answers them as a player would, with taps, drags and
 * choices. A test starts a script with Run, waits for what it should show, acts on it and calls
 * FinishGuide before the next script. Where a script should end without input, or is started over
 * on purpose, the test turns to Machine() directly. Scripts within one test share the lobby, so
 * what one leaves behind, such as a locked button, is still there for the next.
 */
#include "engine/services/stored_settings.h"
#include "engine/ui/controls/toggle.h"
#include "kit/guide_flags.h"
#include "kit/tools/object_query.h"
#include "kit/user_data.h"
#include "lobby/lobby.h"
#include "server/economy/goods.h"
#include "tests/game/guide/guide_test.h"

using namespace Guides;

namespace {

struct GuideWindows : GuideTest
{
    void SetUp() override
    {
        // An override replaces the base's SetUp, so it has to be called here, before the lobby is
        // entered.
        GuideTest::SetUp();
        EnterLobby();
    }
    // Lets a picture appear or go.
    void Look(std::string_view name)
    {
        m_Game.Wait(1);
        m_Game.Shot(name);
    }
};

TEST_F(GuideWindows, AStoryIsReadByTapsOrSwipes)
{
    Run("- SpriteBrowse: { SpriteList: [guide/hand, guide/arrow], GameobjectList: [guide/hand] }");
    m_Game.WaitFor("SPRITE_BROWSE_CLICK_WINDOW/Picture");
    Look("guide-story");
    // Two sprites and one object make three pages. Done may not show before the third tap, so it
    // is checked ahead of every tap.
    for (int page = 0; page < 3; ++page) {
        EXPECT_FALSE(m_Game.IsShown("SPRITE_BROWSE_CLICK_WINDOW/Done"));
        m_Game.TapAt({270, 480});
        m_Game.Wait(0.1);
    }
    m_Game.Tap("SPRITE_BROWSE_CLICK_WINDOW/Done");
    FinishGuide();

    Run("- SpriteBrowse: { Browse: Slide, SpriteList: [guide/hand, guide/arrow] }");
    m_Game.WaitFor("SPRITE_BROWSE_SLIDE_WINDOW/Picture");
    m_Game.Wait(1);
    EXPECT_FALSE(m_Game.IsShown("SPRITE_BROWSE_SLIDE_WINDOW/Done"));
    // Dragging to the left turns to the second and last page, dragging to the right goes back.
    // Done has to vanish again on the way back, so it depends on the page shown and not on having
    // seen the last one.
    m_Game.Drag(Vec2(400, 480), Vec2(100, 480));
    Look("guide-story-end");
    m_Game.Drag(Vec2(100, 480), Vec2(400, 480));
    m_Game.Wait(1);
    EXPECT_FALSE(m_Game.IsShown("SPRITE_BROWSE_SLIDE_WINDOW/Done"));
    m_Game.Drag(Vec2(400, 480), Vec2(100, 480));
    m_Game.Wait(1);
    m_Game.Tap("SPRITE_BROWSE_SLIDE_WINDOW/Done");
    FinishGuide();

    Run("- SpriteBrowse: { SpriteList: [guide/hand, guide/arrow], AutoNextPagePeriod: 1, ClickProhibition: true, "
        "AutoFinish: true }");
    // Two pages of one second each: after 1.5 seconds the second is still showing, and after 4 the
    // guide must have ended by itself, as taps are prohibited.
    m_Game.Wait(1.5);
    EXPECT_TRUE(Machine().IsRunning());
    m_Game.Wait(2.5);
    EXPECT_FALSE(Machine().IsRunning());
}

TEST_F(GuideWindows, ANoticeCanBeLeftOutForTheRestOfTheDay)
{
    std::string flag = "open@2025-12-30 00:00:00Z";
    // Captures by reference, so changing the flag further down changes the guide that the next
    // call runs.
    const auto isShown = [&] {
        const std::string guide =
            "- TaskSchedule: { Key: '" + flag + "', Value: '" + flag +
            "', Statement: { Notice: { ContentAsset: guide/notice-page, EnableNotShownToday: true "
            "} } }";
        // The guide of the call before may still be running, and the same one has to start from
        // the beginning.
        Machine().Stop();
        Run(guide);
        // A notice that stays away can't be waited for, so both outcomes are read after a fixed
        // second.
        m_Game.Wait(1);
        return m_Game.IsShown("GUIDE_NOTICE_WINDOW");
    };
    EXPECT_TRUE(isShown());
    m_Game.Tap("GUIDE_NOTICE_WINDOW/Close");
    m_Game.WaitUntilGone("GUIDE_NOTICE_WINDOW");
    // Closing alone doesn't silence the notice. It stays away once Check was tapped before
    // closing, and comes back after midnight.
    EXPECT_TRUE(isShown());
    m_Game.Tap("GUIDE_NOTICE_WINDOW/Check");
    Look("guide-notice");
    m_Game.Tap("GUIDE_NOTICE_WINDOW/Close");
    m_Game.WaitUntilGone("GUIDE_NOTICE_WINDOW");
    EXPECT_FALSE(isShown());
    m_Game.SkipPastMidnight();
    EXPECT_TRUE(isShown());

    // The same holds for a flag without a time: checked and closed, the notice stays away.
    flag = "open";
    EXPECT_TRUE(isShown());
    m_Game.Tap("GUIDE_NOTICE_WINDOW/Check");
    m_Game.Tap("GUIDE_NOTICE_WINDOW/Close");
    m_Game.WaitUntilGone("GUIDE_NOTICE_WINDOW");
    EXPECT_FALSE(isShown());
}

TEST_F(GuideWindows, ControlsAreExplainedLockedAndPressed)
{
    Run("- ObjectOperation: { Finder: PageBar/Shop, ExtraFinders: [PageBar/Cards, PageBar/Shop], "
        "TipStringID: 1600024012, TipArrowCmd: [{ Finder: PageBar/Cards }] }");
    m_Game.WaitFor("GuideArrow");
    Look("guide-tip");
    m_Game.TapAt({270, 300});
    FinishGuide();
    m_Game.Wait(0.1);
    EXPECT_FALSE(m_Game.IsShown("GuideArrow"));

    // Makes one operation that hides another object for as long as the operation lasts.
    const auto hides = [](const std::string& finder, const std::string& hidden) {
        return "{ ObjectOperation: { Finder: " + finder + ", ObjectHandleCmd: [{ Finder: " + hidden +
               ", HandleGameObjectActive: true }] } }";
    };
    Run("- MultiExecutionSimultaneously: { Executions: [" + hides("PageBar/Shop", "Strip/Settings") + ", " +
        hides("PageBar/Cards", "Strip/Gold") + "] }");
    m_Game.WaitUntilGone("Strip/Gold", 1);
    m_Game.Wait(0.5);
    m_Game.TapAt({270, 300});
    FinishGuide();
    // One tap ended both operations, and what they had hidden must be back.
    EXPECT_TRUE(m_Game.IsShown("Strip/Settings") && m_Game.IsShown("Strip/Gold"));

    const Toggle& shop = *ObjectQuery::Find("PageBar/Shop")->Get<Toggle>();
    Run("- AssignCover: { Finder: PageBar/Shop, CoverAsset: guide/lock, Animation: true }");
    FinishGuide();
    Look("guide-lock");
    // The guide that set the cover has already finished, so the lock outlasts it and has to be
    // removed by a guide of its own.
    EXPECT_FALSE(shop.Interactable());
    Run("- RemoveCover: { Finder: PageBar/Shop, Animation: true }\n- TaskPost: { Statement: { "
        "MarkOperation: { Finder: PageBar/Shop } } }");
    m_Game.WaitFor("PageBar/Shop/Hand");
    EXPECT_TRUE(shop.Interactable());
    m_Game.Tap("PageBar/Shop");
    FinishGuide();
    // The toggle being on proves that the tap reached the button itself, now that the cover is
    // gone.
    EXPECT_TRUE(shop.On());

    Run("- ObjectOperation: { Operation: Click, Finder: PageBar/Cards, Handler: { TaskScheduleOverwrite: { Key: Next, "
        "Value: open } } }");
    // For this operation the button is found under Tips, no longer under PageBar, so it is tapped
    // there. The handler's key Next is then stored with the prefix GuideSystem:.
    m_Game.WaitFor("Tips/Cards/Hand");
    m_Game.Tap("Tips/Cards");
    FinishGuide();
    EXPECT_EQ(StoredSettings::Text("GuideSystem:Next"), "open");

    Run("- UserBranch: { StringID: 1600024012, TrueState: { SetCache: { Key: Answer, Value: 1 } }, FalseState: { "
        "SetCache: { Key: Answer, Value: 2 } } }");
    m_Game.WaitForMessage();
    m_Game.Answer(2);
    FinishGuide();
    // The branches store different numbers, so 2 shows that the second answer led to FalseState.
    EXPECT_EQ(KSGameData.GetData<int>("Answer"), 2);
}

TEST_F(GuideWindows, ACardIsScrolledToAndPressed)
{
    EditPlayer([](ServerPlayer& player) { Grant(player, {.Things = {{{"Card", 201220}, 1}}}); });
    m_Game.Tap("PageBar/Cards");
    Run("- CardOperation: { CardFinder: { CardID: 201220 }, Operation: Click }");
    m_Game.WaitFor("Tips/Hand");
    Look("guide-card");
    // The hand is a child of whatever should be pressed, so tapping its parent hits the card
    // without knowing its path.
    m_Game.Tap(*ObjectQuery::Find("Tips/Hand")->Parent());
    FinishGuide();
    EXPECT_FALSE(m_Game.IsShown("Tips/Hand"));
}

TEST_F(GuideWindows, AScenePlaysItsLines)
{
    // The two entries under Steps are put into the window's template as its lines. The window gets
    // the same parent as the lobby and has to be shown by hand, since no guide runs here.
    SceneObject& scene = Instantiate(*Template::Decode(R"(
name: MEETING_WINDOW
template: window/scenario
with:
  Steps:
    children:
      - { Rect: { position: [0, 300] }, ScenarioSay: { StringID: 1600024001 } }
      - { Rect: { position: [0, -300] }, ScenarioSay: { StringID: 1600024012 } }
)",
                                                       "scene"),
                                     UILobby::Instance->Object().Parent());
    scene.Get<UIGenericWindow>()->Show();
    for (int line = 0; line < 2; ++line) {
        m_Game.WaitFor("MEETING_WINDOW/Text");
        Look("guide-scene");
        m_Game.TapAt({270, 480});
        m_Game.Wait(1);
    }
    // One tap per line: the second one leaves no line to show, so the window must have closed.
    EXPECT_FALSE(m_Game.IsShown("MEETING_WINDOW"));
}

} // namespace
