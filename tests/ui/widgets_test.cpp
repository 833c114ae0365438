/*
 * Drives four widgets in a simulated scene: a counting label, a button that repeats while held, a
 * long press and an animated list. Each test builds its objects from a short YAML text, then
 * alternates input with simulated time and checks what the listeners and getters report. A check
 * that follows a call without Frames() in between shows what happens immediately. Many of the
 * durations lie just short of or just past a widget's own delay, so changing one can move a check
 * to the other side of it.
 */
#include "tests/engine/ui/canvas_fixture.h"
#include "ui/scroll_rect_animator.h"
#include "ui/widgets/long_press_detector.h"
#include "ui/widgets/number_tween.h"
#include "ui/widgets/repeat_button.h"

TEST_F(UITest, ANumberCountsToItsEnd)
{
    // Starts inactive, so the first text can be checked before the count runs.
    SceneObject& object = Make("active: false\nchildren: [{ name: Count, Label: {}, NumberTween: {} }]");
    const Label& label = *object.Find("Count")->Get<Label>();
    UINumberTween* tween = UINumberTween::Begin(object, 0, 100, "{0:F0}/200");
    ASSERT_TRUE(tween);
    std::vector<float> shown;
    UINumberTween::Begin1(tween, 0, 100, "{0:F0}/200", [&](float number) { shown.push_back(number); });
    EXPECT_EQ(label.Text(), "0/200");
    object.Active(true);
    Frames(0.5);
    EXPECT_GT(shown.back(), 10);
    EXPECT_LT(shown.back(), 90);
    Frames(0.6);
    EXPECT_EQ(label.Text(), "100/200");
    EXPECT_EQ(shown.back(), 100);

    shown.clear();
    tween->Play(); // The end listeners have been called.
    Frames(1.1);
    EXPECT_TRUE(shown.empty());

    // At its end, one count may begin the next.
    std::string ends;
    UINumberTween::Begin1(tween, 0, 1000, "{0:F0}", [&, tween](float number) {
        // The listener also hears the numbers on the way, so it waits for the end value before it
        // begins the next count.
        if (number < 1000)
            return;
        const auto next = [&](float number) { ends += number < 2000 ? "" : "second"; };
        // This begins a new count on the tween that is still reporting the end of the old one.
        UINumberTween::Begin1(tween, 1000, 2000, "{0:F0}", next)->Play();
        ends += "first ";
    });
    tween->Play();
    Frames(2.2);
    EXPECT_EQ(ends, "first second");
}

TEST_F(UITest, ARepeatButtonClicksWhileItIsHeld)
{
    SceneObject& canvas =
        Make("Canvas: {}\nchildren: [{ name: More, Rect: { size: 200 }, Image: {}, RepeatButton: {} }]");
    auto& button = *canvas.Find("More")->Get<UIRepeatButton>();
    int clicks = 0;
    button.onClick.Add(button, [&] { ++clicks; });
    Frame();
    Press({450, 800}, 1);
    EXPECT_EQ(clicks, 1);
    Press({450, 800}, 2); // A second finger changes nothing.
    Release({450, 800}, 2);
    Frames(0.42);
    EXPECT_EQ(clicks, 1);
    Frames(0.5);
    // 0.92 s after the press: the first click plus the repeats, which start later than 0.42 s,
    // make 4 to 6.
    EXPECT_NEAR(clicks, 5, 1);
    Release({450, 800}, 1);
    clicks = 0;
    Frames(0.5);
    EXPECT_EQ(clicks, 0);
    button.Interactable(false);
    Press({450, 800}, 1);
    EXPECT_EQ(clicks, 0);
    Release({450, 800}, 1);

    button.Interactable(true); // Switched off while it is held, it doesn't stay pressed.
    const Color normal = button.ShownTint();
    Press({450, 800}, 0);
    Frames(0.2);
    EXPECT_NE(button.ShownTint(), normal);
    button.Interactable(false);
    Frames(0.5);
    // The finger lifts while the button is off, and the pressed tint must be gone all the same.
    Release({450, 800}, 0);
    button.Interactable(true);
    Frames(0.2);
    EXPECT_EQ(button.ShownTint(), normal);
}

TEST_F(UITest, ALongPressAndItsReleaseAreRaisedOnce)
{
    SceneObject& canvas = Make("Canvas: {}\nchildren: [{ name: Card, Rect: { size: 200 }, Image: {}, LongPress: {} }]");
    auto& detector = *canvas.Find("Card")->Get<UILongPressDetector>();
    std::string trace;
    detector.OnLongPress.Add(detector, [&] { trace += "held "; });
    detector.OnRelease.Add(detector, [&] { trace += "released "; });
    Frame();
    Press({450, 800});
    Frames(0.8);
    Release({450, 800});
    // A hold of 0.8 s is too short. Had its timer kept running, it would now stand at 1.3 s, past
    // the 1.1 s that suffices below.
    Frames(0.5);
    EXPECT_EQ(trace, "");
    Press({450, 800});
    Frames(1.1);
    EXPECT_EQ(trace, "held ");
    Move({450, 100});
    // The finger has moved 700 from where it went down, and the release is still raised.
    Release({450, 100});
    EXPECT_EQ(trace, "held released ");
}

TEST_F(UITest, AListScrollsToOneOfItsRows)
{
    SceneObject& canvas = Make(R"(
Canvas: {}
children:
  - name: List
    Rect: { size: [600, 1000] }
    Image: {}
    ScrollView: { Content: Long }
    ScrollAnimator: {}
    children:
      - name: Long
        Rect: { anchor: stretch top, size: [0, 3000] }
        children: [{ name: Row, Rect: { anchor: top, position: [0, -1500], size: [600, 100] } }]
)");
    Frame();
    auto& scroll = *canvas.Find("List")->Get<ScrollRectAnimator>();
    const RectTransform& row = *RectTransform::Of(*canvas.Find("List/Long/Row"));
    // Where the row's upper edge lies, in units from the view's.
    const auto top = [&] { return 500 - (row.Object().WorldPosition().y - 400) * 2; };

    scroll.AnimateVerticalTo(row, 0.1f);
    EXPECT_TRUE(scroll.isAnimating());
    Frames(0.34);
    EXPECT_FALSE(scroll.isAnimating());
    EXPECT_NEAR(top(), 0, 0.5);
    scroll.AnimateVerticalTo(row, 0.1f, 0.5f, 0.5f);
    Frames(0.34);
    // Centred: (1000 - 100) * 0.5 = 450.
    EXPECT_NEAR(top(), 450, 0.5);
    scroll.AnimateVerticalToPreferred(row, {20, 20}, 0.1f);
    EXPECT_FALSE(scroll.isAnimating()); // It is already visible.
    // Back at the list's top, the row spans 1500 to 1600 and lies below the 1000 high view.
    canvas.Find("List")->Get<ScrollView>()->Position({0, 1});
    scroll.AnimateVerticalToPreferred(row, {20, 30}, 0.1f);
    Frames(0.34);
    // The row moves only as far as the lower edge, less the margin of 30: 1000 - 100 - 30 = 870.
    EXPECT_NEAR(top(), 870, 0.5);
    scroll.VerticalTo(row);
    // No frame has passed, so this one jumps.
    EXPECT_NEAR(top(), 0, 0.5);

    scroll.AnimateVerticalTo(row, 1, 1, 0);
    Press({450, 800});
    Move({450, 700});
    // A drag takes the list over from the animation.
    EXPECT_FALSE(scroll.isAnimating());
}
