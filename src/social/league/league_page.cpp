#include "social/league/league_page.h"

#include "app/web/deep_link.h"
#include "datacenters/data_center.h"
#include "datacenters/leagues.h"
#include "engine/core/clock.h"
#include "lobby/lobby.h"

#include <algorithm>

REGISTER_COMPONENT(UILeaguePage, "LeaguePage");

// The panels

void UILeaguePanel::Refresh()
{
    constexpr std::int64_t Minute = 60;
    m_Task.Reset();
    m_ShownUntil = Time::UtcSeconds() + Minute;
    Show();
}

void UILeaguePanel::RefreshOncePerMinute()
{
    if (Time::UtcSeconds() >= m_ShownUntil)
        Refresh();
}

void UILeaguePanel::ExpireWithin(std::int64_t seconds)
{
    m_ShownUntil = std::min(m_ShownUntil, Time::UtcSeconds() + std::max<std::int64_t>(seconds, 1));
}

void UILeaguePanel::Start(Routine task) { KESTOVA::Coroutines::CoroutineManager::Start(m_Task, std::move(task)); }

// The player's league

CoreID UILeaguePage::LeagueID()
{
    const int league = DataCenter::Account().LeagueID();
    return league < 0 ? CoreID{"League", league} : CoreID{};
}
CoreObjects::League* UILeaguePage::League() { return ResolveID<CoreObjects::League>(LeagueID()); }
bool UILeaguePage::IsShow() { return UILobby::Instance && UILobby::Instance->CheckIsInPage(Instance); }

// The page

void UILeaguePage::OnCreate()
{
    Instance = *this;
    WLDeepLink::AddPage("page-league", *this, [this] { UILobby::Instance->GotoPage(*this); });
}

void UILeaguePage::OnPageEnter()
{
    const bool areOpen = LeagueRules::AreOpenTo(DataCenter::Account());
    const Tab tab = areOpen && !HasLeague() ? Search : MyLeague;
    SetActive(m_Tabs, true); // It finds only active toggles.
    m_Tabs->Select(tab);
    SetActive(m_Tabs, areOpen);
    ShowTab(tab); // Also if it was selected before.
    m_Panels.at(tab)->RefreshOncePerMinute();
}

void UILeaguePage::ShowTab(int tab)
{
    for (std::size_t i = 0; i < m_Panels.size(); ++i)
        SetActive(m_Panels[i], static_cast<int>(i) == tab);
}

void UILeaguePage::Reload()
{
    for (const Ref<UILeaguePanel>& panel : m_Panels)
        panel->Refresh(); // Also the hidden one, which may be asking for a league that is gone.
    OnPageEnter();
}
