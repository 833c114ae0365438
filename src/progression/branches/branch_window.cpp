/*
 * Lists the missions of a branch and keeps the list current while the window is open. Show stores
 * the place, draws it through Assign and, if the player is in range, starts CoWaitDueDate, which
 * sleeps until the earliest due date, requests the place until its dates lie ahead and calls
 * Assign again. Out of range, the window shows the distance and a notice in place of the list, and
 * Show starts no such task.
 */
#include "progression/branches/branch_window.h"

#include "base/dates.h"
#include "coreobjects/global_string.h"
#include "datacenters/game_config.h"
#include "kit/event_bus.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "map/map_access.h"
#include "map/map_links.h"
#include "map/map_world.h"
#include "map/playable/playable_manager.h"
#include "map/reports/report_bad_point_window.h"
#include "map/view/zoom_in.h"
#include "progression/branches/branch_entry.h"
#include "ui/widgets/child_list.h"
#include "ui/windows/message_box.h"

REGISTER_COMPONENT(KSUIBranch, "BranchWindow");

FILL_LINK(MapLinks::ShowBranchUI, [](std::shared_ptr<CPlace> place) {
    UILobby::Instance->PostWork(ShowWindow<KSUIBranch>("BRANCH_UI", std::move(place)));
});

static constexpr BranchEntryType ListedEntryTypes[] = {BranchEntryType::Alien, BranchEntryType::Bounty,
                                                       BranchEntryType::Permanent};

void KSUIBranch::Show(std::shared_ptr<CPlace> place)
{
    if (!place || place->IsEmptyGameData())
        return;
    m_Place = std::move(place);
    UIGenericWindow::Show();
    Assign();
    // Ends the wait begun by an earlier Show, so that its loop doesn't run beside the new one.
    StopTasks();
    if (!IsOurOfRange())
        StartTask(CoWaitDueDate());
}

void KSUIBranch::Assign()
{
    SetText(m_Meters, Format(WLLocalization::Get(KSGlobalString::MAP_METERS), std::lrint(Distance())));
    SetActive(m_Waiting, false);
    SetActive(m_OutOfRange, IsOurOfRange());
    SetActive(m_Scroll, !IsOurOfRange());
    if (IsOurOfRange())
        return;

    std::vector<std::pair<BranchEntryType, CoreID>> entries;
    // Once a due date has passed, the list is emptied instead of offering expired missions.
    if (Time::UtcSeconds() < GetMinDueDate())
        for (const BranchEntryType type : ListedEntryTypes)
            if (const CGameData* const slot = SlotOf(*m_Place, type))
                for (const CoreID& mission : slot->CoreIDs)
                    entries.emplace_back(type, mission);
    const auto cells = ShowChildren<KSUIBranchBounty>(*m_List, *m_Prefab, entries.size());
    for (std::size_t i = 0; i < entries.size(); ++i)
        cells[i]->Assign(entries[i].first, entries[i].second, m_Place);
    KSEventManager::SendEvent(EGameEvent::BRANCH_DATA_ASSINGED);
}

float KSUIBranch::Distance() const
{
    return KSGameWorld::Instance->Avatar().DistanceTo(KSMapsExt::ToScene(m_Place->Point));
}

bool KSUIBranch::IsOurOfRange() const
{
    return Distance() > static_cast<float>(KSGameConfigDataCenter::GConfig().AgentCircle());
}

std::int64_t KSUIBranch::GetMinDueDate() const
{
    std::int64_t earliest = Dates::NextMidnight(Time::UtcSeconds());
    for (const BranchEntryType type : ListedEntryTypes)
        if (const CGameData* const slot = SlotOf(*m_Place, type); slot && !slot->CoreIDs.empty())
            earliest = std::min(earliest, slot->DueDate);
    return earliest;
}

Routine KSUIBranch::CoWaitDueDate()
{
    constexpr int MaxRequests = 6;
    while (true) {
        // Fixed before the wait: GetMinDueDate moves on to the following midnight once midnight
        // has passed, so calling it in the condition would miss that moment.
        const std::int64_t due = GetMinDueDate();
        co_await Until([due] { return Time::UtcSeconds() >= due; });
        SetActive(m_Waiting, true);
        // At midnight with no slot expired, the loop body is skipped and only Assign runs.
        // Otherwise it makes up to 6 requests, 5 seconds apart, so about 30 seconds pass before
        // the window gives up and closes.
        for (int requests = 0; GetMinDueDate() <= Time::UtcSeconds(); ++requests) {
            if (requests == MaxRequests) {
                UIMessage::Instance->PopHint(WLLocalization::Get(KSGlobalString::MAP_DATA_EXCEPTION), 2);
                co_return Close();
            }
            co_await Seconds(3);
            KSPlayableManager::Instance->Push2PlaceIDs(m_Place->ID);
            co_await Seconds(2);
        }
        Assign();
    }
}

void KSUIBranch::OnEnterBackground()
{
    UIGenericWindow::OnEnterBackground();
    if (KSZoomIn::Instance)
        KSZoomIn::Instance->Out();
}

void KSUIBranch::OnGUIBadReport() { UIReportBadPointWindow::Open(m_Place->ID, m_Place->Point); }
