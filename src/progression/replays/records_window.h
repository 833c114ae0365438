// The window of game records: the player's own matches in one tab, the best ones of an arena in the other.
#pragma once

#include "engine/ui/controls/list_view.h"
#include "net/protocol/messages/game_records.h"
#include "ui/windows/tab_window.h"

class UIReviewWindow final : public UITabWindow
{
public:
    // Its list has two kinds of cell: for two players, and for four.
    struct RecordList
    {
        static void Describe(auto& type)
        {
            type.Field("List", &RecordList::List);
            type.Field("EmptyNote", &RecordList::EmptyNote);
        }
        void BuildContent(const std::vector<CoreID>& records, WLClient::GameRecordListType listType) const;

        Ref<ListView> List;
        Ref<SceneObject> EmptyNote;
    };

    static void Describe(auto& type)
    {
        UITabWindow::Describe(type);
        type.Field("Own", &UIReviewWindow::m_LocalController);
        type.Field("Brilliant", &UIReviewWindow::m_BrilliantController);
        type.Field("ArenaName", &UIReviewWindow::m_ArenaNameText);
        type.Method("PreviousArena", &UIReviewWindow::OnPreArenaClicked);
        type.Method("NextArena", &UIReviewWindow::OnNextArenaClicked);
    }

    // Opens once both lists have arrived: with the best matches for Global, if there are any, otherwise with the
    // player's own.
    Routine Show(WLClient::GameRecordListType listType);

private:
    static constexpr int LIST_ID_LOCAL = 0, LIST_ID_GLOBAL = 1;

    void OnPreArenaClicked() { StepArena(-1); }
    void OnNextArenaClicked() { StepArena(1); }
    void StepArena(int step);
    void RefreshArenaName();
    Routine RebuildContent();

    RecordList m_LocalController, m_BrilliantController;
    Ref<Label> m_ArenaNameText;
    int m_SelectArena = -1; // Until the first opening.
    KSObjectCoroutine m_Rebuild{*this};
};
