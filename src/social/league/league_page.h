// The lobby's league page, with a tab to find or open a league and one for the player's own.
#pragma once

#include "coreobjects/records/player/matches.h"
#include "engine/ui/controls/toggle.h"
#include "social/league/league_panel.h"
#include "ui/paged_rect.h"

class UILeaguePage final : public Component, public IPagedHandler
{
public:
    static void Describe(auto& type)
    {
        type.Field("Tabs", &UILeaguePage::m_Tabs);
        type.Field("Panels", &UILeaguePage::m_Panels);
        type.Method("ShowTab", &UILeaguePage::ShowTab);
    }

    static inline Ref<UILeaguePage> Instance; // Null outside the lobby.

    static CoreID LeagueID(); // The empty id: the player is in no league.
    static bool HasLeague() { return LeagueID() != CoreID(); }
    static CoreObjects::League* League(); // Null unless the server has sent it.
    static bool IsShow();                 // It is the lobby's current page.

    void Reload(); // The player's league has changed, or which one it is.

    void OnPageEnter() override;
    void OnPageLeave() override {}
    void OnCreate() override;

private:
    enum Tab
    {
        Search,
        MyLeague
    };
    void ShowTab(int tab);

    Ref<ToggleGroup> m_Tabs;
    std::vector<Ref<UILeaguePanel>> m_Panels; // By Tab.
};
