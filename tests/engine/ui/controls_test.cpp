#include "base/format.h"
#include "base/log.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/group.h"
#include "engine/ui/image.h"
#include "engine/ui/pointers.h"
#include "tests/engine/ui/canvas_fixture.h"
#include "tests/expected_errors.h"

namespace {

std::string s_Calls;

// Records the handlers that are called, and runs the test's callback.
class Recorder final : public Component,
                       public OnPointerDown,
                       public OnPointerUp,
                       public OnPointerEnter,
                       public OnPointerExit,
                       public OnDrag,
                       public OnDrop
{
public:
    void PointerDown(PointerEvent&) override { Record("down"); }
    void PointerUp(PointerEvent&) override { Record("up"); }
    void PointerEnter(PointerEvent&) override { Record("enter"); }
    void PointerExit(PointerEvent&) override { Record("exit"); }
    void DragBegin(PointerEvent&) override { Record("begin"); }
    void Drag(PointerEvent& event) override
    {
        Record("drag");
        if (m_InDrag)
            m_InDrag(event);
    }
    void DragEnd(PointerEvent&) override { Record("end"); }
    void Drop(PointerEvent& event) override { Record("got " + event.Dragged->Name()); }

    std::function<void(PointerEvent&)> m_InDrag;

private:
    void Record(const std::string& what) { s_Calls += Object().Name() + " " + what + ", "; }
};
REGISTER_COMPONENT(Recorder, "Recorder");

class ControlsTest : public UITest
{
protected:
    ControlsTest() { s_Calls.clear(); }
    std::string TakeCalls() { return std::exchange(s_Calls, {}); }

    // A button that records its taps.
    void Listen(SceneObject& canvas, const std::string& path)
    {
        SceneObject& object = *canvas.Find(path);
        object.Get<Button>()->OnClick.Add(object, [name = object.Name()] { s_Calls += name + ", "; });
    }
};

} // namespace

TEST_F(ControlsTest, TapsReachWhatLiesInFront)
{
    SceneObject& canvas = Make(R"(
Canvas: {}
children:
  - { name: Back, Rect: { anchor: stretch }, Image: {}, Button: {} }
  - name: Faded
    Group: { Hits: false }
    children: [{ name: Ghost, Rect: { anchor: stretch }, Image: {}, Button: {} }]
  - name: Window
    Rect: { anchor: bottom left, size: [400, 400] }
    Mask: {}
    children:
      - name: Wide
        Rect: { anchor: left, size: [800, 100] }
        Button: {}
        children: [{ name: Icon, Rect: { anchor: stretch }, Image: {} }]
      - { name: Off, Rect: { anchor: top, size: [100, 100] }, Image: {}, Button: { Interactable: false } }
      - { name: Picture, Rect: { anchor: bottom, size: [100, 100] }, Image: { Hits: false } }
)");
    SceneObject& front = Make("Canvas: { Order: 1 }\nchildren: [{ name: Front, Rect: { size: [100, 100] }, Image: {}, "
                              "Button: {} }]");
    for (const char* path : {"Back", "Faded/Ghost", "Window/Wide", "Window/Off"})
        Listen(canvas, path);
    Listen(front, "Front");
    Frame();

    const std::pair<Vec2, const char*> cases[] = {
        {{10, 1590}, "Back, "},  // Through a group that takes no hits.
        {{200, 200}, "Wide, "},  // Through its child image.
        {{500, 200}, "Back, "},  // Beyond the mask.
        {{200, 350}, ""},        // A disabled button swallows the tap.
        {{200, 50}, "Back, "},   // Through an image that takes no hits.
        {{450, 800}, "Front, "}, // On another canvas.
    };
    for (const auto& [place, expected] : cases) {
        Tap(place);
        EXPECT_EQ(TakeCalls(), expected) << place.x << ", " << place.y;
    }

    // Released elsewhere, it is no tap; an object disabled or destroyed since the press gets none either.
    Press({200, 200});
    Release({500, 200});
    Press({200, 200});
    canvas.Find("Window")->Active(false);
    Release({200, 200});
    Press({450, 800});
    Destroy(&front);
    Frame();
    Release({450, 800});
    EXPECT_EQ(TakeCalls(), "");
}

TEST_F(ControlsTest, ASmallButtonIsAlsoHitBesideItsEdges)
{
    SceneObject& canvas = Make(R"(
Canvas: {}
children:
  - name: Row
    Rect: { anchor: bottom left, size: [800, 200] }
    Image: {}
    Button: {}
    children:
      - { name: Info, Rect: { anchor: left, position: [100, 0], size: 40 }, Image: {}, Button: {} }
      - { name: More, Rect: { anchor: left, position: [150, 0], size: 40 }, Image: {}, Button: {} }
  - { name: Next, Rect: { anchor: bottom left, position: [80, 130], size: [80, 70] }, Image: {}, Button: {} }
)");
    for (const char* const path : {"Row", "Row/Info", "Row/More", "Next"})
        Listen(canvas, path);
    Frame();
    const std::pair<Vec2, const char*> taps[] = {{{75, 100}, "Info, "},  {{60, 100}, "Row, "},
                                                 {{144, 100}, "Info, "}, {{146, 100}, "More, "},
                                                 {{120, 125}, "Info, "}, {{120, 135}, "Next, "}};
    for (const auto& [at, tapped] : taps) {
        Tap(at);
        EXPECT_EQ(TakeCalls(), tapped) << at.x << ", " << at.y;
    }
}

TEST_F(ControlsTest, CanvasesInTheWorldAreTappedThroughTheCamera)
{
    Make("name: Camera\nposition: [0, 0, -10]\nCamera: { OrthographicHeight: 16 }");
    SceneObject& panel = Make(R"(
position: [3, 5, 0]
scale: [0.01, 0.01, 0.01]
Rect: { size: [100, 100] }
Canvas: { InWorld: true }
children: [{ name: Sign, Rect: { anchor: stretch }, Image: {}, Button: {} }]
)");
    Listen(panel, "Sign");
    Frame();
    Tap({750, 1300});
    EXPECT_EQ(TakeCalls(), "Sign, ");
    Tap({750, 1200});
    EXPECT_EQ(TakeCalls(), "");
}

TEST_F(ControlsTest, ADoubleClickDoesNotAnswerWhatItHasOpened)
{
    SceneObject& canvas = Make(R"(
Canvas: {}
children:
  - { name: Ask, Image: {}, Button: {} }
  - { name: Answer, active: false, Image: {}, Button: {} }
)");
    Listen(canvas, "Ask");
    Listen(canvas, "Answer");
    canvas.Find("Ask")->Get<Button>()->OnClick.Add(canvas, [&] { canvas.Find("Answer")->Active(true); });
    Frame();
    Tap({450, 800});
    Frames(0.15);
    Tap({455, 800});
    Frames(0.15);
    Tap({450, 805}); // Some click thrice.
    EXPECT_EQ(TakeCalls(), "Ask, ");
    Frames(0.4);
    for (int quickly = 0; quickly < 3; ++quickly)
        Tap({450, 800});
    EXPECT_EQ(TakeCalls(), "Answer, Answer, Answer, ");

    canvas.Find("Ask")->Active(false);
    canvas.Find("Answer")->Active(false);
    Frames(0.4);
    Tap({450, 800});
    canvas.Find("Answer")->Active(true); // By itself, where somebody taps already.
    Frame();
    Tap({450, 800});
    EXPECT_EQ(TakeCalls(), "Answer, ");
}

TEST_F(ControlsTest, ADoubleClickDoesNotBuyWhatHasTakenThePlace)
{
    SceneObject& canvas = Make("Canvas: {}\nchildren: [{ name: Buy, Image: {}, Button: {} }]");
    Listen(canvas, "Buy");
    Frame();
    Tap({450, 800});
    Frames(0.1);
    Press({450, 800});
    Pointers& pointers = m_World.Get<Pointers>();
    pointers.ReplacePressed(); // The answer comes during the second press.
    Release({450, 800});
    Tap({450, 800});
    EXPECT_EQ(TakeCalls(), "Buy, ");

    Frames(0.4);
    Press({450, 800});
    pointers.ReplacePressed(); // By an answer to something else.
    Release({450, 800});
    EXPECT_EQ(TakeCalls(), "Buy, ");
}

TEST_F(ControlsTest, WhoeverTapsOnDoesNotBeginWhatCostsSomethingAtOnce)
{
    SceneObject& canvas = Make(R"(
Canvas: {}
children:
  - { name: Battle, Rect: { size: [400, 100] }, Image: {}, Button: { CostsAtOnce: true } }
  - { name: Claim, active: false, Rect: { size: [400, 100] }, Image: {}, Button: {} }
  - { name: Next, Rect: { anchor: stretch }, Image: {}, Button: {} }
  - { name: Cover, active: false, Rect: { anchor: stretch }, Image: {} }
)");
    Listen(canvas, "Battle");
    Listen(canvas, "Claim");
    Listen(canvas, "Next");
    Frame();
    const auto tapOn = [this](int taps) { // With a thumb that wanders.
        for (int tap = 0; tap < taps; ++tap) {
            Frames(0.5);
            Tap({tap % 2 ? 500 : 580, 800});
        }
    };
    tapOn(2);
    canvas.Find("Next")->Active(false);
    Frame();
    tapOn(1);
    Frames(0.5);
    Tap({540, 900}); // Just beside it.
    tapOn(1);
    EXPECT_EQ(TakeCalls(), "Next, Next, ");
    tapOn(2); // He insists.
    EXPECT_EQ(TakeCalls(), "Battle, ");

    canvas.Find("Next")->Active(true);
    Frames(0.8);
    tapOn(1);
    canvas.Find("Next")->Active(false);
    Frame();
    tapOn(2); // Whoever has tapped once does so once too often.
    EXPECT_EQ(TakeCalls(), "Next, Battle, ");

    canvas.Find("Next")->Active(true); // Opened by it, such as a card's new level.
    Frame();
    tapOn(1);
    canvas.Find("Next")->Active(false);
    Frame();
    tapOn(1); // He goes on.
    EXPECT_EQ(TakeCalls(), "Next, Battle, ");

    tapOn(1); // Until it opens something.
    canvas.Find("Next")->Active(true);
    Frame();
    tapOn(1);
    canvas.Find("Next")->Active(false);
    Frame();
    tapOn(1);
    EXPECT_EQ(TakeCalls(), "Battle, Next, ");

    canvas.Find("Next")->Active(true);
    Frame();
    tapOn(1);
    canvas.Find("Next")->Active(false);
    canvas.Find("Claim")->Active(true);
    Frame();
    tapOn(1); // It costs nothing.
    canvas.Find("Claim")->Active(false);
    Frame();
    tapOn(1);
    EXPECT_EQ(TakeCalls(), "Next, Claim, ");
    Frames(0.8); // A pause.
    Tap({540, 800});
    EXPECT_EQ(TakeCalls(), "Battle, ");

    canvas.Find("Cover")->Active(true);
    Frames(0.8);
    tapOn(2); // While it waits for something.
    canvas.Find("Cover")->Active(false);
    Frame();
    tapOn(1);
    EXPECT_EQ(TakeCalls(), "");

    Frames(0.8);
    tapOn(1);
    canvas.Find("Cover")->Active(true);
    Frame();
    tapOn(1); // On the shade of a window that closes.
    canvas.Find("Cover")->Active(false);
    canvas.Find("Next")->Active(true);
    Frame();
    tapOn(1);
    canvas.Find("Next")->Active(false);
    Frame();
    tapOn(1); // One more of the same.
    EXPECT_EQ(TakeCalls(), "Battle, Next, Battle, ");

    Frames(0.8);
    tapOn(1);
    canvas.Find("Cover")->Active(true);
    Frame();
    tapOn(2); // Until the answer comes.
    canvas.Find("Cover")->Active(false);
    Frame();
    tapOn(1);
    EXPECT_EQ(TakeCalls(), "Battle, ");

    Frames(0.8);
    tapOn(1);
    canvas.Find("Battle")->Active(false); // It was in a window, which has closed.
    canvas.Find("Next")->SiblingIndex(0);
    canvas.Find("Next")->Active(true);
    Frame();
    tapOn(1);
    canvas.Find("Battle")->Active(true); // The same window asks about something else.
    Frame();
    tapOn(1);
    EXPECT_EQ(TakeCalls(), "Battle, Next, ");
}

TEST_F(ControlsTest, AButtonMayDestroyItsOwnObject)
{
    SceneObject& canvas = Make("Canvas: {}\nchildren: [{ name: Close, Image: {}, Button: {} }]");
    Button& button = *canvas.Find("Close")->Get<Button>();
    button.OnClick.Add(button, [&] {
        Destroy(&button.Object());
        s_Calls += "closed";
    });
    Frame();
    Tap({450, 800});
    Tap({450, 800});
    EXPECT_EQ(TakeCalls(), "closed");
    EXPECT_EQ(canvas.ChildCount(), 0u);
}

TEST_F(ControlsTest, AHandlerThatThrowsDoesNotAffectOthers)
{
    ExpectError("a fault");
    SceneObject& canvas = Make("Canvas: {}\nchildren: [{ name: Faulty, Image: {}, Button: {} }]");
    Button& button = *canvas.Find("Faulty")->Get<Button>();
    button.OnClick.Add(button, [] { throw std::runtime_error("a fault"); });
    std::string logged;
    const Log::Listening listening([&](Log::Level, std::string_view message) { logged += message; });
    Frame();
    Tap({450, 800});
    EXPECT_EQ(logged, "Button on 'Faulty': a fault");
}

TEST_F(ControlsTest, DragsAreHandedOver)
{
    SceneObject& canvas = Make(R"(
Canvas: {}
children:
  - { name: Card, Rect: { anchor: bottom left, size: [100, 100] }, Image: {}, Recorder: {} }
  - { name: Slot, Rect: { anchor: top right, size: [100, 100] }, Image: {}, Recorder: {} }
  - { name: Copy, Recorder: {} }
)");
    Frame();
    Press({50, 50});
    Move({55, 50}); // Not far enough for a drag.
    EXPECT_EQ(TakeCalls(), "Card enter, Card down, ");
    Move({300, 300});
    EXPECT_EQ(TakeCalls(), "Card exit, Card begin, Card drag, ");
    canvas.Find("Card")->Get<Recorder>()->m_InDrag = [&](PointerEvent& event) { event.Dragged = canvas.Find("Copy"); };
    Move({400, 300});
    EXPECT_EQ(TakeCalls(), "Card drag, Card end, Copy begin, ");
    Move({850, 1550});
    Release({850, 1550});
    EXPECT_EQ(TakeCalls(), "Slot enter, Copy drag, Card up, Slot got Copy, Copy end, ");

    // Removing the dragged object cancels the drag.
    Press({50, 50});
    Move({300, 300});
    Destroy(canvas.Find("Copy"));
    Frame();
    TakeCalls();
    Move({850, 1550});
    Release({850, 1550});
    EXPECT_EQ(TakeCalls(), "Slot enter, Card up, ");
}

TEST_F(ControlsTest, OtherFingersCountOnlyWithMultiTouch)
{
    SceneObject& canvas = Make(R"(
Canvas: {}
children:
  - { name: A, Rect: { anchor: left }, Image: {}, Button: {} }
  - { name: B, Rect: { anchor: right }, Image: {}, Button: {} }
)");
    Listen(canvas, "A");
    Listen(canvas, "B");
    Frame();
    for (const bool multiTouch : {true, false}) {
        m_World.Get<Pointers>().MultiTouch(multiTouch);
        Press({50, 800}, 1);
        Press({850, 800}, 2);
        Release({850, 800}, 2);
        Release({50, 800}, 1);
        EXPECT_EQ(TakeCalls(), multiTouch ? "B, A, " : "A, ");
    }

    // Fingers that were down when it was disabled still get their release.
    m_World.Get<Pointers>().MultiTouch(true);
    Press({50, 800}, 1);
    Press({850, 800}, 2);
    m_World.Get<Pointers>().MultiTouch(false);
    Release({850, 800}, 2);
    Release({50, 800}, 1);
    TakeCalls();
    Press({50, 800}, 1);
    Release({50, 800}, 1);
    EXPECT_EQ(TakeCalls(), "A, ");

    // A press whose end never arrived was no tap.
    Press({50, 800});
    Tap({50, 800});
    EXPECT_EQ(TakeCalls(), "A, ");
}

TEST_F(ControlsTest, ScrollViewsSettleAndShareDrags)
{
    SceneObject& canvas = Make(R"(
Canvas: {}
children:
  - name: List
    Rect: { anchor: stretch }
    ScrollView: { Content: Items }
    Image: {}
    children:
      - name: Items
        Rect: { anchor: stretch top, size: [0, 3200] }
        children:
          - name: Shelf
            Rect: { anchor: stretch top, size: [0, 400] }
            ScrollView: { Content: Goods, Horizontal: true, Vertical: false }
            Image: {}
            children: [{ name: Goods, Rect: { anchor: stretch left, size: [1800, 0] } }]
)");
    ScrollView& list = *canvas.Find("List")->Get<ScrollView>();
    const ScrollView& shelf = *canvas.Find("List/Items/Shelf")->Get<ScrollView>();
    Frame();
    EXPECT_EQ(list.Position().y, 1);

    // Upwards on the shelf, the list moves; sideways, the shelf does.
    const auto drag = [&](Vec2 from, Vec2 way) {
        Press(from);
        for (int i = 1; i <= 10; ++i)
            Move(from + way * (0.1f * static_cast<float>(i)));
        Release(from + way);
    };
    drag({450, 1400}, {-300, 0});
    EXPECT_EQ(list.Position().y, 1);
    EXPECT_GT(shelf.Position().x, 0.2f);
    drag({450, 1400}, {0, 100});
    const float released = list.Position().y;
    EXPECT_LT(released, 0.98f);

    Frames(0.3);
    EXPECT_LT(list.Position().y, released - 0.01f); // It keeps moving by inertia,
    Frames(3);
    const float rest = list.Position().y;
    Frame();
    EXPECT_EQ(list.Position().y, rest); // and comes to rest.

    // Overscrolled, it resists more and more, and springs back exactly.
    Press({450, 100});
    Move({450, 1500});
    Move({450, 100});
    Move({450, -1500});
    EXPECT_GT(list.Position().y, 1);
    EXPECT_LT(list.Position().y, 1.6f);
    Release({450, -1500});
    Frames(2);
    EXPECT_EQ(list.Position().y, 1);

    // The wheel moves the list, too, also from the shelf; with the list off, the shelf.
    const auto turnWheel = [&] {
        m_World.Get<Input>().Add(PointerInput{PointerInput::Phase::Scroll, {225, 100}, {0, -1}});
        Frames(1);
    };
    const float shelfAt = shelf.Position().x;
    turnWheel();
    EXPECT_LT(list.Position().y, 1);
    EXPECT_EQ(shelf.Position().x, shelfAt);
    list.Enabled(false);
    turnWheel();
    EXPECT_GT(shelf.Position().x, shelfAt);
}

TEST_F(ControlsTest, TogglesAndSlidersFollowThePlayer)
{
    SceneObject& canvas = Make(R"(
Canvas: {}
children:
  - name: Tabs
    Rect: { anchor: top left, size: [200, 100] }
    ToggleGroup: {}
    children:
      - name: First
        Rect: { anchor: left }
        Image: {}
        Toggle: { On: true, OnMark: Light }
        children: [{ name: Light, active: false }]
      - { name: Second, Rect: { anchor: right }, Image: {}, Toggle: {} }
  - name: Volume
    Rect: { anchor: bottom, size: [400, 50] }
    Image: {}
    Slider: { Max: 10, WholeNumbers: true, Value: 20, Fill: Bar }
    children: [{ name: Bar, Rect: { anchor: stretch } }]
)");
    Frame();
    ToggleGroup& tabs = *canvas.Find("Tabs")->Get<ToggleGroup>();
    tabs.OnChange.Add(tabs, [](int selected) { s_Calls += Format("{0}, ", selected); });
    const SceneObject& light = *canvas.Find("Tabs/First/Light");
    EXPECT_TRUE(light.Active());
    Tap({150, 1550});
    Tap({150, 1550}); // The one that is on stays on.
    EXPECT_FALSE(light.Active());
    tabs.Select(0);
    EXPECT_TRUE(light.Active());
    EXPECT_EQ(TakeCalls(), "1, 0, ");

    // A window may choose before it shows.
    canvas.Find("Tabs")->Active(false);
    tabs.Select(1);
    canvas.Find("Tabs")->Active(true);
    EXPECT_EQ(tabs.Selected(), 1);
    EXPECT_FALSE(light.Active());
    EXPECT_EQ(TakeCalls(), "");

    Slider& volume = *canvas.Find("Volume")->Get<Slider>();
    EXPECT_EQ(volume.Value(), 10);
    volume.OnChange.Add(volume, [](float value) { s_Calls += Format("{0}, ", value); });
    Tap({350, 25});
    Press({350, 25});
    Move({380, 25});
    Move({900, 400});
    Release({900, 400});
    EXPECT_EQ(TakeCalls(), "3, 10, ");
    Frame();
    EXPECT_EQ(RectTransform::Of(*canvas.Find("Volume/Bar"))->Size().x, 400);
}
