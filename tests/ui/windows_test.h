// The UI framework's test fixture: a canvas with the window stack and the message box, as the game has them.
#pragma once

#include "kit/coroutines.h"
#include "tests/engine/core/memory_content.h"
#include "tests/engine/ui/canvas_fixture.h"
#include "ui/town_culling.h"
#include "ui/windows/message_box.h"
#include "ui/windows/window_manager.h"

// Members are initialised in the order of their declaration, and the last three depend on the
// scene that m_Screen builds. Moving them above it would dereference instances that don't exist
// yet.
class WindowsTest : public UITest
{
protected:
    // Uses the style's value as an index, so the enumerators must count up from zero without gaps.
    static std::string NameOf(WindowStyles style) { return std::string(Names(style)[static_cast<int>(style)]); }

    UIGenericWindow& Window(WindowStyles style, const std::string& name = "Window", const std::string& fields = "")
    {
        // The window becomes a child of the manager's object and starts inactive, so a test has to
        // call Show(). Extra fields join the style in the same braces: "HidesMap: true" gives
        // "Window: { Style: ..., HidesMap: true }".
        return *Make("name: " + name + "\nactive: false\nRect: { anchor: stretch }\nWindow: { Style: " + NameOf(style) +
                         (fields.empty() ? "" : ", " + fields) + " }",
                     &m_Manager.Object())
                    .Get<UIGenericWindow>();
    }

    // The names of the visible windows, back to front.
    std::string Order() const
    {
        std::string names;
        // Later children lie in front. The mask is listed too, and so is a window that is still
        // fading out, since its object is active until the end.
        for (std::size_t i = 0; i < m_Manager.Object().ChildCount(); ++i)
            if (const SceneObject& child = m_Manager.Object().Child(i); child.Active())
                names += (names.empty() ? "" : " ") + child.Name();
        return names;
    }

    KESTOVA::Coroutines::CoroutineManager& m_Tasks =
        m_World.Create("Tasks").Add<KESTOVA::Coroutines::CoroutineManager>();
    // The mask is a sibling of the windows, so it can be moved between them. The message comes
    // after the whole window stack and thus lies in front of it. Its dialog, hint and progress
    // start inactive, so nothing of it shows until it is used.
    SceneObject& m_Screen = Make(R"(
name: Screen
Canvas: {}
children:
  - name: Windows
    Rect: { anchor: stretch }
    WindowManager: { Root: Windows, Mask: Mask }
    children: [{ name: Mask, Rect: { anchor: stretch }, Image: {} }]
  - name: Message
    Rect: { anchor: stretch }
    Message:
      Dialog: Dialog
      Content: Text
      Buttons: [{ Button: First, Caption: First/Caption }, { Button: Second, Caption: Second/Caption }]
      Hint: Hint
      HintText: Hint
      HintCurve: { 0: 0, 0.1: 1, 0.9: 1, 1: 0 }
      Progress: Progress
      ProgressFill: Fill
      ProgressText: ProgressText
    children:
      - name: Dialog
        active: false
        Rect: { anchor: stretch }
        Group: { Alpha: 0 }
        FixedWindow: { Frame: Frame }
        children:
          - name: Frame
            Rect: { position: [0, -100], size: 400 }
            children:
              - { name: Text, Label: {} }
              - { name: First, Rect: { position: [-100, 0] }, Image: {}, Button: {}, children: [{ name: Caption, Label: {} }] }
              - { name: Second, Rect: { position: [100, 0] }, Image: {}, Button: {}, children: [{ name: Caption, Label: {} }] }
      - { name: Hint, active: false, Group: {}, Label: {} }
      - name: Progress
        active: false
        children: [{ name: Fill, Rect: {} }, { name: ProgressText, Label: {} }]
)");
    UIWindowManager& m_Manager = *UIWindowManager::Instance;
    Image& m_Mask = *m_Manager.Object().Find("Mask")->Get<Image>();
    UIMessage& m_Message = *UIMessage::Instance;
};
