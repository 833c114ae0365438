// A window with tabs, each of which shows its content while selected.
#pragma once

#include "engine/ui/controls/toggle.h"
#include "ui/windows/animated_window.h"

class UITabWindow : public UIAnimatedWindow
{
public:
    struct Tab
    {
        static void Describe(auto& type)
        {
            type.Field("Toggle", &Tab::m_Toggle);
            type.Field("Content", &Tab::m_Content);
            type.Field("ScrollBar", &Tab::m_ScrollBar);
            type.Field("SelectRegion", &Tab::m_SelectRegion);
            type.Field("Layout", &Tab::m_Layout);
        }
        Ref<Toggle> m_Toggle;
        Ref<SceneObject> m_Content;
        Ref<SceneObject> m_ScrollBar, m_SelectRegion; // Optional; active while the tab is on.
        Ref<SceneObject> m_Layout;                    // An extra object that is hidden with the tab.
    };

    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Tabs", &UITabWindow::m_Tabs);
    }

    using UIAnimatedWindow::Show;
    void Show(int tab); // Shows the window with that tab selected.
    void HideTab(int tab, bool isHide);

    void OnCreate() override;

private:
    std::vector<Tab> m_Tabs;
};
