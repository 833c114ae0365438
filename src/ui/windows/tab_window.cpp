/*
 * Ties the objects of each tab to its toggle. They are set once on creation and then follow the
 * toggle's changes, so selecting a tab only means switching toggles.
 */
#include "ui/windows/tab_window.h"

REGISTER_COMPONENT(UITabWindow, "TabWindow");

void UITabWindow::OnCreate()
{
    UIAnimatedWindow::OnCreate();
    for (const Tab& tab : m_Tabs) {
        const auto show = [tab](bool on) {
            for (const Ref<SceneObject>& part : {tab.m_Content, tab.m_ScrollBar, tab.m_SelectRegion})
                SetActive(part, on);
        };
        show(tab.m_Toggle->On());
        tab.m_Toggle->OnChange.Add(*this, show);
    }
}

void UITabWindow::Show(int tab)
{
    Show();
    for (int i = 0; i < static_cast<int>(m_Tabs.size()); ++i)
        m_Tabs[i].m_Toggle->On(i == tab);
}

void UITabWindow::HideTab(int tab, bool isHide)
{
    if (tab < 0 || tab >= static_cast<int>(m_Tabs.size()))
        return;
    const Tab& hidden = m_Tabs[tab];
    hidden.m_Toggle->Object().Active(!isHide);
    // An unselected tab keeps its content closed, even when the tab itself becomes visible again.
    if (hidden.m_Toggle->On())
        SetActive(hidden.m_Content, !isHide);
    SetActive(hidden.m_Layout, !isHide);
}
