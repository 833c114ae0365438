#include "map/view/zoom_in.h"

#include "engine/animation/tween.h"
#include "engine/ui/physics_raycaster.h"
#include "kit/layers.h"
#include "kit/tools/scene_tools.h"
#include "lobby/lobby.h"
#include "map/map_world.h"
#include "map/town/town_page.h"
#include "ui/town_culling.h"
#include "ui/windows/message_box.h"

#include <glm/gtc/quaternion.hpp>

using KESTOVA::Coroutines::CoroutineManager;

REGISTER_COMPONENT(KSZoomIn, "ZoomIn");
REGISTER_COMPONENT(KSZoomStatus, "ZoomStatus");

namespace {

// Pitch and yaw of a look along a direction.
Vec3 LookAngles(Vec3 direction)
{
    const float pitch = std::atan2(-direction.y, std::hypot(direction.x, direction.z));
    return glm::degrees(Vec3(pitch, std::atan2(direction.x, direction.z), 0));
}

} // namespace

void KSZoomIn::In(Flight flight)
{
    if (m_Stage == Stage::Out) {
        m_SavedPosition = Object().Position();
        m_SavedRotation = Object().Rotation();
    }
    m_Flight = std::move(flight);
    CoroutineManager::Start(m_Move, CoIn());
}

Routine KSZoomIn::CoIn()
{
    Enter(Stage::FlyingIn);
    const Vec3 target = m_Flight.Target->WorldPosition();
    const Vec3 direction = glm::normalize(target - Object().Position());
    const Vec3 position = target - direction * m_Flight.Distance + Vec3(0, m_Flight.OffsetY, 0);
    Tween(m_Flight.Target).Rotation({0, LookAngles(-direction).y, 0}, 0.5f);
    co_await CoFly(position, FromEuler(LookAngles(target + Vec3(0, m_AimHeight, 0) - position)));
    Enter(Stage::In);
    Notify(m_Flight.OnArrived);
}

void KSZoomIn::Out()
{
    if (m_Stage == Stage::FlyingIn || m_Stage == Stage::In)
        CoroutineManager::Start(m_Move, CoOut());
}

Routine KSZoomIn::CoOut()
{
    Enter(Stage::FlyingOut);
    Notify(m_Flight.OnLeaving);
    co_await CoFly(m_SavedPosition, m_SavedRotation);
    Enter(Stage::Out);
    Notify(m_Flight.OnReturned);
}

Routine KSZoomIn::CoFly(Vec3 position, Quat rotation)
{
    const Vec3 fromPosition = Object().Position();
    const Quat fromRotation = Object().Rotation();
    const float duration = m_Flight.Duration.value_or(m_Duration);
    for (float elapsed = 0; elapsed < duration; elapsed += Time::Delta()) {
        const float part = Eased(m_MoveEase, elapsed / duration);
        Object().Position(glm::mix(fromPosition, position, part));
        Object().Rotation(glm::slerp(fromRotation, rotation, part));
        co_await NextFrame();
    }
    Object().Position(position);
    Object().Rotation(rotation);
}

// All state that a zoom toggles is derived from its stage, so that nothing stays disabled when a zoom is interrupted.
void KSZoomIn::Enter(Stage stage)
{
    m_Stage = stage;
    m_SecondsWithoutWindow = 0;
    const bool isOut = stage == Stage::Out, showsControls = isOut || stage == Stage::FlyingOut;
    if (stage != Stage::FlyingIn)
        ZoomInFlag = nullptr;
    if (showsControls)
        ShowGameObjectByLayer();
    Object().Get<PhysicsRaycaster>()->Enabled(isOut);
    if (KSGameWorld::Instance)
        KSGameWorld::Instance->PauseAvatarCameraController(!isOut);
    if (UILobby::Instance) {
        UILobby::Instance->EnableZoonInMask(stage == Stage::FlyingIn || stage == Stage::FlyingOut);
        UILobby::Instance->ShowMainPanel(showsControls);
    }
    if (UITownPage::Instance)
        UITownPage::Instance->HideObjects(!showsControls);
}

void KSZoomIn::Notify(const std::function<void()>& callback) const
{
    if (const auto call = callback; call && m_Flight.Target) // A copy: the callback may start the next flight.
        call();
}

void KSZoomIn::OnUpdate()
{
    if (m_Stage != Stage::In || !UILobby::Instance)
        return;
    const bool isExpected = UIWindowManager::Instance->TopWindow() || UIMessage::Instance->isShown() ||
                            UILobby::Instance->IsWorking() || WLModuleManager::Instance->isLoading();
    m_SecondsWithoutWindow = isExpected ? 0 : m_SecondsWithoutWindow + Time::UnscaledDelta();
    if (m_SecondsWithoutWindow > 0.5f)
        Out();
}

// The lobby was unloaded, e.g. for a capture: the next lobby must find the camera at rest.
void KSZoomIn::OnDisable()
{
    if (m_Stage == Stage::Out || !KSGameWorld::Instance)
        return;
    m_Move.Reset();
    Object().Position(m_SavedPosition);
    Object().Rotation(m_SavedRotation);
    Enter(Stage::Out);
    Notify(m_Flight.OnLeaving);
    Notify(m_Flight.OnReturned);
}

void KSZoomIn::HideGameObjectByLayer(SceneObject& shown)
{
    using namespace KSGlobalDefine;
    ShowGameObjectByLayer();
    Camera& camera = *Object().Get<Camera>();
    camera.Mask = (camera.Mask | LayerMask(LAYER_ZOOM_IN)) & ~LayerMask(LAYER_ALIEN_PICK_UP);
    m_HidesOthers = true;
    m_HideObject = shown;
    KSCoreTools::SetLayer(shown, LAYER_ZOOM_IN);
}

void KSZoomIn::ShowGameObjectByLayer()
{
    if (const Ref<SceneObject> shown = std::exchange(m_HideObject, nullptr))
        KSCoreTools::SetLayer(*shown, KSGlobalDefine::LAYER_ALIEN_PICK_UP);
    if (std::exchange(m_HidesOthers, false) && Object().ActiveInTree())
        KSTownCullingByPagedRect::SetMainCameraCullingMask();
}

KSZoomStatus::ZoomStatus KSZoomStatus::GetStatus() const
{
    const auto* const raycaster = Object().Get<PhysicsRaycaster>();
    return !raycaster ? ZoomStatus::UNKNOWN : raycaster->Enabled() ? ZoomStatus::OUT : ZoomStatus::IN;
}

void KSZoomStatus::OnUpdate()
{
    const ZoomStatus status = GetStatus();
    if (status == ZoomStatus::UNKNOWN || status == std::exchange(m_LastZoomStatus, status))
        return;
    OnZoomStatusChanged(status == ZoomStatus::IN);
    Log::Info(status == ZoomStatus::IN ? "OnZoomStatusChanged: True" : "OnZoomStatusChanged: False");
}
