#include "battle/scene/battle_camera.h"

#include "battle/scene/view_space.h"
#include "engine/core/clock.h"
#include "engine/core/vectors.h"
#include "engine/effects/camera_shake.h"
#include "engine/graphics/screen.h"
#include "kit/seconds_or_tap.h"
#include "simulation/units/unit.h"

#include <limits>
#include <numeric>

REGISTER_COMPONENT(KSCameraManager, "BattleCamera");
REGISTER_COMPONENT(UnitCameraClips, "UnitCameraClips");

namespace {

bool IsScreenWide() { return Screen::Size().x > Screen::Size().y; }

} // namespace

KSCameraManager::Pose KSCameraManager::Pose::ForSide(int side) const
{
    return side == 0 ? *this : Pose{{-At.x, At.y, -At.z}, Pitch, Yaw + 180, Distance};
}

void KSCameraManager::SetUp(int viewingSide, Framing framing, int rows)
{
    m_ViewingSide = viewingSide;
    m_Framing = framing;
    m_IsWide = IsScreenWide();
    m_FieldSize = framing == Framing::Field ? static_cast<float>(rows) / 30 : 1;
    RecoverImmediate();
}

KSCameraManager::Pose KSCameraManager::ReadyPose() const
{
    const Pose& ready = (m_IsWide ? m_ReadyWide : m_Ready).at(static_cast<std::size_t>(m_Framing));
    const Pose& view = m_ReviewViews.at(m_CurrentReviewIndex);
    return Pose{ready.At * m_FieldSize + view.At, ready.Pitch + view.Pitch, ready.Yaw + view.Yaw,
                ready.Distance * view.Distance * m_FieldSize}
        .ForSide(m_ViewingSide);
}

void KSCameraManager::NextView()
{
    m_CurrentReviewIndex = (m_CurrentReviewIndex + 1) % m_ReviewViews.size();
    if (Time::Scale() == 0) // The camera can't move while a replay is paused.
        return RecoverImmediate();
    m_IsReady = false;
    Recover();
}

void KSCameraManager::Shake(float strength)
{
    CameraShake& shake = *Object().Get<CameraShake>();
    if (shake.Shaking() && strength < m_ShakeStrength)
        return;
    m_ShakeStrength = strength;
    shake.Distance = 0.16f * strength;
    shake.Angle = 0.6f * strength;
    shake.Shake();
}

void KSCameraManager::LeanTowards(Vec3 attacker, Vec3 target)
{
    Pose closer = ReadyPose();
    closer.At = glm::mix(closer.At, (attacker + target) / 2.0f, 0.3f);
    closer.Distance *= 0.92f;
    closer.Pitch -= 3;
    Move(m_Pose, closer, 0.6f);
}

void KSCameraManager::AddClips(std::int64_t unit, const UnitCameraClips& clips)
{
    for (const bool isAttack : {true, false}) {
        if (const Pose& pose = isAttack ? clips.Attack : clips.Special; pose.Distance > 0)
            m_UnitClips.try_emplace({unit, isAttack}, pose);
    }
}

void KSCameraManager::PlayImmediate(const KSWardlineAI& unit, Vec3 attacker, const std::vector<Vec3>& reached)
{
    const Vec3 target = std::accumulate(reached.begin(), reached.end(), Vec3(0)) / static_cast<float>(reached.size());
    const bool isMelee = unit.IsMeleeCommand;
    const auto own = m_UnitClips.find({unit.Data.Serial, unit.CommandGive == SKILL_TRIGGER::TRIGGER_ATTACK});
    Pose pose = own != m_UnitClips.end() ? own->second : isMelee ? m_NearAttack : m_FarAttack;
    pose.At += isMelee ? target : (attacker + target) / 2.0f;
    const Vec3 ahead = ToVec3(FVector3::Forward.ForSide(unit.Side())), aim = target - attacker;
    pose.Yaw += YawOf(glm::dot(aim, ahead) > 1 ? aim : ahead); // Its own team stands beside it, or behind.
    if (m_IsWide)
        pose.Distance *= 0.88f;
    std::vector<Vec3> places = reached;
    places.push_back(isMelee ? target : attacker);
    Move(m_Pose, Including(pose, places), 0.45f);
}

KSCameraManager::Pose KSCameraManager::Including(Pose pose, const std::vector<Vec3>& places) const
{
    constexpr float UnitRadius = 1.2f;
    const Quat rotation = FromEuler({pose.Pitch, pose.Yaw, 0});
    const float widthPerDepth = 1 / GetCamera().ToClip(Screen::Size().x / Screen::Size().y)[0][0]; // Half of it.
    float left = std::numeric_limits<float>::max(), right = -left;
    for (const Vec3& place : places) {
        const Vec3 seen = glm::inverse(rotation) * (place - pose.At);
        left = std::min(left, seen.x - UnitRadius + seen.z * widthPerDepth);
        right = std::max(right, seen.x + UnitRadius - seen.z * widthPerDepth);
    }
    pose.At += rotation * Vec3((left + right) / 2, 0, 0);
    pose.Distance = std::max(pose.Distance, (right - left) / (2 * widthPerDepth));
    return pose;
}

void KSCameraManager::Recover()
{
    if (!m_IsReady)
        Move(m_Pose, ReadyPose(), 0.45f);
    m_IsReady = true;
}

void KSCameraManager::RecoverImmediate()
{
    Move(ReadyPose(), ReadyPose(), 0);
    m_IsReady = true;
}

void KSCameraManager::FrameWinners(const std::vector<Vec3>& places)
{
    Vec3 low = places.empty() ? Vec3(0) : places.front(), high = low;
    for (const Vec3& place : places) {
        low = glm::min(low, place);
        high = glm::max(high, place);
    }
    m_WinnersCenter = (low + high) / 2.0f;
    constexpr float LeastSpread = 6; // That of four. Closer, the players' plates would cover the faces of the winners.
    m_WinnersSpread = std::max(high.x - low.x, LeastSpread);
}

Routine KSCameraManager::PlayBattleResult(int side)
{
    constexpr float DistancePerSpread = 1.9f;
    Shot shot = m_Win;
    for (Pose* const pose : {&shot.From, &shot.To}) {
        pose->At += Pose{m_WinnersCenter}.ForSide(side).At;
        pose->Distance += m_WinnersSpread * DistancePerSpread;
    }
    Move(shot.From.ForSide(side), shot.To.ForSide(side), shot.Seconds, Ease::OutQuad);
    co_await SecondsOrTap(shot.Seconds);
}

Routine KSCameraManager::PlayOpening()
{
    constexpr float FlightSeconds = 2.4f;
    Move(m_Opening.ForSide(m_ViewingSide), ReadyPose(), FlightSeconds, Ease::OutQuad);
    m_IsReady = true;
    co_await Seconds(FlightSeconds);
}

Routine KSCameraManager::CoPlay(Shot shot, int side)
{
    Move(shot.From.ForSide(side), shot.To.ForSide(side), shot.Seconds, Ease::OutQuad);
    co_await Seconds(shot.Seconds);
}

void KSCameraManager::Move(const Pose& from, const Pose& to, float seconds, Ease ease)
{
    m_Move = {from, to, seconds};
    m_Move.To.Yaw = from.Yaw + std::remainder(to.Yaw - from.Yaw, 360.0f);
    m_Ease = ease;
    m_Elapsed = 0;
    m_IsReady = false;
    Place();
}

void KSCameraManager::OnUpdate()
{
    if (const bool isWide = IsScreenWide(); isWide != m_IsWide) {
        m_IsWide = isWide;
        if (m_IsReady)
            RecoverImmediate();
    }
    if (m_Elapsed >= m_Move.Seconds)
        return;
    m_Elapsed += Time::Delta();
    Place();
}

void KSCameraManager::Place()
{
    const float weight = m_Elapsed < m_Move.Seconds ? Eased(m_Ease, m_Elapsed / m_Move.Seconds) : 1;
    const Pose &from = m_Move.From, &to = m_Move.To;
    m_Pose = {glm::mix(from.At, to.At, weight), glm::mix(from.Pitch, to.Pitch, weight),
              glm::mix(from.Yaw, to.Yaw, weight), glm::mix(from.Distance, to.Distance, weight)};
    Object().Euler({m_Pose.Pitch, m_Pose.Yaw, 0});
    Object().Position(m_Pose.At - Object().Rotation() * Vec3(0, 0, m_Pose.Distance));
}
