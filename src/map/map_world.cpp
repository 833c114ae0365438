#include "map/map_world.h"

#include "app/analytics/analytics.h"
#include "coreobjects/global_string.h"
#include "datacenters/game_config.h"
#include "engine/core/assets/templates.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"
#include "kit/user_data.h"
#include "lobby/lobby.h"
#include "map/aliens/mission_aliens.h"
#include "map/location/gps_interface.h"
#include "map/lures/avatar_lure.h"
#include "map/map_access.h"
#include "map/map_hints.h"
#include "map/playable/playable_branch.h"
#include "map/playable/playable_manager.h"
#include "map/view/daylight.h"
#include "map/view/map_camera.h"
#include "net/client/missions.h"

using KSGlobalDefine::SAVEKEY_ENTER_PVE_PLACE_ID;

REGISTER_COMPONENT(KSGameWorld, "GameWorld");

void KSGameWorld::CreateIfMissing()
{
    if (Instance)
        Instance->m_Scene->Active(true);
    else
        Instantiate(*NeedAsset<Template>("Map"));
}

void KSGameWorld::Init()
{
    if (WLModuleManager::Instance)
        WLModuleManager::Instance->OnRestart.Add(*this, [this] { Destroy(&Object()); });
}

void KSGameWorld::OnUpdate()
{
    if (UILobby::Instance)
        return;
    m_IsStarted = false;
    m_Scene->Active(false);
}

KSClouds& KSGameWorld::Clouds() const { return *m_Clouds; }
KSCameraController& KSGameWorld::CameraController() const { return *m_CameraController; }
void KSGameWorld::PauseAvatarCameraController(bool pause) { m_CameraController->Enabled(!pause); }

void KSGameWorld::StartWorld()
{
    m_IsStarted = true;
    KSGameData.SetData(KSGlobalDefine::SAVEKEY_GAME_MAP_INITED, std::string("close"));
    const CoreObjects::GameConfig& rules = KSGameConfigDataCenter::GConfig();
    m_MoveAvatar->AgentCircle(static_cast<float>(rules.AgentCircle()));
    m_MoveAvatar->AgentSupply(static_cast<float>(rules.AgentSupply()));
    m_MoveAvatar->RefreshFigure();
    m_MoveAvatar->Lure()->ShowActiveLure();
    StartTask(CoStartWorld());

    // What the player has just fought may be used up.
    KSPlayableManager::Instance->Push2PlaceIDs(StoredSettings::Text(SAVEKEY_ENTER_PVE_PLACE_ID));
    StoredSettings::Delete(SAVEKEY_ENTER_PVE_PLACE_ID);
    ReGetBranchPlace();
    KSMissionManager::MissionRefresh();
}

Routine KSGameWorld::CoStartWorld()
{
    co_await Seconds(2);
    SetActive(m_Figure, true);
}

void KSGameWorld::ReGetBranchPlace()
{
    for (const KSPlayableBranch* branch :
         KSMapsExt::RootOf(EPlayableLocationsType::Branch).GetInChildren<KSPlayableBranch>())
        if (m_MoveAvatar->ZonesAt(branch->Position()).Circle)
            KSPlayableManager::Instance->Push2PlaceIDs(branch->Place()->ID);
}

// Into a capture

void KSGameWorld::EnterCaptureBattle(MapAlien& alien)
{
    m_Alien = {};
    m_Alien.Assign(alien);
    UILobby::Instance->PostWork(TryOnGUIScan()); // No match is searched for until the server has answered.
}

Routine KSGameWorld::TryOnGUIScan()
{
    if (!m_Alien.IsQATools) {
        const WaitNotice waiting(WLLocalization::Get(KSGlobalString::WAITING), 1);
        const bool accepted = co_await CoAcceptMission(m_Alien);
        if (!accepted)
            co_return;
    }
    WLModuleManager::Instance->LoadModule(WLModuleManager::CAPTURE);
}

RoutineOf<bool> KSGameWorld::CoAcceptMission(CaptureAlien target)
{
    const auto ask = +[](const CaptureAlien* alien) { // A retry rereads the position.
        const LatLng here = KSMapsExt::GetLatLng();
        return WLClient::MissionAccept(here.Lat, here.Lng, alien->CellID, alien->PlaceID, alien->CID());
    };
    const auto accept = co_await RequestAnswer(ask, &target);
    if (accept.isError()) {
        ShowMissionAcceptError(accept.error());
        co_return false;
    }
    if (const CoreObjects::Mission* const mission = KSMissionManager::GetMission(target.CID())) {
        KSDeltaDNAHelper::Log_acceptMission(*mission, eKS_Log_MissionStatus::accepted);
        KSDeltaDNAHelper::Log_battleStart(eKS_Log_BattleType::alien_capture, target.CID());
    }
    StoredSettings::SetText(SAVEKEY_ENTER_PVE_PLACE_ID, target.PlaceID);
    co_return true;
}

void KSGameWorld::ShowMissionAcceptError(WLClient::ErrorCode error)
{
    using WLClient::ErrorCode;
    if (error == ErrorCode::ERROR_MISSION_ALREADY_EXPIRED)
        return UIMessage::Instance->PopHint(WLLocalization::Get(KSGlobalString::MAP_ALIEN_ESCAPED), 2);
    if (error != ErrorCode::ERROR_MAP_DISTANCE_EXCEED && error != ErrorCode::ERROR_MISSION_NOT_IN_RANDOM)
        return ShowRequestError(ClientErrors::MissionAccept);
    const int text = error == ErrorCode::ERROR_MAP_DISTANCE_EXCEED ? KSGlobalString::MAP_DISTANCE_EXCEED
                                                                   : KSGlobalString::MAP_DATA_EXCEPTION;
    UIMessage::Instance->Show(WLLocalization::Get(text), WLLocalization::Get(KSGlobalString::CONFIRM));
}
