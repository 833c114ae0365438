#include "progression/missions/mission_window.h"

#include "app/content/content_collection.h"
#include "base/format.h"
#include "capture/capture_world.h"
#include "coreobjects/records/chests.h"
#include "datacenters/achievements.h"
#include "datacenters/data_center.h"
#include "kit/guide_helper.h"
#include "kit/localization.h"
#include "lobby/goods/goods_look.h"
#include "progression/branches/bounty_detail_window.h"
#include "progression/missions/mission_button.h"
#include "progression/missions/mission_requests.h"
#include "progression/paid_reset.h"
#include "shop/chests/chest_popups.h"

REGISTER_COMPONENT(UIMissionItem, "MissionItem");
REGISTER_COMPONENT(UIMissionWindow, "MissionWindow");

void UIMissionItem::Assign(CoreID entity)
{
    constexpr int NoMissionText = 1000604, UnresolvedText = 1090002;
    StopTasks();
    m_EID = std::move(entity);
    const AssignedMission mission(m_EID);
    const bool isKnown = mission && !mission.Row->Description().empty();
    SetActive(m_Content, isKnown);
    m_EmptyDescription->Object().Active(!isKnown);
    if (!isKnown) {
        SetText(m_EmptyDescription, m_EID == CoreID() ? WLLocalization::Get(NoMissionText)
                                                      : Format(WLLocalization::Get(UnresolvedText), m_EID.ID));
        return;
    }
    const CoreObjects::Mission& row = *mission.Row;
    SetText(m_Name, WLLocalization::Get(row.Name().First().ID));
    SetText(m_Description, WLLocalization::Get(row.Description().First().ID));
    SetSprite(m_Chest, GoodsLook::Of(row.Reward().First()).Picture);
    ShowExpReward(m_Exp, row.Exp());
    m_Bar->Show(mission.Entity->Count(), row.Count());
    m_Bar->Object().Active(!mission.IsFinished());
    SetActive(m_FinishBtn, mission.IsFinished());
    if (mission.IsFinished())
        KSGuideHelper.CheckGuideMissionComplete(std::to_string(row.SerialNumber()));
    SetActive(m_ReplaceBtn, DataCenter::Account().Level() >= MissionReplaceLevel);
    StartTask(CoAnimation(mission.IsFinished()));
}

Routine UIMissionItem::CoAnimation(bool isFinished)
{
    Object().Get<Animator>()->Play("MISSION_WINDOW_Item_Empty");
    co_await Seconds(0.3 * static_cast<double>(Object().SiblingIndex()));
    Object().Get<Animator>()->Play(isFinished ? "MISSION_WINDOW_Item_Finish" : "MISSION_WINDOW_Item");
}

// The button stays usable: the lobby's slot drops a second tap, and a claim that has failed can be retried.
void UIMissionItem::OnClick()
{
    if (AssignedMission(m_EID).IsFinished())
        LobbyMissions::MissionReceive(m_EID);
}

Routine UIMissionItem::CoReplace()
{
    constexpr int FreeQuestion = 1000610, PaidQuestion = 1000611;
    const std::int64_t cost = MissionReplaceCost(DataCenter::Account());
    if (!co_await AskPaidReset(cost < 1 ? FreeQuestion : PaidQuestion, cost))
        co_return;
    LobbyMissions::MissionReplace(m_EID, [row = Ref<UIMissionItem>(this)] {
        ShowResetDoneHint();
        if (row && row->Running())
            row->Assign(row->m_EID);
    });
}

void UIMissionItem::OnGUIDetail()
{
    const AssignedMission mission(m_EID);
    if (!mission)
        return;
    if (!mission.Row->Battle().empty())
        ShowBountyDetailUI(BranchEntryType::Permanent, mission.Row->ID());
    else if (const auto* const chest = ResolveID<CoreObjects::ChestConfig>(mission.Row->Reward().First()))
        PopupArenaChestInfo(*RectTransform::Of(m_Chest->Object()), *chest);
}

void UIMissionWindow::OnCreate()
{
    constexpr int PleaseWaitText = 1000606;
    UIAnimatedWindow::OnCreate();
    m_Countdown->OnEnd.Add(*this, [this] {
        SetText(m_Countdown->Object().Get<Label>(), WLLocalization::Get(PleaseWaitText)); // The button fetches them.
    });
}

void UIMissionWindow::Show()
{
    UIAnimatedWindow::Show();
    if (UIMissionButton::Instance)
        m_TagFrame->WorldPosition(UIMissionButton::Instance->Object().WorldPosition());
}

// Also when a window in front of it has closed: the rows begin hidden each time, and may be new ones.
void UIMissionWindow::OnAssignForeground()
{
    UIAnimatedWindow::OnAssignForeground();
    SetActive(m_Reward, false);
    m_Countdown->RunUntil(DataCenter::Account().MissionAssignRefresh());
    const CoreIDs assigned = DataCenter::Account().MissionAssignBackpack();
    std::size_t slot = 0;
    for (UIMissionItem* const row : m_Layer->GetInChildren<UIMissionItem>(true))
        row->Assign(slot < assigned.size() ? assigned[slot++] : CoreID());
}

void UIMissionWindow::ShowReward()
{
    if (!KSCaptureWorld::Instance)
        return;
    SetSprite(m_AlienImg, WLAssets::GetCard(KSCaptureWorld::Instance->TargetCard().SerialNumber()).largeImage);
    SetActive(m_Reward, true);
}
