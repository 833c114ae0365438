/*
 * Checks how the window manager stacks windows: which ones stay visible, where the mask lies, and
 * what happens as windows close, are destroyed or are loaded by name. The tests open and close
 * windows directly and read the result from the windows, the manager and the order of the
 * manager's children. A window's shown state changes at once, while its object stays active until
 * the closing animation has run. That is why isShown() is checked immediately, but Active() after
 * some frames.
 */
#include "tests/expected_errors.h"
#include "tests/ui/windows_test.h"

namespace {

// Stands for whatever opened a window. It records its calls in order, so a missing or a repeated
// one shows up in the text.
class Page final : public Component, public IGenericWindowHandler
{
public:
    void OnEnterBackground() override { Calls += "back "; }
    void OnAssignForeground() override { Calls += "front "; }
    std::string Calls;
};

using S = WindowStyles;

} // namespace

TEST_F(WindowsTest, StylesDecideWhichWindowGoesToTheBackground)
{
    struct
    {
        // The window opened first, and the one opened over it. Order matters: an overlay gives way
        // to a full-screen window, but a full-screen window stays shown under an overlay.
        S Below, Above;
        bool StaysShown;
    } const cases[] = {
        {S::Overlay, S::Overlay, false},   {S::Overlay, S::FullScreen, false},    {S::Overlay, S::Master, false},
        {S::Overlay, S::Loader, false},    {S::Overlay, S::SubMenu, true},        {S::Overlay, S::AlwaysTop, true},
        {S::FullScreen, S::Overlay, true}, {S::FullScreen, S::FullScreen, false}, {S::Master, S::FullScreen, true},
        {S::SubMenu, S::Overlay, false},
    };
    for (const auto& [below, above, staysShown] : cases) {
        SCOPED_TRACE(NameOf(below) + " under " + NameOf(above));
        UIGenericWindow &first = Window(below), &second = Window(above);
        first.Show();
        second.Show();
        EXPECT_EQ(first.isShown(), staysShown);
        EXPECT_TRUE(second.isShown());
        // Long enough for the closing animation to end and switch the object off.
        Frames(0.5);
        EXPECT_EQ(first.Object().Active(), staysShown);

        second.Close();
        EXPECT_TRUE(first.isShown());
        first.Close();
        Frames(0.5);
        EXPECT_FALSE(first.Object().Active());
        // Each case must leave the stack empty, or its windows would affect the next one.
        EXPECT_EQ(m_Manager.Count(), 0);
    }
}

TEST_F(WindowsTest, TheLastOpenedLiesInFront)
{
    UIGenericWindow &hint = Window(S::AlwaysTop, "Hint"), &a = Window(S::FullScreen, "A"), &b = Window(S::Overlay, "B");
    hint.Show();
    a.Show();
    b.Show();
    EXPECT_EQ(Order(), "A Mask B Hint");
    a.Show(); // From the middle of the stack to its top; never above an always-on-top window.
    // B goes to the background here, but no frame has passed, so its object is still active and
    // listed. The mask stays behind B, the only overlay.
    EXPECT_EQ(Order(), "Mask B A Hint");
    EXPECT_EQ(m_Manager.TopWindow(), &a);
    EXPECT_EQ(m_Manager.BottomWindow(), &b);
    // The hint counts neither as the top window nor towards the number of windows.
    EXPECT_EQ(m_Manager.Count(), 2);
    a.Show();
    EXPECT_TRUE(a.isShown());

    UIWindowManager::PopAllWindows();
    b.Show();
    // A was closed a moment ago and is listed only because its animation hasn't run yet.
    EXPECT_EQ(Order(), "A Mask B Hint");
    EXPECT_TRUE(hint.isShown());
}

TEST_F(WindowsTest, ClosingFromTheMiddleBringsNothingForward)
{
    Page& page = m_World.Create("Page").Add<Page>();
    UIGenericWindow &a = Window(S::Overlay), &b = Window(S::Overlay), &c = Window(S::Overlay);
    a.Show();
    b.Show(&page);
    c.Show();
    b.Close();
    // C still covers A, so closing B changes nothing for A or for the page.
    EXPECT_FALSE(a.isShown());
    EXPECT_EQ(page.Calls, "back ");
    c.Close();
    EXPECT_TRUE(a.isShown());

    b.Show(&page);
    b.Close();
    // The second time B closes as the top window, so the page is called to the front. The first
    // round added only "back ".
    EXPECT_EQ(page.Calls, "back back front ");
}

TEST_F(WindowsTest, TheMaskDimsWhatLiesBehindTheForemostOverlay)
{
    UIGenericWindow &a = Window(S::FullScreen, "A"), &b = Window(S::Overlay, "B"), &c = Window(S::SubMenu, "C");
    a.Show();
    EXPECT_FALSE(m_Mask.Object().Active());
    b.Show();
    c.Show();
    // The mask goes behind B, not C: a submenu doesn't draw it forward.
    EXPECT_EQ(Order(), "A Mask B C");
    Frames(0.46);
    // The fade to 0.9 takes about half a second: not yet done at 0.46 s, done at 0.56 s.
    EXPECT_LT(m_Mask.Tint().A, 0.9f);
    Frames(0.1);
    EXPECT_FLOAT_EQ(m_Mask.Tint().A, 0.9f);

    b.Close(); // Reversed half-way, it takes half the time.
    Frames(0.08);
    const float left = m_Mask.Tint().A;
    b.Show();
    // The rest of the fade takes its share of the 0.5 s, with 0.04 s to spare. With 0.72 left,
    // that is 0.18 / 0.9 * 0.5 + 0.04 = 0.14 s.
    Frames((0.9 - left) / 0.9 * 0.5 + 0.04);
    EXPECT_FLOAT_EQ(m_Mask.Tint().A, 0.9f);

    UIWindowManager::PopAllWindows(); // Nothing is left to lie behind.
    Frames(0.56);
    EXPECT_FALSE(m_Mask.Object().Active());

    b.Show();
    m_Manager.maskEnabled(false);
    // Unlike opening and closing, this switch acts without a fade.
    EXPECT_FALSE(m_Mask.Object().Active());
    m_Manager.maskEnabled(true);
    EXPECT_TRUE(m_Mask.Object().Active());
}

TEST_F(WindowsTest, AnOpenWindowThatIsDestroyedGivesWay)
{
    UIGenericWindow& below = Window(S::Master, "Below");
    UIGenericWindow& a = Window(S::Overlay, "A");
    UIGenericWindow& b = Window(S::Overlay, "B");
    below.Show();
    a.Show();
    b.Show();
    Frames(0.6);
    // A has fully gone to the background, so it must be brought back when B is destroyed, without
    // any call to Close().
    EXPECT_FALSE(a.isDisplayed());
    Destroy(&b.Object());
    Frame();
    EXPECT_TRUE(a.isShown());
    Destroy(&a.Object());
    Frames(0.6);
    EXPECT_FALSE(m_Mask.Object().Active());
    EXPECT_EQ(m_Manager.TopWindow(), &below);
}

TEST_F(WindowsTest, WindowsOpenAndCloseWhileTheGameIsPaused)
{
    // With the time scale at zero, the animations can finish only if they run on unscaled time.
    Time::Scale(0);
    UIGenericWindow& window = Window(S::Overlay);
    window.Show();
    const Group& look = *window.Object().Get<Group>();
    EXPECT_TRUE(window.isAnimating());
    Frames(0.4);
    EXPECT_FLOAT_EQ(look.Alpha(), 1);
    EXPECT_FALSE(window.isAnimating());

    window.Close();
    EXPECT_FALSE(look.Hits()); // Taps pass through immediately.
    Frame();
    window.Show(); // It reverses mid-animation.
    Frames(0.4);
    EXPECT_TRUE(window.isShown());
    EXPECT_FLOAT_EQ(look.Alpha(), 1);
}

TEST_F(WindowsTest, TheMapIsCulledBehindAWindowThatCoversIt)
{
    Camera& camera = m_World.Create("Camera").Add<Camera>();
    UIGenericWindow& window = Window(S::FullScreen, "Cover", "HidesMap: true");
    // Sets the camera's usual mask, which the checks below compare against.
    KSTownCullingByPagedRect::SetMainCameraCullingMask();
    const std::uint32_t town = camera.Mask;
    window.Show();
    Frames(0.2);
    // While the window is still opening, the map can be seen behind it and must keep being drawn.
    EXPECT_EQ(camera.Mask, town);
    Frames(0.6);
    EXPECT_NE(camera.Mask, town);
    window.Close();
    // The map returns at once, before the closing animation lets it show through.
    EXPECT_EQ(camera.Mask, town);
}

TEST_F(WindowsTest, WindowsAreLoadedOnceByName)
{
    ExpectError("is no window");
    const MemoryContent content({{"templates/resource/window/SETTINGS.yaml", "Window: {}"},
                                 {"templates/resource/window/PICTURE.yaml", "Image: {}"}});
    UIGenericWindow* window = UIWindowManager::LoadWindow("SETTINGS");
    ASSERT_TRUE(window);
    EXPECT_FALSE(window->Object().Active());
    EXPECT_EQ(UIWindowManager::FindWindow("SETTINGS"), window);
    window->Show();
    // The window is already loaded, so the result is there without a frame passing, and the open
    // window stays open.
    EXPECT_EQ(UIWindowManager::LoadWindowAsync("SETTINGS")->result(), window);
    EXPECT_TRUE(window->isShown());
    EXPECT_EQ(UIWindowManager::LoadWindow("SETTINGS"), window); // Closed, as when it was new.
    EXPECT_EQ(m_Manager.Count(), 0);
    // The file exists but its root has no window component, which gives null and the error
    // expected above.
    EXPECT_FALSE(UIWindowManager::LoadWindow("PICTURE"));
    ExpectError("the content has no templates/resource/window/NOWHERE.yaml");
    EXPECT_FALSE(UIWindowManager::LoadWindow("NOWHERE"));
}

TEST_F(WindowsTest, AnAsyncLoadShowsAMessageUntilItIsDone)
{
    const MemoryContent content(MemoryContent::Files{{"templates/resource/window/SETTINGS.yaml", "Window: {}"}});
    const auto first = UIWindowManager::LoadWindowAsync("SETTINGS"),
               second = UIWindowManager::LoadWindowAsync("SETTINGS");
    ExpectError("the content has no templates/resource/window/NOWHERE.yaml");
    const auto missing = UIWindowManager::LoadWindowAsync("NOWHERE");
    // One message covers all three loads, and goes away although one of them fails.
    EXPECT_TRUE(m_Message.isShown());
    Frames(0.2);
    EXPECT_FALSE(m_Message.isShown());
    EXPECT_TRUE(first->result());
    // Two loads of the same name end in the same window, not in two copies.
    EXPECT_EQ(first->result(), second->result());
    EXPECT_TRUE(missing->isDone());
    EXPECT_TRUE(missing->error());
    EXPECT_FALSE(missing->result());
}
