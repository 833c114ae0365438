// The UI framework: windows and their stack, the message box, and widgets. This file has the base class of every
// window.
#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/group.h"
#include "engine/ui/text/label.h"
#include "kit/coroutines.h"

// How a window takes part in the stack of UIWindowManager.
enum class WindowStyles
{
    Overlay,    // A dialog: the background is dimmed.
    FullScreen, // Stays visible behind any window except another full-screen one.
    SubMenu,    // Leaves the window behind it in the foreground.
    AlwaysTop,  // Not in the stack, but above all of it.
    Master,     // Never goes to the background for another window.
    Loader      // Like an overlay, but nothing is dimmed.
};
inline EnumNames Names(WindowStyles) { return {"Overlay", "FullScreen", "SubMenu", "AlwaysTop", "Master", "Loader"}; }

// A component that opens a window and goes to the background while that is in front.
struct IGenericWindowHandler
{
    virtual ~IGenericWindowHandler() = default;
    virtual void OnEnterBackground() = 0;
    virtual void OnAssignForeground() = 0;
};

// A window is closed until it is shown; then it fades in, and out again when it closes. While it fades out, taps pass
// through it. Overrides call the base method first.
class UIGenericWindow : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Style", &UIGenericWindow::m_Style);
        type.Field("Title", &UIGenericWindow::m_TitleText);
        type.Field("CloseButton", &UIGenericWindow::m_CloseButton);
        type.Field("HidesMap", &UIGenericWindow::m_HideMapObjectsBehind);
        type.Method("Show", static_cast<void (UIGenericWindow::*)()>(&UIGenericWindow::Show));
        type.Method("Close", &UIGenericWindow::Close);
    }

    void Show() { Show(nullptr); }
    void Show(IGenericWindowHandler* handler);
    virtual void Close();

    // The player can't close it while its close button is hidden or disabled.
    bool CanLeave() const;
    virtual void GoBack(); // The back key.

    // For the window stack: the window gets covered, or comes back.
    virtual void OnEnterBackground();
    virtual void OnAssignForeground();

    WindowStyles style() const { return m_Style; }
    bool wantHideMapObjects() const { return m_HideMapObjectsBehind; }
    bool isShown() const;
    bool isAnimating() const { return m_State.isInvoking(); }
    bool isDisplayed() const { return isShown() || isAnimating(); }

    void OnCreate() override;
    void OnDestroy() override;

protected:
    // In real time, so that windows also open while the game is paused.
    virtual Routine OnFade(bool isOpen);

    bool m_InvativeOnHide = true; // Its object is deactivated once it has faded out.
    Ref<Label> m_TitleText;
    Ref<Button> m_CloseButton;
    Ref<Group> m_CanvasGroup; // On its own object; added if the template has none.

private:
    friend class UIWindowManager;
    Routine DoClose();

    WindowStyles m_Style = WindowStyles::Overlay;
    bool m_HideMapObjectsBehind = false; // It covers the map, which needn't be drawn meanwhile.
    KSObjectCoroutine m_State{*this};    // The fade.
    Ref<Component> m_Handler;            // An IGenericWindowHandler.
};
