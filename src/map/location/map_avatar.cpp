#include "map/location/map_avatar.h"

#include "app/content/outfit_loader.h"
#include "datacenters/game_config.h"
#include "datacenters/player_progress.h"
#include "engine/animation/animator.h"
#include "engine/core/clock.h"
#include "kit/chance.h"
#include "kit/content_names.h"
#include "map/avatar/ride.h"
#include "map/location/gps_interface.h"
#include "map/lures/avatar_lure.h"
#include "map/map_access.h"
#include "map/tiles/tile_streaming.h"
#include "map/town/town_page.h"
#include "map/view/zoom_in.h"

#include <glm/gtc/quaternion.hpp>

using KESTOVA::Coroutines::CoroutineManager;
using KSGameConfigDataCenter::GConfig;

REGISTER_COMPONENT(KSMoveAvatar, "MoveAvatar");

void KSMoveAvatar::OnFirstFrame()
{
    GpsInterface& gps = KSMapsExt::GpsInterface();
    gps.OnFirstMove.Add(*this, [this](LatLng position) { Object().Position(KSMapsExt::ToScene(position)); });
    KSMapsExt::DynamicMapsService().OnOriginMoved.Add(*this, [this] {
        m_Move.Reset();
        Object().Position({}); // The origin is where the player is.
    });
    gps.OnMove.Add(*this, [this](LatLng position) { OnMove(position); });
    gps.OnEstimatedSpeed.Add(*this, [this](double speed) { OnEstimatedSpeed(speed); });
    KSZoomStatus::Instance->OnZoomStatusChanged.Add(*this, [](bool zoomedIn) {
        if (zoomedIn && UITownPage::Instance) {
            UITownPage::Instance->ShowOverspeedWarning(false);
            UITownPage::Instance->ShowPassengerNotice(false);
        }
    });
}

void KSMoveAvatar::OnUpdate()
{
    KSMapsExt::DynamicMapsService().LowerBuildings({{Position().x, Position().z}, m_AgentCircle});
    constexpr float ClimbSpeed = 30;
    const float height = m_Stand->Position().y, step = ClimbSpeed * Time::Delta();
    const float surface = KSMapsExt::DynamicMapsService().OnSurface(Position()).y;
    m_Stand->Position({0, std::clamp(surface, height - step, height + step), 0});
}

void KSMoveAvatar::RefreshFigure()
{
    KSOutfitLoader& loader = *m_AvatarFigure->Get<KSOutfitLoader>();
    loader.Refresh(Outfit::WornBy(DataCenter::Account()));
    m_Model = loader.AvatarAnimaiton();
    ShowRide(*m_AvatarFigure, RideOf(DataCenter::Account()));
}

// Zones

void KSMoveAvatar::AgentCircle(float radius)
{
    m_AgentCircle = radius;
    m_AgentView = radius * static_cast<float>(GConfig().AgentView());
    m_CircleMarker->Scale({radius, 1, radius});
}

float KSMoveAvatar::DistanceTo(Vec3 point) const
{
    const Vec3 here = Position();
    return std::hypot(point.x - here.x, point.z - here.z);
}

AgentZones KSMoveAvatar::ZonesAt(Vec3 point) const
{
    const float distance = DistanceTo(point);
    return {.Circle = distance <= m_AgentCircle,
            .View = distance <= m_AgentView && !m_IsOverSpeed,
            .Supply = distance <= m_AgentSupply && !m_IsOverSpeed,
            .AlienCulling = distance <= m_AlienCulling};
}

Vec3 KSMoveAvatar::RandomPositionAround(float inner, float outer) const
{
    const float distance = Chance::Between(inner, outer) * m_AgentCircle;
    return Position() + FromEuler({0, Chance::Between(0.0f, 360.0f), 0}) * Vec3(0, 0, distance);
}

// Walking

void KSMoveAvatar::OnMove(LatLng position)
{
    const double now = Time::Real();
    const double sinceLast = now - m_LastMoveTime.value_or(now - m_DurationTime); // May include a long standstill.
    const double interval = m_EmaDeltaTime.Update(std::min<double>(sinceLast, m_DurationTime));
    m_LastMoveTime = now;
    m_CurrentLatLng = position;
    constexpr double Overlap = 1.1; // It never stops before the next fix.
    const float seconds = static_cast<float>(interval * Overlap);
    if (const Vec3 target = KSMapsExt::ToScene(position); target != Position())
        CoroutineManager::Start(m_Move, CoMove(Position(), target, seconds));
}

Routine KSMoveAvatar::CoMove(Vec3 start, Vec3 target, float seconds)
{
    const Vec3 way = target - start;
    const Quat facing = FromEuler({0, glm::degrees(std::atan2(way.x, way.z)), 0});
    if (glm::length(way) < m_MovingCutOffThreshold)
        seconds = m_MovingCutOffTime;
    for (float elapsed = Time::Delta(); elapsed < seconds; elapsed += Time::Delta()) {
        Play(DistanceTo(target) > static_cast<float>(MoveValue) ? EAnimationState::Run : EAnimationState::Move);
        Object().Position(start + way * (elapsed / seconds));
        m_AvatarFigure->Rotation(glm::slerp(m_AvatarFigure->Rotation(), facing, elapsed / seconds));
        co_await NextFrame();
    }
    Object().Position(target);
    co_await Seconds(m_WaitTime);
    Play(m_AnimationState == EAnimationState::Run ? EAnimationState::Move : EAnimationState::Ready);
}

void KSMoveAvatar::Play(EAnimationState state)
{
    constexpr std::string_view Clips[] = {KSGlobalDefine::ANIMATION_READY, KSGlobalDefine::ANIMATION_MOVE,
                                          KSGlobalDefine::ANIMATION_RUN};
    m_AnimationState = state;
    if (const std::string_view clip = Clips[static_cast<int>(state)]; m_Model && m_Model->State() != clip)
        m_Model->Play(clip, 0.2f);
}

// Speed limits

void KSMoveAvatar::OnEstimatedSpeed(double speed)
{
    constexpr int ThresholdOverspeedCallbackCount = 2; // One jump of the position doesn't count as speeding.
    int& count = m_ConsecutivelyOverspeedCallbackCount;
    const bool isTooFast = speed > GConfig().SoftSpeedLimit();
    if (isTooFast || count > 0)
        Log::Info(Format("OnEstimatedSpeed: {0} km/hr. ConsecutivelyOverspeedCallbackCount= {1}", speed, count));

    UITownPage* const town = UITownPage::Instance.Get();
    if (!isTooFast) {
        count = 0;
        m_IsOverSpeed = false;
        if (town)
            town->ShowOverspeedWarning(false);
        return;
    }
    CoroutineManager::Start(m_SlowDown, CoSlowDownWhenStill());
    if (++count < ThresholdOverspeedCallbackCount)
        return;
    const bool isOverHardLimit = speed > GConfig().HardSpeedLimit();
    m_IsOverSpeed = m_IsOverSpeed || isOverHardLimit;
    if (town && KSZoomStatus::Instance->GetStatus() == KSZoomStatus::ZoomStatus::OUT) {
        if (isOverHardLimit)
            town->ShowOverspeedWarning(true);
        if (!EverConfirmPassengerNotice)
            town->ShowPassengerNotice(true);
    }
}

// A position that stays the same reports no speed at all.
Routine KSMoveAvatar::CoSlowDownWhenStill()
{
    co_await RealSeconds(10);
    OnEstimatedSpeed(0);
}
