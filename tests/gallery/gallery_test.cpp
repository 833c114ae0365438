// Goes through the gallery as a player does, with the content that was packed with the build.
#include "base/log.h"
#include "engine/animation/animator.h"
#include "engine/core/input.h"
#include "engine/core/templates.h"
#include "engine/graphics/screen.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/text/label.h"
#include "ui/create_ui.h"
#include "ui/windows/ui_message.h"
#include "ui/windows/ui_window_manager.h"

#include <gtest/gtest.h>

namespace {

// Each test has a world, a clock and a gallery of its own, and time passes only through Wait. Taps
// are given as pixels on the screen, so they have to hit an object where it is shown.
class GalleryTest : public testing::Test
{
protected:
    static void SetUpTestSuite() { Content::MountShipped(); }

    GalleryTest()
    {
        // Fixed before the interface is made, because the tests also point at plain pixels: x =
        // 225 is the middle of this width.
        Screen::Size({450, 800});
        CreateUI();
        m_Gallery = Instantiate(*LoadAsset<Template>("gallery"));
        Wait(0.1);
    }
    // Runs before the members are destroyed, so it judges what was logged up to the end of the
    // test body.
    ~GalleryTest() override { EXPECT_EQ(m_Errors, ""); }

    // Runs a frame for every 0.02 s of the manual clock, without waiting for real time. Any
    // duration above zero gives at least one frame, so Wait(0.02) is a single one.
    void Wait(double seconds)
    {
        for (double time = 0; time < seconds; time += 0.02) {
            m_Clock.Advance(0.02);
            m_World.Frame();
        }
    }

    // The path must exist, as the result of Find is followed unchecked. Page("Cards/Front") looks
    // for "Screen/Content/Cards/Front".
    SceneObject& At(const std::string& path) { return *m_Gallery->Find("Screen/" + path); }
    SceneObject& Page(const std::string& path) { return At("Content/" + path); }

    // The middle of an object, in pixels from the upper left corner of the screen.
    static Vec2 PlaceOf(const SceneObject& object)
    {
        // The world's y points up and the pointer's points down: on this screen of 800 pixels, a y
        // of 600 becomes 200.
        const Vec3 place = object.ToWorld() * Vec4(RectTransform::Of(object)->Area().Center(), 0, 1);
        return {place.x, Screen::Size().y - place.y};
    }
    // Each event gets a frame to itself, so the press has been handled before the release arrives.
    void Point(PointerInput::Phase what, Vec2 at)
    {
        m_World.Get<Input>().Add(PointerInput{what, at});
        Wait(0.02);
    }
    void Tap(const SceneObject& object)
    {
        Point(PointerInput::Phase::Down, PlaceOf(object));
        Point(PointerInput::Phase::Up, PlaceOf(object));
    }
    void Drag(Vec2 from, Vec2 to)
    {
        // Moves in three steps, the last of them exactly at the target. From x = 300 to 120 they
        // are at 246, 192 and 120.
        Point(PointerInput::Phase::Down, from);
        for (const float part : {0.3f, 0.6f, 1.0f})
            Point(PointerInput::Phase::Move, from + (to - from) * part);
        Point(PointerInput::Phase::Up, to);
    }
    void GoTo(const SceneObject& page)
    {
        // A tab belongs to the page with the same index among its siblings; the half second lets
        // the change of pages finish.
        Tap(At("Tabs").Child(page.SiblingIndex()));
        Wait(0.5);
    }

    // Declared before the listener and the world, so it is destroyed after them: an error logged
    // while the world goes down still has a string to go to.
    std::string m_Errors;
    Log::Listening m_Listening{[this](Log::Level level, std::string_view message) {
        if (level == Log::Level::Error)
            m_Errors += std::string(message) + "\n";
    }};
    ManualClock m_Clock;
    World m_World{m_Clock};
    Ref<SceneObject> m_Gallery;
};

} // namespace

TEST_F(GalleryTest, EveryTabShowsItsPage)
{
    const SceneObject& pages = At("Content");
    // Stops here if the numbers differ, since GoTo finds the tab by the index of the page.
    ASSERT_EQ(pages.ChildCount(), At("Tabs").ChildCount());
    // The index is unsigned, so it is compared before it is lowered: three pages give 2, 1, 0 and
    // then the loop ends.
    for (std::size_t tab = pages.ChildCount(); tab-- > 0;) {
        GoTo(pages.Child(tab));
        for (std::size_t page = 0; page < pages.ChildCount(); ++page)
            EXPECT_EQ(pages.Child(page).Active(), page == tab);
    }
}

TEST_F(GalleryTest, AliensTurnWithTheFingerAndAttackWhenTapped)
{
    const SceneObject& view = Page("Aliens/View");
    Drag({300, 300}, {120, 300});
    Wait(1);
    EXPECT_EQ(Page("Aliens/Panel/Name").Get<Label>()->Text(), "Scorch");
    EXPECT_EQ(Page("Aliens/Panel/Races").Get<ToggleGroup>()->Selected(), 1);

    Point(PointerInput::Phase::Down, {225, 200});
    Point(PointerInput::Phase::Up, {225, 200});
    const Animator& scorch = *view.Find("Scene/Disc/Scorch")->Get<Animator>();
    EXPECT_EQ(scorch.State(), "Attack");
    // Without further input, the attack has to end by itself.
    Wait(2);
    EXPECT_EQ(scorch.State(), "Idle");
}

TEST_F(GalleryTest, CardsComeToTheFrontAndStayInTheDeck)
{
    GoTo(Page("Cards"));
    const SceneObject& card = Page("Cards/Grid/Scorch");
    const SceneObject& front = Page("Cards/Front");
    // The front may have children of its own, so only the difference counts.
    const std::size_t before = front.ChildCount();
    Tap(card);
    Wait(0.6);
    EXPECT_TRUE(front.Active());
    EXPECT_EQ(front.ChildCount(), before + 1);
    Tap(At("Tabs").Child(0)); // Lies behind it: the tap closes the card.
    Wait(0.6);
    EXPECT_FALSE(front.Active());
    EXPECT_EQ(front.ChildCount(), before);

    const SceneObject& slot = Page("Cards/Deck/Slots").Child(3);
    EXPECT_FALSE(slot.Find("Scorch"));
    // Checked right after the release: the drop must be done within that frame.
    Drag(PlaceOf(card), PlaceOf(slot));
    EXPECT_TRUE(slot.Find("Scorch"));
    EXPECT_EQ(Page("Cards/Hand").ChildCount(), 0u);
}

TEST_F(GalleryTest, AChestThatIsLeftHalfOpenOpensAgain)
{
    const SceneObject& page = Page("Effects");
    GoTo(page);
    const std::size_t before = page.ChildCount();
    Tap(*page.Find("Chest"));
    // Long enough for the chest to have added objects to the page, which must be gone when the
    // player comes back.
    Wait(0.7);
    EXPECT_GT(page.ChildCount(), before);
    GoTo(Page("Aliens"));
    GoTo(page);
    EXPECT_EQ(page.ChildCount(), before);

    Tap(*page.Find("Chest"));
    Tap(*page.Find("Chest")); // Changes nothing: it opens already.
    Wait(4);
    // Read after the broken off opening, the full one and the extra tap, so whatever they add too
    // much shows up here.
    EXPECT_EQ(page.Find("Counter/Count")->Get<Label>()->Text(), "155");
}

TEST_F(GalleryTest, WindowsOpenAndQuestionsGetTheirAnswer)
{
    GoTo(Page("Windows"));
    Tap(Page("Windows/Sections/Open").Child(1).Child(0));
    Wait(0.6);
    const SceneObject& window = UIWindowManager::Instance->TopWindow()->Object();
    Tap(*window.Find("Window/Close"));
    // The window no longer counts as soon as its button is tapped. The wait comes only afterwards,
    // so that nothing covers the next tap.
    EXPECT_EQ(UIWindowManager::Instance->Count(), 0);
    Wait(0.6);

    Tap(Page("Windows/Sections/Say").Child(2).Child(1));
    Wait(0.4);
    // The same object is asked again after closing: the bubble is hidden then, not destroyed.
    const SceneObject& bubble = *UIWindowManager::FindWindow("Bubble")->Object().Find("Frame");
    EXPECT_TRUE(bubble.ActiveInTree());
    Point(PointerInput::Phase::Down, {1, 1}); // A tap anywhere closes it.
    Point(PointerInput::Phase::Up, {1, 1});
    Wait(0.4);
    EXPECT_FALSE(bubble.ActiveInTree());

    const UIMessage& box = *UIMessage::Instance;
    Tap(Page("Windows/Sections/Say").Child(1).Child(0));
    Wait(0.4);
    Tap(*box.Object().Find("Dialog/Frame/Buttons/Second"));
    Wait(0.1);
    EXPECT_TRUE(box.isShown()); // There is more to say about it.
    Tap(*box.Object().Find("Dialog/Frame/Buttons/First"));
    EXPECT_FALSE(box.isShown());
}
