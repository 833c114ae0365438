#include "progression/activities/achievement_list.h"

#include "datacenters/achievements.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "progression/activities/achievement_row.h"
#include "progression/activities/activity_requests.h"
#include "ui/windows/message_box.h"

using CoreObjects::Achievement;
using CoreObjects::AchievementEntity;
using CoreObjects::EAchievementType;

REGISTER_COMPONENT(UIAchievementList, "AchievementList");
REGISTER_COMPONENT(UIDaily, "DailyList");

// Claimable rewards, then open social tasks, those in progress, and finished ones.
static int SortRank(const AchievementEntity* entity)
{
    if (entity->HasReward())
        return 0;
    if (entity->Done())
        return 3;
    return Achievements::IsSocial(*Achievement::Resolve(entity->Template())) ? 1 : 2;
}

void UIAchievementList::OnCreate()
{
    LobbyActivities::OnNetAchievementReward.Add(*this, [this](std::int64_t, EAchievementType type) {
        constexpr int CollectedText = 1500900004;
        if (type == m_Type && type != EAchievementType::Once)
            UIMessage::Instance->PopHint(WLLocalization::Get(CollectedText), 2, UIMessage::News);
    });
}

void UIAchievementList::OnEnable()
{
    Assign();
    Object().Get<ListView>()->ScrollTo(0);
}

void UIAchievementList::OnLateUpdate()
{
    if (m_Records.Changed())
        Assign();
}

void UIAchievementList::Assign()
{
    m_Entities.clear();
    for (const AchievementEntity* const entity : ResolveAll<AchievementEntity>(DataCenter::Account().Achievements()))
        if (const Achievement* const row = Achievement::Resolve(entity->Template()); row && row->Type() == m_Type)
            m_Entities.push_back(entity);
    std::ranges::stable_sort(m_Entities, {}, SortRank);

    constexpr int RowCell = 0, HeaderCell = 1;
    const int headers = m_Type == EAchievementType::Once ? 0 : 1;
    Object().Get<ListView>()->Fill(
        headers + static_cast<int>(m_Entities.size()),
        [this, headers](SceneObject& cell, int index) {
            if (index >= headers)
                cell.Get<UIAchievementItem>()->Assign(*m_Entities[static_cast<std::size_t>(index - headers)]);
        },
        [headers](int index) { return index < headers ? HeaderCell : RowCell; });
}

void UIDaily::OnCreate()
{
    UIAchievementList::OnCreate();
    m_Countdown->OnEnd.Add(*this, [this] { StartTask(CoFetchNewTasks()); });
}

void UIDaily::Assign()
{
    UIAchievementList::Assign();
    if (!m_Entities.empty() && m_Entities.front()->Refresh() != m_RefreshTime) {
        StopTasks();
        m_RefreshTime = m_Entities.front()->Refresh();
        m_Countdown->RunUntil(m_RefreshTime);
    }
}

// Until Assign() sees a new date.
Routine UIDaily::CoFetchNewTasks()
{
    constexpr double RetryDelay = 60; // The server may not answer.
    for (double pause = 1;; pause = RetryDelay) {
        co_await Seconds(pause);
        UILobby::Instance->GetPlayerUpdateInfo();
    }
}
