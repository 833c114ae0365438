/*
 * Lists the arenas in the reverse of their configured order and scrolls to the player's own: Show
 * picks the arenas, gives each the item of the same index, and scrolls a frame later.
 */
#include "battle/view/arenas/ui_arena_info_window.h"

#include "battle/view/arenas/ui_arena_item.h"
#include "datacenters/data_center.h"
#include "datacenters/ks_arena_config_data_center.h"
#include "driver/stops.h"
#include "lobby/lobby_links.h"
#include "lobby/ui_lobby.h"
#include "ui/widgets/child_list.h"

REGISTER_COMPONENT(UIArenaInfoWindow, "ArenaInfoWindow");
FILL_LOBBY_LINK(ShowArenaInfo, [] { UILobby::Instance->DoWork(ShowWindow<UIArenaInfoWindow>("ARENAINFO_WINDOW")); });

REGISTER_STOP("arenas", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("Town/ArenaInfo");
    game.WaitFor("ARENAINFO_WINDOW/Current");
    game.Wait(0.6);
});

Routine UIArenaInfoWindow::Show()
{
    const CoreObjects::Account& account = DataCenter::Account();
    std::vector<const CoreObjects::ArenaConfig*> arenas;
    for (const CoreObjects::ArenaConfig* const arena : KSArenaConfigDataCenter::Arenas()) {
        // An arena whose ResetTrophy isn't -1 is listed only while the account has a season or the
        // flag forces it.
        if (arena->ResetTrophy() == -1 || !account.CurrentSeason().empty() || m_IsForceOpenSeanson)
            arenas.insert(arenas.begin(), arena);
    }

    UIGenericWindow::Show();
    const auto items = ShowChildren<UIArenaItem>(*m_Content, *m_ArenaPrefab, arenas.size());
    Ref<RectTransform> reached;
    for (std::size_t i = 0; i < arenas.size(); ++i) {
        items[i]->setContent(*arenas[i], account.Trophy());
        // The first match is kept. With arenas at 800, 400 and 0 in the list, a player with 500
        // trophies lands on 400.
        if (!reached && account.Trophy() >= arenas[i]->Trophy())
            reached = RectTransform::Of(items[i]->Object());
    }
    co_await NextFrame(); // For the layout.
    if (reached)
        m_ContentScroll->VerticalTo(*reached);
}
