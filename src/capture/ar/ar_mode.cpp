/*
 * Moves the fight between the 3D scene and a detected floor. OnSwitchCamera leads to Enter, which
 * saves where the moved objects belong and starts scanning. OnUpdate then runs Scan until a ray
 * meets the floor, and from there on watches how far the player walks. Reposition hangs the
 * markers and the alien on new anchors, and Leave puts everything back. The permission functions
 * combine the device's answer with a stored refusal.
 */
#include "capture/ar/ar_mode.h"

#include "app/tools/unit_display.h"
#include "capture/actors/alien.h"
#include "capture/ar/ar_controls.h"
#include "capture/ar/ar_session.h"
#include "capture/capture_world.h"
#include "capture/hud/capture_hud.h"
#include "capture/testers/my_debugger.h"
#include "datacenters/game_config.h"
#include "engine/services/stored_settings.h"
#include "kit/content_names.h"
#include "kit/saved_keys.h"
#include "kit/tools/scene_tools.h"
#include "lobby/lobby_links.h"

#include <glm/gtc/quaternion.hpp>

REGISTER_COMPONENT(KSARManager, "ARManager");
FILL_LINK(LobbyLinks::HasCameraPermission, KSARManager::CheckPermissionRaw);

namespace {

constexpr std::string_view CameraPermissionKey = "KS.android.permission.CAMERA"; // 0: the player has refused.

// A missing key reads as 2, so a player who was never asked doesn't count as having refused.
bool WasPermissionRefused() { return StoredSettings::Int(CameraPermissionKey, 2) == 0; }
bool PermissionIs(ARSession::Permission state) { return ARSession::Current().CheckPermission() == state; }
ARControls& Controls() { return *KSCaptureWorld::UI().Object().Get<ARControls>(); }

} // namespace

// Support and permission

bool KSARManager::IsSupported()
{
    const ARSession::State state = ARSession::Current().SystemState();
    // Relies on the order of the states: NeedsInstall and those after it count as supported. The
    // result is stored just when it is definite; other states leave the stored text alone.
    const bool isSupported = state >= ARSession::State::NeedsInstall;
    if (isSupported || state == ARSession::State::Unsupported)
        StoredSettings::SetText(KSGlobalDefine::SAVEKEY_HARDWARE_SUPPORT_AR, isSupported ? "True" : "False");
    return isSupported;
}

bool KSARManager::IsEnabled()
{
    using KSGlobalDefine::SAVEKEY_ENABLE_AR;
    // Without a stored setting, the device's support becomes the setting. After that, any text but
    // "False" means enabled.
    if (!StoredSettings::Has(SAVEKEY_ENABLE_AR))
        StoredSettings::SetText(SAVEKEY_ENABLE_AR, IsSupported() ? "True" : "False");
    return StoredSettings::Text(SAVEKEY_ENABLE_AR) != "False";
}

bool KSARManager::CheckPermissionRaw() { return PermissionIs(ARSession::Permission::Granted); }
bool KSARManager::CheckPermissionDenied() { return IsEnabled() && PermissionIs(ARSession::Permission::Denied); }
bool KSARManager::ShouldAskPermission() { return IsSupported() && PermissionIs(ARSession::Permission::ShouldAsk); }
void KSARManager::OpenSetting() { ARSession::Current().OpenSettings(); }

bool KSARManager::RequestPermissions()
{
    if (!IsSupported() || WasPermissionRefused())
        return false;
    // When there is nothing to ask, the present permission is the answer and no prompt appears.
    if (!ShouldAskPermission())
        return CheckPermissionRaw();
    const bool granted = ARSession::Current().RequestPermission() == ARSession::Permission::Granted;
    Log::Info(granted ? "[KSARManager::CheckAndRequestPermission] We have permission to access camera!"
                      : "[KSARManager::CheckAndRequestPermission] The camera permission was refused");
    // This 0 makes later calls return false before prompting, until
    // CheckResetPermissionDeniedState finds the permission granted.
    if (!granted)
        StoredSettings::SetInt(CameraPermissionKey, 0);
    return granted;
}

void KSARManager::CheckResetPermissionDeniedState()
{
    if (IsSupported() && WasPermissionRefused() && CheckPermissionRaw()) {
        Log::Info("[KSARManager::CheckResetPermissionDeniedState] The camera permission has been granted since");
        StoredSettings::Delete(CameraPermissionKey);
        StoredSettings::Save();
    }
}

Routine KSARManager::CoSetUp()
{
    // IsSupported can't give a final answer while availability is being checked, so the reset and
    // m_Inited wait for it.
    co_await Until([] { return ARSession::Current().SystemState() != ARSession::State::CheckingAvailability; });
    CheckResetPermissionDeniedState();
    m_Inited = true;
}

// Switching

KSARManager::CRoot::CRoot(SceneObject& root)
    : Root(root), Parent(root.Parent()), Position(root.Position()), Scale(root.Scale()), Rotation(root.Rotation())
{
}

void KSARManager::CRoot::Restore() const
{
    // The parent comes first, because the saved position, rotation and scale are relative to it.
    Root->Parent(Parent.Get());
    Root->Position(Position);
    Root->Rotation(Rotation);
    Root->Scale(Scale);
}

void KSARManager::OnSwitchCamera()
{
    const bool entering = !KSCaptureWorld::Instance->InARMode();
    SetActive(KSCaptureWorld::Instance->Stage().CaptureCamera, !entering);
    SetActive(m_ARCamera, entering);
    entering ? Enter() : Leave();
}

void KSARManager::Enter()
{
    SceneObject& target = KSCaptureWorld::Instance->Target()->Object();
    // Has to run before the weapon moves to the gun point and Reposition moves the rest; otherwise
    // Leave would restore their AR places.
    m_Roots = {CRoot(target), CRoot(*m_Weapon), CRoot(*m_Lookup), CRoot(*m_Range)};
    KSCoreTools::AddChild(*m_GunPoint, *m_Weapon);
    // The alien stays hidden until Scan has found a floor for it.
    target.Active(false);
    ARSession::Current().Start(m_ARCamera->Object());
    Scanning(true);
}

void KSARManager::Leave()
{
    // A pending CoAdjustPosition must not reposition the objects once they are back in the scene.
    m_Adjust.Reset();
    // Must come before RemoveAnchors: the alien and both markers are children of anchors and would
    // be destroyed with them.
    for (const CRoot& root : std::exchange(m_Roots, {}))
        root.Restore();
    RemoveAnchors();
    Scanning(false);
    // Without this, leaving while too far away would keep the time scale at 0.
    Paused(false);
    ARSession::Current().Stop();
    const Ref<KSAlien>& target = KSCaptureWorld::Instance->Target();
    // Leaving during a scan finds the alien still hidden by Enter.
    SetActive(target, true);
    target->EnterCaptureBattle();
}

void KSARManager::Scanning(bool scanning)
{
    m_IsScanning = scanning;
    ARSession::Current().DetectPlanes(scanning);
    Controls().ShowInScanAR(scanning);
    // The weapon hangs on the gun point, so this hides it during the scan.
    SetActive(m_GunPoint, !scanning);
}

void KSARManager::PauseARSession(bool pause)
{
    if (IsSupported())
        ARSession::Current().Pause(pause);
}

// Scanning and placing

void KSARManager::OnUpdate()
{
    if (!m_ARCamera->Running() || KSCaptureWorld::UI().IsGameOver() ||
        ARSession::Current().SystemState() != ARSession::State::Tracking)
        return;
    if (m_IsScanning)
        return Scan();
    const Vec3 walked = m_ARCamera->Object().WorldPosition() - m_Start;
    // Height is ignored: having walked 3 metres in x and 4 in z gives 5, which doesn't pause yet.
    // As this runs on each tracked frame after the scan, walking back resumes the fight.
    Paused(std::hypot(walked.x, walked.z) > MaxDistance);
}

float KSARManager::AngleFromStraightDown() const
{
    const Vec3 forward = m_ARCamera->Object().WorldRotation() * Vec3(0, 0, 1);
    // Straight down, forward.y is -1 and the angle 0; a level view gives 90. Rounding can push the
    // value just past 1, where acos would return NaN, hence the clamp.
    return glm::degrees(std::acos(std::clamp(-forward.y, -1.0f, 1.0f)));
}

void KSARManager::Scan()
{
    const SceneObject& camera = m_ARCamera->Object();
    if (AngleFromStraightDown() > MYDebugger::Save().ScanAngle)
        return;
    const auto hit = ARSession::Current().Raycast(camera.WorldPosition(), camera.WorldRotation() * Vec3(0, 0, 1));
    if (!hit)
        return;
    // Both values must be set before Reposition, which reads m_ToFloor. From a camera at (0, 1.5,
    // 0) and a hit at (0, 0, 0.5), the vector is (0, -1.5, 0.5).
    m_Start = camera.WorldPosition();
    m_ToFloor = *hit - m_Start;
    Reposition();
    SetActive(KSCaptureWorld::Instance->Target(), true);
    Scanning(false);
    KESTOVA::Coroutines::CoroutineManager::Start(m_Adjust, CoAdjustPosition());
}

// Repositions it once more when the player looks up from the floor, in the new facing direction.
Routine KSARManager::CoAdjustPosition()
{
    // Near straight down, the camera's yaw says little about where the player faces, so the second
    // placement waits for a raised view.
    while (AngleFromStraightDown() < MYDebugger::Save().ScanAngle)
        co_await Seconds(0.5);
    Reposition();
}

void KSARManager::Reposition()
{
    using namespace KSGlobalDefine;
    const SceneObject& camera = m_ARCamera->Object();
    KSAlien& target = *KSCaptureWorld::Instance->Target();
    const std::int64_t unit = target.UnitData().SerialNumber();
    // Keeps just the yaw, so the anchors stay upright however the camera is tilted.
    const Quat facing = FromEuler({0, ToEuler(camera.WorldRotation()).y, 0});
    // The vector from the scan is reused from the present position: a camera at (2, 1.5, 3) with
    // (0, -1.5, 0.5) aims at (2, 0, 3.5). Facing along z, the range marker goes to (2, 0, 2.5),
    // and an alien at distance 3 to (2, 0, 6.5).
    const Vec3 aim = camera.WorldPosition() + m_ToFloor, ahead = facing * Vec3(0, 0, 1);

    RemoveAnchors(); // They are destroyed at the end of the frame; their children are reparented before that.
    const auto anchor = [&](SceneObject& object, Vec3 position) {
        KSCoreTools::AddChild(*m_Anchors.emplace_back(ARSession::Current().AddAnchor(position, facing)), object);
    };
    anchor(*m_Lookup, aim);
    anchor(*m_Range, aim - ahead);
    anchor(target.Object(), aim + ahead * KSGameTools::UnitDeathAudioToFloat(unit, UNITSCALE_AR_CAPTURE_DIS));
    target.Object().Position({0, -static_cast<float>(KSGameConfigDataCenter::GConfig().ARCaptureAlienY()), 0});
    // The anchor faces the way the player looks, so half a turn makes the alien face the player.
    // Like the position, it is relative to the anchor and must be set after the reparenting.
    target.Object().Euler({0, 180, 0});
    target.Object().Scale(KSGameTools::UnitScale(unit, UNITSCALE_AR_CAPTURE));
}

void KSARManager::RemoveAnchors()
{
    for (const Ref<SceneObject>& anchor : std::exchange(m_Anchors, {}))
        Destroy(anchor.Get());
}

void KSARManager::Paused(bool paused)
{
    Controls().ShowARPause(paused);
    // Resuming sets the scale to 1 whatever it was before the pause.
    Time::Scale(paused ? 0 : 1);
}
