#include "progression/replays/records_window.h"

#include "datacenters/arenas.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "lobby/lobby_work.h"
#include "net/client/matches/game_records.h"
#include "progression/replays/record_row.h"
#include "progression/replays/replays.h"

using WLClient::GameRecordListType;

REGISTER_COMPONENT(UIReviewWindow, "ReviewWindow");

void UIReviewWindow::RecordList::BuildContent(const std::vector<CoreID>& records, GameRecordListType listType) const
{
    const auto models = std::make_shared<std::vector<ReviewModel>>();
    for (const CoreID& id : records) {
        if (std::optional<ReviewModel> model = ReviewModel::Of(id, listType))
            models->push_back(std::move(*model));
    }
    if (listType == GameRecordListType::Brilliant)
        std::ranges::stable_sort(*models, std::greater{}, &ReviewModel::StartTime);

    List->Fill(
        static_cast<int>(models->size()),
        [models](SceneObject& cell, int index) { cell.Get<UIReviewItem>()->ResetContent((*models)[index]); },
        [models](int index) { return (*models)[index].Players.size() == 4 ? 1 : 0; });
    if (!models->empty())
        List->ScrollTo(0);
    SetActive(EmptyNote, models->empty());
}

Routine UIReviewWindow::Show(GameRecordListType listType)
{
    if (m_SelectArena == -1) {
        m_SelectArena = std::min(KSArenaConfigDataCenter::GetArena(DataCenter::Account().Trophy()),
                                 KSArenaConfigDataCenter::GetHighestArena());
    }
    const auto own =
        co_await Request(ClientErrors::GetGameRecordList, WLClient::GetGameRecordList, GameRecordListType::User, 0);
    const std::vector<CoreID> records = own.data().GameRecords();
    if (records.empty())
        Replays::ClearShared();
    m_LocalController.BuildContent(records, GameRecordListType::User);

    co_await RebuildContent();
    const bool hasBest = m_BrilliantController.List->Count() > 0;
    UITabWindow::Show(listType == GameRecordListType::Global && hasBest ? LIST_ID_GLOBAL : LIST_ID_LOCAL);
    RefreshArenaName();
}

void UIReviewWindow::StepArena(int step)
{
    const int arenas = std::max(1, KSArenaConfigDataCenter::GetHighestArena());
    m_SelectArena = (m_SelectArena - 1 + step + arenas) % arenas + 1;
    RefreshArenaName();
    if (!m_Rebuild.isInvoking())
        KESTOVA::Coroutines::CoroutineManager::Start(m_Rebuild, RebuildContent());
}

void UIReviewWindow::RefreshArenaName()
{
    SetText(m_ArenaNameText, WLLocalization::Get(KSArenaConfigDataCenter::GetNameID(m_SelectArena).ID));
}

// An answer doesn't name its arena, so there is one request at a time, until the list is that of the chosen arena.
Routine UIReviewWindow::RebuildContent()
{
    for (int listed = -1; listed != m_SelectArena;) {
        listed = m_SelectArena;
        const auto best = co_await Request(ClientErrors::GetGameRecordList, WLClient::GetGameRecordList,
                                           GameRecordListType::Brilliant, listed);
        m_BrilliantController.BuildContent(best.data().GameRecords(), GameRecordListType::Brilliant);
    }
}
