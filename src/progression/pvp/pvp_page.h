// The lobby's PVP page: the podium of the last season, and the players around one's own rank, whose decks can be
// challenged. It asks for the board each time it is entered, and when the player's trophies have changed.
#pragma once

#include "engine/core/routine.h"
#include "engine/ui/controls/list_view.h"
#include "lobby/lobby_links.h"
#include "net/client/record_watch.h"
#include "progression/pvp/pvp_row.h"
#include "ui/paged_rect.h"

class UIPVP final : public Component, public IPagedHandler
{
public:
    static void Describe(auto& type)
    {
        type.Field("List", &UIPVP::m_Controller);
        type.Field("Podium", &UIPVP::m_PreviousItems);
        type.Method("ShowArenas", &UIPVP::OnGUIArena);
        type.Method("ShowRecord", &UIPVP::OnGUIRecord);
        type.Method("ShowLeaderboard", &UIPVP::OnGUIShowLeaderboard);
        type.Method("GotoCards", &UIPVP::OnGUIGotoDataBase);
        type.Method("Practice", &UIPVP::OnGUIPractice);
    }

    static inline Ref<UIPVP> Instance;               // Null outside the lobby.
    static inline void (*ShowLeaderboard)() = [] {}; // A link that the leaderboards fill.

    void Assign(); // From the cached board.

    void OnPageEnter() override;
    void OnPageLeave() override {}
    void OnCreate() override { Instance = this; }
    void OnLateUpdate() override;

private:
    static Routine Do_GetPVPBoard();
    void InitPrevious(const WLClient::KSLeaderboardInfo* board);
    void FillList(const WLClient::KSLeaderboardInfo& board);

    void OnGUIArena();
    void OnGUIRecord();
    void OnGUIShowLeaderboard();
    void OnGUIGotoDataBase();
    void OnGUIPractice();

    Ref<ListView> m_Controller;
    std::vector<Ref<UIPVPItem>> m_PreviousItems;
    RecordWatch m_Records;
    int m_Trophies = 0; // When it asked last.
};
