/*
 * Lets the player pick up a supply, then shows its rewards one by one. The click starts
 * Do_SupplyReceive(), but the rewards come separately, through the OnOpenChest() event, to
 * ShowReward(), which fills m_Rewards. StartReward() takes one entry at a time; OnGUIPlayEnd()
 * leads through CoEndAnimation() to the next, until the empty queue closes the window.
 */
#include "map/playable/supply_window.h"

#include "app/content/sprite_manager.h"
#include "app/tools/number_text.h"
#include "coreobjects/global_string.h"
#include "datacenters/game_config.h"
#include "kit/content_names.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "map/map_access.h"
#include "map/map_world.h"
#include "map/playable/playable_manager.h"
#include "map/reports/place_reports.h"
#include "map/reports/report_bad_point_window.h"
#include "map/view/zoom_in.h"
#include "net/client/map.h"

REGISTER_COMPONENT(KSUISupply, "SupplyWindow");

void KSUISupply::OnCreate()
{
    UIGenericWindow::OnCreate();
    WLClient::OnOpenChest().Add(*this,
                                [this](const WLClient::SOpenChestResult& result, const WLClient::OpenChestInfo& why) {
                                    if (why.OpenChestType == WLClient::EOpenChestType::SupplyReceive)
                                        ShowReward(result);
                                });
}

void KSUISupply::Show(PlacePtr place)
{
    m_Place = std::move(place);
    // Left over from an earlier showing, the flag would block OnGUIClick(), and a running routine
    // OnGUIPlayEnd().
    m_IsPickingUp = false;
    m_EndAnimation.Reset();
    UIGenericWindow::Show();
    const float distance = KSGameWorld::Instance->Avatar().DistanceTo(KSMapsExt::ToScene(m_Place->Point));
    SetText(m_Meters, Format(WLLocalization::Get(KSGlobalString::MAP_METERS), std::lrint(distance)));
    StartMode(true);
}

void KSUISupply::OnEnterBackground()
{
    UIGenericWindow::OnEnterBackground();
    if (KSZoomIn::Instance)
        KSZoomIn::Instance->Out();
}

void KSUISupply::StartMode(bool on)
{
    SetActive(m_StartStatus, on);
    SetActive(m_RewardStatus, !on);
}

void KSUISupply::OnGUIClick()
{
    // The flag stays set until the next Show(), so further clicks send no second request.
    if (std::exchange(m_IsPickingUp, true))
        return;
    // The routine gets its own pointer to the place, since the window may be closed or show
    // another one before the answer.
    UILobby::Instance->PostWork(Do_SupplyReceive(*this, m_Place));
    KSMapsExt::PlayableLocationsService().ReportInteractedPlace(m_Place->PlayableLocationsType, m_Place->ID);
}

Routine KSUISupply::Do_SupplyReceive(Ref<KSUISupply> window, PlacePtr place)
{
    const LatLng here = KSMapsExt::GetLatLng();
    const auto pickUp =
        co_await RequestAnswerOnce(WLClient::SupplyReceive, here.Lat, here.Lng, place->CellID, place->ID);
    if (!pickUp.isError()) {
        // This changes the shared record, so the map object goes on cooldown at its next
        // Refresh(). With a recovery of 300 seconds, a pick-up at 1000 is ready again at 1300.
        place->Reward->Custom.IntValue =
            static_cast<int>(Time::UtcSeconds()) + KSGameConfigDataCenter::GConfig().SupplyRecover();
        co_return;
    }
    // The server has a pick-up that this record doesn't show, so the place is fetched again.
    if (pickUp.error() == WLClient::ErrorCode::ERROR_SUPPLY_RECEIVED)
        KSPlayableManager::Instance->Push2PlaceIDs(place->ID);
    if (window && window->isShown())
        window->Close();
}

void KSUISupply::ShowReward(const WLClient::SOpenChestResult& result)
{
    if (result.AP > 0)
        UILobby::Instance->UserPanel()->PlayAP_Delayed();
    // The user panel plays its effect even if this window has been closed meanwhile.
    if (!isShown())
        return;
    m_Rewards = {{KSGlobalDefine::IMG_SAND, result.Resource}, {KSGlobalDefine::IMG_ENERGY, result.AP}};
    // A result of 3 Resource and 0 AP leaves one entry. If none is left, StartReward() closes the
    // window at once.
    std::erase_if(m_Rewards, [](const RewardEntry& entry) { return entry.Amount <= 0; });
    StartMode(false);
    StartReward();
}

void KSUISupply::StartReward()
{
    if (m_Rewards.empty())
        return Close();
    SetText(m_Number, KSGameTools::AmountText(m_Rewards.front().Amount));
    SetSprite(m_Icon, KSSpriteManager::GetSprite(m_Rewards.front().Sprite));
    m_Rewards.pop_front();
    m_RewardAnimation->Play("SupplyVFX01");
}

void KSUISupply::OnGUIPlayEnd()
{
    // Further calls during the end animation are ignored, so that no entry is skipped.
    if (!m_EndAnimation)
        KESTOVA::Coroutines::CoroutineManager::Start(m_EndAnimation, CoEndAnimation());
}

Routine KSUISupply::CoEndAnimation()
{
    m_RewardAnimation->Play("SupplyVFX02");
    co_await Until([this] { return !m_RewardAnimation->Playing(); });
    StartReward();
}

void KSUISupply::OnGUIBadReport() { UIReportBadPointWindow::Open(m_Place->ID, m_Place->Point); }
