/*
 * Checks small interface parts one at a time: a slider toggle, switching by state and by time,
 * lending an object to another parent, event listeners, long presses and a panel. Each test builds
 * its objects from a short description through Add, then acts on them by taps or calls and reads
 * the result.
 */
#include "kit/user_data.h"
#include "tests/expected_errors.h"
#include "tests/ui/windows_test.h"
#include "ui/widgets/event_listener.h"
#include "ui/widgets/slider_toggle.h"
#include "ui/widgets/state_activator.h"
#include "ui/widgets/transform_restorable.h"
#include "ui/windows/animated_panel.h"

namespace {

class SmallWidgets : public WindowsTest
{
protected:
    SceneObject& Add(const std::string& yaml)
    {
        SceneObject& object = Make(yaml, &m_Screen);
        // Lets the new parts start and be laid out before a test touches them.
        Frame();
        return object;
    }
};

} // namespace

TEST_F(SmallWidgets, ASliderTogglesKnobFollowsItsState)
{
    SceneObject& track = Add(R"(
name: Track
Rect: { size: [200, 40] }
SliderToggle: { Knob: Knob, PullIn: 20 }
children: [{ name: Knob, Rect: { size: 40 }, Image: {}, Button: { OnClick: Track.Toggle } }]
)");
    UISliderToggle& toggle = *track.Get<UISliderToggle>();
    std::vector<bool> changes;
    toggle.OnValueChanged.Add(toggle, [&](bool on) { changes.push_back(on); });
    // The knob itself is the button and starts on the off side, 80 left of the middle, so the tap
    // has to go there.
    Tap({450 - 80, 800});
    EXPECT_EQ(RectTransform::Of(track.Child(0))->AnchoredPosition().x, 80);
    // A change made by code moves the knob too but is not reported: the list below still holds
    // just the tap's true.
    toggle.IsOn(false);
    EXPECT_EQ(RectTransform::Of(track.Child(0))->AnchoredPosition().x, -80);
    EXPECT_EQ(changes, std::vector{true});

    // Has to come before Add, which causes the error: this toggle has no knob.
    ExpectError("Unexpected hierarchy.");
    Add("SliderToggle: {}");
}

TEST_F(SmallWidgets, ObjectsAreSwitchedByStateAndByTime)
{
    SceneObject& lamp = Add(R"(
StateActivator: { States: [{ Name: Go, Targets: [Green] }, { Name: Stop, Targets: [Red] }] }
children: [{ name: Green, active: false, TimedDisable: { LifeSeconds: 1 } }, { name: Red }, { name: Now, TimedDisable: {} }]
)");
    EXPECT_FALSE(lamp.Find("Now")->Active());
    // The second round asks for the state that is already set. It must switch Green on again, and
    // its 1 second must start afresh.
    for (int round = 0; round < 2; ++round) {
        lamp.Get<KSStateActivator>()->ChangeState("Go");
        Frames(0.9);
        EXPECT_TRUE(lamp.Find("Green")->Active());
        EXPECT_FALSE(lamp.Find("Red")->Active());
        Frames(0.2);
        EXPECT_FALSE(lamp.Find("Green")->Active());
    }
}

TEST_F(SmallWidgets, AReparentedObjectIsRestored)
{
    SceneObject& home = Add("Rect: { position: [100, 0] }\nchildren: [{ Rect: { position: [5, 6] } }, { Rect: {} }]");
    SceneObject& front = Add("Rect: { position: [-200, 50] }\nscale: 2");
    SceneObject& lent = home.Child(0);
    const Vec3 place = lent.WorldPosition();
    // The new parent is moved and has twice the scale, so keeping the place on the screen means
    // changing the local values. Restoring must bring back the scale of 1 and the place before the
    // sibling, and the helper removes itself.
    lent.Add<TransformRestorable>().StoreAndSetParent(front);
    Frame();
    EXPECT_EQ(lent.WorldPosition(), place);
    lent.Get<TransformRestorable>()->RestoreAndDestroy();
    Frame();
    EXPECT_EQ(&home.Child(0), &lent);
    EXPECT_EQ(lent.WorldPosition(), place);
    EXPECT_EQ(lent.Scale(), Vec3(1));
    EXPECT_FALSE(lent.Get<TransformRestorable>());
}

TEST_F(SmallWidgets, AListenerMayClearItselfAndALongPressLeavesItsFlag)
{
    SceneObject& area = Add("Rect: {}\nImage: {}\nLongPress: { CacheKey: Held }");
    int clicks = 0;
    UIEventListener::Get(area).onClick = [&clicks](SceneObject& object) {
        // Clears the handler while it runs. The line after it still uses the capture, so the
        // listener has to keep the function alive until the call returns.
        UIEventListener::Get(object).Clear();
        ++clicks;
    };
    Press({450, 800});
    // Held for over a second, which sets the flag; it stays after the release and the next tap
    // removes it.
    Frames(1.1);
    Release({450, 800});
    EXPECT_EQ(KSGameData.GetData<int>("Held"), 1);
    Tap({450, 800});
    EXPECT_FALSE(KSGameData.HasData("Held"));
    EXPECT_EQ(clicks, 1);
}

TEST_F(SmallWidgets, WhatWasPressedIsSelectedUntilAPressElsewhere)
{
    UIEventListener& listener = UIEventListener::Get(Add("Rect: {}\nImage: {}"));
    int selections = 0, updates = 0;
    listener.onSelect = [&](SceneObject&) { ++selections; };
    listener.onUpdateSelect = [&](SceneObject&) { ++updates; };
    Frame();
    Tap({450, 800});
    Tap({450, 800});
    // A press elsewhere ends the selection, so this tap adds no updates. The second tap on the
    // same object did not select it anew.
    Tap({10, 10});
    EXPECT_EQ(selections, 1);
    EXPECT_EQ(updates, 4); // One for each frame of the first two taps.
}

TEST_F(SmallWidgets, APanelStaysActiveWhileHiddenIfSoConfigured)
{
    for (const bool inactiveOnHide : {true, false}) {
        // Doubled braces stand for single ones in the result; {0} takes the flag.
        SceneObject& object =
            Add(Format("Rect: {{}}\nAnimatedPanel: {{ InactiveOnHide: {0} }}", inactiveOnHide ? "true" : "false"));
        UIAnimatedPanel& panel = *object.Get<UIAnimatedPanel>();
        panel.Show();
        Frames(1);
        panel.Close();
        Frames(1);
        EXPECT_FALSE(panel.isShown());
        // Hidden either way; the setting decides whether the object is switched off as well.
        EXPECT_EQ(object.Active(), !inactiveOnHide);
    }
}
