#include "lobby/page_bar.h"

#include "app/analytics/attribution.h"
#include "lobby/lobby_links.h"

REGISTER_COMPONENT(UILobbyPageSelectionPanel, "PageBar");

void UILobbyPageSelectionPanel::OnCreate()
{
    for (const PageToggle& entry : m_Pages)
        entry.Button->OnChange.Add(*this, [this, page = entry.Page](bool on) {
            if (!on)
                return;
            m_TargetPagedRect->currentPage(*page);
            if (page->Object().Name() == "SHOP_WINDOW")
                KSAppsFlyer::Log("Click Shop");
        });
    m_TargetPagedRect->onPageChanged.Add(*this, [this](int) { ShowCurrent(); });
}

void UILobbyPageSelectionPanel::OnEnable() { ShowCurrent(); }

void UILobbyPageSelectionPanel::ShowCurrent()
{
    for (const PageToggle& entry : m_Pages)
        if (entry.Page == m_TargetPagedRect->currentPage())
            entry.Button->On(true);
}

void UILobbyPageSelectionPanel::OnGUIComingSoon() { LobbyLinks::ShowComingSoon(); }
