/*
 * Shows one mission of a place with the fights left, a timer and the buttons to fight or pay for a
 * reset. Assign stores the type, mission and place, and the timer, the count and the click
 * handlers all read them, so it has to succeed before those are used. A reset asks the player
 * first, then sends its request from the lobby's queue and assigns the sibling entries anew.
 */
#include "progression/branches/branch_entry.h"

#include "app/analytics/analytics.h"
#include "app/analytics/currency_flow.h"
#include "base/dates.h"
#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "geo/branch_missions.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "map/playable/playable_manager.h"
#include "net/client/map.h"
#include "net/client/missions.h"
#include "progression/branches/bounty_detail_window.h"
#include "progression/deck/deck_windows.h"
#include "progression/paid_reset.h"
#include "ui/windows/message_box.h"

#include <ctime>

REGISTER_COMPONENT(KSUIBranchBounty, "BranchEntry");

namespace {

using CoreObjects::Mission;

constexpr int PleaseWaitText = 1000606, ResetQuestionText = 1000620, RenewedAtText = 1000731;
constexpr int ResetRefusedText = 1600015021;

std::string LocalTimeOfDay(std::time_t time)
{
    std::tm local{};
    localtime_r(&time, &local);
    return Format("{0:00}:{1:00}", local.tm_hour, local.tm_min);
}

} // namespace

const CGameData* SlotOf(const CPlace& place, BranchEntryType type)
{
    // Anything but a boss or bounty falls to the permanent slot. The pointer aims into the place,
    // so it holds only as long as the place and that slot do.
    const auto& slot = type == BranchEntryType::Alien    ? place.Alien
                       : type == BranchEntryType::Bounty ? place.Bounty
                                                         : place.Permanent;
    return slot ? &*slot : nullptr;
}

void KSUIBranchBounty::OnCreate()
{
    // Covers the gap between the end of the countdown and the next Assign.
    m_Timer->OnEnd.Add(*this, [this] { m_Timer->Object().Get<Label>()->Text(WLLocalization::Get(PleaseWaitText)); });
}

void KSUIBranchBounty::Assign(BranchEntryType type, CoreID missionCID, std::shared_ptr<CPlace> place)
{
    const Mission* const mission = Mission::Resolve(missionCID.ID);
    const bool isComplete = mission && SlotOf(*place, type) && UIMissionSummary::RewardOf(*mission) != CoreID::Empty;
    Object().Active(isComplete);
    if (!isComplete)
        return;
    // CheckBattleTimes and ShowTimer read these fields, so they must be set before the calls
    // below.
    m_Type = type;
    m_MissionCID = std::move(missionCID);
    m_Place = std::move(place);

    const bool isPermanent = type == BranchEntryType::Permanent;
    const int left = CheckBattleTimes();
    const int limit = isPermanent ? KSGameConfigDataCenter::GConfig().MissionPermanentLimit() : 1;
    m_Summary->Assign(type, mission);
    SetActive(m_BossMark, type == BranchEntryType::Alien);
    SetActive(m_BountyMark, type == BranchEntryType::Bounty);
    SetActive(m_PermanentMark, isPermanent);
    SetText(m_Times, isPermanent ? Format("{0}/{1}", left, limit) : "");
    m_Battle->Interactable(left > 0);
    // A permanent mission with a limit of 3 and 2 fights left shows 2/3, keeps its battle button
    // and also offers the reset; a bounty, with a limit of 1, offers it only at 0.
    SetActive(m_ResetBtn, type != BranchEntryType::Alien && left < limit);
    ShowTimer();
}

void KSUIBranchBounty::ShowTimer()
{
    if (m_Type != BranchEntryType::Permanent)
        return m_Timer->RunUntil(SlotOf(*m_Place, m_Type)->DueDate);
    // The label belongs to the timer's object, so a countdown from an earlier assignment is
    // stopped before fixed text goes in.
    m_Timer->Stop();
    if (CheckBattleTimes() == KSGameConfigDataCenter::GConfig().MissionPermanentLimit())
        return m_Timer->Object().Get<Label>()->Text(""); // There is nothing to renew.
    const std::string midnight = LocalTimeOfDay(Dates::NextMidnight(Time::UtcSeconds()));
    m_Timer->Object().Get<Label>()->Text(Format(WLLocalization::Get(RenewedAtText), midnight));
}

int KSUIBranchBounty::CheckBattleTimes() const
{
    const CGameData* const slot = SlotOf(*m_Place, m_Type);
    return slot ? BranchMissions::BattlesLeft(*slot, *Mission::Resolve(m_MissionCID.ID)) : 0;
}

void KSUIBranchBounty::OnGUIDetail() { ShowBountyDetailUI(m_Type, m_MissionCID); }

void KSUIBranchBounty::OnGUIBattle() { ShowPVEDeckUI(m_MissionCID, m_Place); }

Routine KSUIBranchBounty::CoReset()
{
    const CoreID mission = m_MissionCID; // The list may be rerolled while the player decides.
    const std::int64_t cost = BranchMissions::ResetCost(DataCenter::Account(), *Mission::Resolve(mission.ID));
    if (co_await AskPaidReset(ResetQuestionText, cost))
        UILobby::Instance->PostWork(Do_MissionReset(*this, m_Place->ID, mission));
}

// Static and given its own copies, because it runs in the lobby's queue and the entry may be gone
// by the time the answer arrives.
Routine KSUIBranchBounty::Do_MissionReset(Ref<KSUIBranchBounty> entry, std::string placeID, CoreID missionCID)
{
    const Mission* const mission = Mission::Resolve(missionCID.ID);
    const auto answer = co_await RequestAnswerOnce(WLClient::MissionReset, placeID, missionCID);
    if (answer.isError()) {
        UIMessage::Instance->PopHint(WLLocalization::Get(ResetRefusedText), 2);
        KSPlayableManager::Instance->Push2PlaceIDs(placeID);
        co_return;
    }
    ShowResetDoneHint();
    KSDeltaDNAHelper::Log_acceptMission(*mission, eKS_Log_MissionStatus::deny);
    KSDeltaDNAHelper::Log_consumablesFlowResources(eKS_Log_ConsumableFlowSource::mission_skip,
                                                   eKS_Log_ConsumableFlow::used);
    // Assign takes its mission and place by value, so an entry's own fields are copied before they
    // are overwritten.
    if (entry) // One reset opens all of the place's bounties.
        for (KSUIBranchBounty* const each : entry->Object().Parent()->GetInChildren<KSUIBranchBounty>())
            each->Assign(each->m_Type, each->m_MissionCID, each->m_Place);
}
