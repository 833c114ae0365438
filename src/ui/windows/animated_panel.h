// Opens and closes like an animated window, but inside a page or another window: it isn't in the window stack.
// The shipped game doesn't use it.
#pragma once

#include "ui/windows/animated_window.h"

class UIAnimatedPanel : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        type.Field("AnimationRoot", &UIAnimatedPanel::AnimationRoot);
        type.Field("CloseButton", &UIAnimatedPanel::m_CloseButton);
        type.Field("InactiveOnHide", &UIAnimatedPanel::m_InvativeOnHide);
        type.Method("Show", &UIAnimatedPanel::Show);
        type.Method("Close", &UIAnimatedPanel::Close);
    }

    void Show() { OnAssignForeground(); }
    void Close() override { OnEnterBackground(); }
};
