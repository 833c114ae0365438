#include "progression/pvp/pvp_page.h"

#include "cards/page/card_page.h"
#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "lobby/lobby.h"
#include "net/client/social/leaderboards.h"
#include "progression/deck/deck_windows.h"
#include "progression/pvp/pvp_record_window.h"
#include "ui/windows/message_box.h"

using WLClient::ELeaderboardLocation;
using WLClient::ELeaderboardType;

REGISTER_COMPONENT(UIPVP, "PVPPage");

void UIPVP::OnPageEnter()
{
    m_Trophies = DataCenter::Account().Trophy();
    UILobby::Instance->PostWork(Do_GetPVPBoard());
}

// At the season's end, or when a rival has challenged the player's deck.
void UIPVP::OnLateUpdate()
{
    if (m_Records.Changed() && UILobby::Instance->CheckIsInPage(Instance) &&
        m_Trophies != DataCenter::Account().Trophy())
        OnPageEnter();
}

Routine UIPVP::Do_GetPVPBoard()
{
    const auto board =
        co_await RequestAnswer(WLClient::GetLeaderboard, ELeaderboardType::Group, ELeaderboardLocation::Global);
    if (!board.isError()) {
        Instance->Assign();
        co_return;
    }
    const std::string error = KSGlobalString::SVError(ClientErrors::GetLeaderboard);
    const std::string retry = WLClientAssistant::RetryButton();
    co_await UIMessage::Instance->WaitClick(error, retry, false);
}

void UIPVP::Assign()
{
    const auto* const board = WLClient::GetCachedLeaderboard(ELeaderboardType::Group, ELeaderboardLocation::Global);
    InitPrevious(board);
    if (board)
        FillList(*board);
}

void UIPVP::InitPrevious(const WLClient::KSLeaderboardInfo* board)
{
    for (std::size_t i = 0; i < m_PreviousItems.size(); ++i) {
        const bool isTaken = board && i < board->Previous.size();
        SetActive(m_PreviousItems[i], isTaken);
        if (isTaken)
            m_PreviousItems[i]->Assign({static_cast<std::int64_t>(i) + 1, board->Previous[i]}, true);
    }
}

void UIPVP::FillList(const WLClient::KSLeaderboardInfo& board)
{
    // The board gives only the player's own rank; the others are derived from their positions.
    const auto& entries = board.Current;
    const auto own = std::ranges::find(entries, DataCenter::Account().SerialNumber(),
                                       &WLClient::KSLeaderboardInfo::SLeaderboardInfo::accID);
    std::int64_t rank = board.Rank - (own == entries.end() ? -1 : own - entries.begin());

    std::vector<LeaderboardModel> rows;
    for (const auto& entry : entries)
        rows.push_back({rank++, entry});
    m_Controller->Fill<UIPVPItem>(std::move(rows),
                                  [](UIPVPItem& item, const LeaderboardModel& row) { item.Assign(row, false); });
    if (!entries.empty())
        m_Controller->ScrollTo(0);
}

void UIPVP::OnGUIArena() { LobbyLinks::ShowArenaInfo(); }
void UIPVP::OnGUIRecord() { ShowPVPRecord(); }
void UIPVP::OnGUIShowLeaderboard() { ShowLeaderboard(); }
void UIPVP::OnGUIGotoDataBase() { UILobby::Instance->GotoPage(*UICardPage::Instance); }
void UIPVP::OnGUIPractice() { ShowExerciseWindow(); }
