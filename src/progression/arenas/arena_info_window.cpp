/*
 * Builds the arena ladder as a lobby task: it filters and reverses the configured arenas, fills
 * one item for each, then scrolls to the highest arena that the player's trophies reach.
 */
#include "progression/arenas/arena_info_window.h"

#include "datacenters/arenas.h"
#include "datacenters/data_center.h"
#include "lobby/lobby.h"
#include "lobby/lobby_links.h"
#include "progression/arenas/arena_item.h"
#include "ui/widgets/child_list.h"

REGISTER_COMPONENT(UIArenaInfoWindow, "ArenaInfoWindow");
FILL_LINK(LobbyLinks::ShowArenaInfo,
          [] { UILobby::Instance->DoWork(ShowWindow<UIArenaInfoWindow>("ARENAINFO_WINDOW")); });

Routine UIArenaInfoWindow::Show()
{
    const CoreObjects::Account& account = DataCenter::Account();
    std::vector<const CoreObjects::ArenaConfig*> arenas;
    for (const CoreObjects::ArenaConfig* const arena : KSArenaConfigDataCenter::Arenas()) {
        // An arena with a ResetTrophy other than -1 needs a running season or the forced flag.
        if (arena->ResetTrophy() == -1 || !account.CurrentSeason().empty() || m_IsForceOpenSeanson)
            arenas.insert(arenas.begin(), arena);
    }

    UIGenericWindow::Show();
    const auto items = ShowChildren<UIArenaItem>(*m_Content, *m_ArenaPrefab, arenas.size());
    Ref<RectTransform> reached;
    for (std::size_t i = 0; i < arenas.size(); ++i) {
        items[i]->setContent(*arenas[i], account.Trophy());
        // The first match is the highest one, as the list descends: with thresholds 800, 400 and
        // 0, 500 trophies stop at 400.
        if (!reached && account.Trophy() >= arenas[i]->Trophy())
            reached = RectTransform::Of(items[i]->Object());
    }
    co_await NextFrame(); // For the layout.
    if (reached)
        m_ContentScroll->VerticalTo(*reached);
}
