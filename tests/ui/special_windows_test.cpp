/*
 * Checks three special windows: one that springs open, a popup that places itself beside an
 * element, and one with tabs. Each is built from a description as an inactive object and opened
 * through Show. Frames lets the animations pass; where a test looks without it, the change has to
 * be immediate.
 */
#include "tests/ui/windows_test.h"
#include "ui/rect_transform_extensions.h"
#include "ui/windows/tab_window.h"
#include "ui/windows/text_tooltip.h"

using RectTransformExtensions::GetWorldRect;

TEST_F(WindowsTest, AnAnimatedWindowSpringsOpen)
{
    SceneObject& object = Make(R"(
name: Reward
active: false
Rect: { anchor: stretch }
AnimatedWindow: { AnimationRoot: Frame }
children: [{ name: Frame, Rect: {} }]
)");
    auto& window = *object.Get<UIAnimatedWindow>();
    const SceneObject& frame = *object.Find("Frame");
    window.Show();
    EXPECT_FLOAT_EQ(object.Get<Group>()->Alpha(), 1);
    // The frame starts at three quarters of its size and must have reached exactly 1 after 0.56
    // seconds.
    EXPECT_FLOAT_EQ(frame.Scale().x, 0.75f);
    Frames(0.56);
    EXPECT_FLOAT_EQ(frame.Scale().x, 1);

    // Without the fade, Close switches the object off within the call, and SkipFadeIn likewise
    // shows the window at full size at once.
    window.SkipFadeOut = true;
    window.Close();
    EXPECT_FALSE(object.Active());
    window.SkipFadeIn = true;
    window.Show();
    EXPECT_FLOAT_EQ(frame.Scale().x, 1);
    EXPECT_FALSE(window.isAnimating());

    window.SkipFadeOut = false;
    window.Close();
    Frames(0.1);
    // Opened again 0.1 seconds into the closing animation, which must not go on and change the
    // frame's scale.
    window.Show();
    Frames(0.3);
    EXPECT_FLOAT_EQ(frame.Scale().x, 1);
}

TEST_F(WindowsTest, APopupStandsNextToItsElementInsideTheWindow)
{
    SceneObject& object = Make(R"(
name: Popup
active: false
Rect: { anchor: stretch }
Image: {}
PopupWindow: { Frame: Frame, Text: Text, Scale: { Min: 0.5, Max: 1.5 } }
children: [{ name: Frame, Rect: { size: [200, 100] }, children: [{ name: Text, Label: {} }] }]
)",
                               &m_Manager.Object());
    auto& popup = *object.Get<UIMessagePopupWindow>();
    const RectTransform& frame = *RectTransform::Of(*object.Find("Frame"));

    // In pixels; a unit is half a pixel.
    struct
    {
        Vec2 At, Size;
        // The frame is 200 by 100 pixels and is scaled by the element's width / 200, kept within
        // 0.5 and 1.5: a width of 20 gives 0.1, so 0.5 and 50 by 25 units. It stands on the
        // element's upper edge, (800 + 40) / 2 = 420. In the last case that edge is the top of the
        // screen, so the frame hangs below the lower one: 1560 / 2 - 50 = 730.
        Rect Frame;
    } const cases[] = {
        {{450, 800}, {200, 80}, {{175, 420}, {100, 50}}},  // As wide as the element, above its middle.
        {{450, 800}, {20, 80}, {{200, 420}, {50, 25}}},    // Clamped to its minimum size,
        {{450, 800}, {600, 80}, {{150, 420}, {150, 75}}},  // and to its maximum.
        {{40, 800}, {200, 80}, {{0, 420}, {100, 50}}},     // Moved in from the left edge,
        {{450, 1580}, {200, 40}, {{175, 730}, {100, 50}}}, // and below where there is no room above.
    };
    for (const auto& [at, size, expected] : cases) {
        SceneObject& tag = m_World.Create("Tag", &m_Screen);
        RectTransform& element = tag.Add<RectTransform>();
        element.AnchorPreset("bottom left");
        // With this pivot and the anchor above, the position is the element's middle, measured
        // from the lower left corner.
        element.Pivot({0.5f, 0.5f});
        element.AnchoredPosition(at);
        element.SizeDelta(size);
        popup.Show(element, "Here");
        Frames(0.3);
        const Rect place = GetWorldRect(&frame);
        EXPECT_NEAR(place.Min.x, expected.Min.x, 0.01);
        EXPECT_NEAR(place.Min.y, expected.Min.y, 0.01);
        EXPECT_NEAR(place.Size.x, expected.Size.x, 0.01);
        // A tap beside the popup closes it. The wait after it lets the closing end before the next
        // case shows the popup again.
        Tap({450, 100});
        EXPECT_FALSE(popup.isShown());
        Frames(0.3);
    }
}

TEST_F(WindowsTest, TabsShowTheirContent)
{
    SceneObject& object = Make(R"(
name: Guild
active: false
ToggleGroup: {}
TabWindow:
  Tabs:
    - { Toggle: One, Content: First }
    - { Toggle: Two, Content: Second, ScrollBar: Bar, SelectRegion: Mark, Layout: Gap }
children:
  - { name: One, Toggle: { On: true } }
  - { name: Two, Toggle: {} }
  - { name: First, Rect: {} }
  - { name: Second, Rect: {} }
  - { name: Bar }
  - { name: Mark }
  - { name: Gap }
)");
    auto& window = *object.Get<UITabWindow>();
    const auto shown = [&] {
        return std::string(object.Find("First")->Active() ? "1" : "") + (object.Find("Second")->Active() ? "2" : "");
    };
    window.Show();
    EXPECT_EQ(shown(), "1");
    // The bar and the mark belong to the second tab and are switched along with its content.
    EXPECT_FALSE(object.Find("Bar")->Active() || object.Find("Mark")->Active());
    window.Show(1);
    EXPECT_EQ(shown(), "2");
    EXPECT_TRUE(object.Find("Bar")->Active() && object.Find("Mark")->Active());
    // Hides the tab that is open: its toggle, content and layout gap go, and no other tab opens in
    // its place.
    window.HideTab(1, true);
    EXPECT_FALSE(object.Find("Gap")->Active());
    EXPECT_EQ(shown(), "");
    EXPECT_FALSE(object.Find("Two")->Active());
    // Numbers just outside the two tabs, -1 and 2, must change nothing. Showing tab 7 likewise
    // opens no content.
    window.HideTab(-1, true);
    window.HideTab(2, true);
    EXPECT_TRUE(object.Find("One")->Active());
    window.Show(7);
    EXPECT_EQ(shown(), "");
}
