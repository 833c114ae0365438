#include "capture/capture_world.h"

#include "app/content/cast.h"
#include "app/tools/models.h"
#include "app/tools/unit_display.h"
#include "capture/actors/alien.h"
#include "capture/actors/weapon.h"
#include "capture/ar/ar_mode.h"
#include "capture/capture_guide.h"
#include "capture/capture_report.h"
#include "capture/hud/capture_hud.h"
#include "datacenters/action_points.h"
#include "datacenters/data_center.h"
#include "engine/effects/spawn_pool.h"
#include "engine/graphics/screen.h"
#include "kit/assetbundles/resource_bundle.h"
#include "kit/content_names.h"
#include "kit/layers.h"
#include "kit/tools/scene_tools.h"
#include "lobby/avatar_choices.h"
#include "map/aliens/map_alien.h"
#include "map/map_world.h"
#include "map/view/daylight.h"

using CoreObjects::EBattleResult;

REGISTER_COMPONENT(KSCaptureWorld, "CaptureWorld");

// Loading and unloading

KSCaptureUI& KSCaptureWorld::UI() { return *Instance->m_CaptureUI; }

Routine KSCaptureWorld::OnLoad()
{
    m_Engaged = KSGameWorld::Instance->Alien();
    m_Stage = Instantiate(*m_StageTemplate).Get<CaptureStage>();
    KSCoreTools::SetLayer(m_Stage->Object(), KSGlobalDefine::LAYER_CAPTURE_BATTLE);
    DisableCamera(false);

    const CoreObjects::Account& account = DataCenter::Account();
    m_Avatar.Assign(KSSimpleAvatar::Save().WeaponEID,
                    std::max(ActionPoints::At(account, Time::UtcSeconds()), account.MaximumActionPoint()));
    co_await CoLoadMap();
    co_await CoLoadGun();

    const auto hud = KESTOVA::AssetBundles::ResourceBundle::Load<Template>("resource/battle/CAPTURE_UI");
    m_CaptureUI = Instantiate(*hud, &Object()).Get<KSCaptureUI>();
    m_CaptureUI->Show();
    m_Stage->Object().Get<KSPreInstantiateEffect>()->PreCreateFromCache();

    m_IsReady = !CaptureGuide::Flag(KSGlobalDefine::SAVEKEY_CAPTURE_GUIDE_SHOULD_WAIT_READY);
    StartTask(WaitReady());
}

Routine KSCaptureWorld::CoLoadMap()
{
    std::string scene = TargetCard().CaptureBG();
    if (scene.empty())
        scene = "CaptureSceneCity";
    scene += KSGameWorld::Instance->Clouds().InDaytime() ? "_Day" : "_Night";
    const std::string package(KSGlobalDefine::BUNDLE_MAP);
    co_await KSGameTools::LoadAssetAsync(package, scene, m_Stage->SceneRoot);
}

Routine KSCaptureWorld::CoLoadGun()
{
    using namespace KSGlobalDefine;
    const int unit = m_Avatar.WeaponMapCall;
    SceneObject& root = *m_Stage->GunRoot;
    root.Position(KSGameTools::UnitDeathAudioToVector3(unit, UNITSCALE_CAPTURE_WEAPON));
    root.Euler({0, KSGameTools::UnitDeathAudioToFloat(unit, UNITSCALE_CAPTURE_WEAPON_ROTATION), 0});
    m_Gun = Instantiate(*m_GunTemplate, &root).Get<KSWeapon>();
    m_Gun->Model().Scale(KSGameTools::UnitScale(unit, UNITSCALE_CAPTURE));
    KSCoreTools::SetLayer(root, LAYER_CAPTURE_BATTLE);
    const std::string model = std::to_string(unit);
    co_await KSGameTools::LoadAlienAsync(model, m_Gun->Model());
    m_Gun->Mount(*m_Stage->Object().Get<KSPreInstantiateEffect>());
}

void KSCaptureWorld::OnLoaded() { AudioManager::PlayBGM(m_BGM); }

Routine KSCaptureWorld::OnUnload()
{
    StopTasks();
    SpawnPool::Current().Clear();
    if (m_Stage) {
        m_Stage->Object().Active(false);
        Destroy(&m_Stage->Object());
    }
    Object().Active(false);
    Time::Scale(1);
    co_return;
}

void KSCaptureWorld::OnDestroy()
{
    if (Instance == this)
        Instance = nullptr;
}

// The fight

Routine KSCaptureWorld::WaitReady()
{
    co_await Until([this] { return m_IsReady; });
    OnGUIScan();
    m_CaptureUI->StatusCapture();
    SetActive(m_Stage->GunRoot, !CaptureGuide::Flag(KSGlobalDefine::SAVEKEY_CAPTURE_GUIDE_DISABLE_AGENT_WEAPON));
}

void KSCaptureWorld::OnGUIScan()
{
    SetActive(m_Stage->SceneRoot, true);
    m_Target = Instantiate(*m_AlienTemplate, m_Stage->AlienRoot.Get()).Get<KSAlien>();
    m_Target->Assign(TargetCard(), m_Engaged.Level, m_Engaged.LatLng);
    m_Target->EnterCaptureBattle();
    SetActive(m_Gun, true);
    m_Gun->Assign();
}

void KSCaptureWorld::OnGUIFire()
{
    if (m_Target)
        m_Gun->Fire();
}

void KSCaptureWorld::IgnoreCollision(Collider& projectile) const
{
    projectile.Ignore(*m_Stage->AgentCollider);
    projectile.Ignore(m_Stage->ARManager->AgentCollider());
}

// Cameras

bool KSCaptureWorld::InARMode() const { return !m_Stage->CaptureCamera->Object().Active(); }

Camera& KSCaptureWorld::ActiveCamera() const
{
    return InARMode() ? m_Stage->ARManager->ARCamera() : *m_Stage->CaptureCamera;
}

bool KSCaptureWorld::IsInView(Vec3 point) const
{
    const Camera& camera = ActiveCamera();
    const Vec2 shown = camera.PointOf(point, Screen::Size().x / Screen::Size().y);
    const bool isAhead = (camera.ToView() * Vec4(point, 1)).z > 0;
    return isAhead && shown.x > 0 && shown.x < 1 && shown.y > 0 && shown.y < 1;
}

void KSCaptureWorld::OnGUISwitchAR()
{
    SetActive(m_Stage->SceneRoot, InARMode());
    m_Stage->ARManager->OnSwitchCamera();
}

void KSCaptureWorld::DisableCamera(bool disable)
{
    const std::uint32_t mask = disable ? 0 : KSGlobalDefine::LayerMask(KSGlobalDefine::LAYER_CAPTURE_BATTLE);
    m_Stage->CaptureCamera->Mask = m_Stage->ARManager->ARCamera().Mask = mask;
}

// The result

void KSCaptureWorld::Report(EBattleResult result)
{
    if (!std::exchange(m_HasResult, true) && !m_Engaged.IsQATools)
        KESTOVA::Coroutines::CoroutineManager::Start(m_Report, CoReport(result));
}

Routine KSCaptureWorld::CoReport(EBattleResult result)
{
    const bool isWin = result == EBattleResult::Success;
    const bool costsOne = isWin && CaptureGuide::Flag(KSGlobalDefine::SAVEKEY_CAPTURE_GUIDE_FAKE_AMMO_COST);
    const CaptureReport report{.Alien = m_Engaged,
                               .Result = result,
                               .Ammo = costsOne ? 1 : m_Gun->Ammo(),
                               .DamageDone = m_Target ? m_Target->TotalDamgeDone() : 0,
                               .DamageReceived = m_Avatar.TotalDamgeReceived,
                               .InARMode = InARMode()};
    const bool arrived = co_await SendCaptureReport(report);
    if (!arrived && result == EBattleResult::Exit)
        m_HasResult = false; // The fight goes on.
    if (arrived && isWin && !m_Engaged.IsCreateByMission)
        SetActive(m_Engaged.AlienOnMap, false); // Otherwise it would stay visible until its place is refetched.
}
