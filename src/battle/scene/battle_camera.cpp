#include "battle/scene/battle_camera.h"

#include "battle/scene/view_space.h"
#include "engine/core/clock.h"
#include "engine/core/vectors.h"
#include "engine/effects/camera_shake.h"
#include "simulation/units/unit.h"

REGISTER_COMPONENT(KSCameraManager, "BattleCamera");
REGISTER_COMPONENT(UnitCameraClips, "UnitCameraClips");

KSCameraManager::Pose KSCameraManager::Pose::ForSide(int side) const
{
    return side == 0 ? *this : Pose{{-At.x, At.y, -At.z}, Pitch, Yaw + 180, Distance};
}

void KSCameraManager::SetUp(int viewingSide, Framing framing, int rows)
{
    m_ViewingSide = viewingSide;
    m_Framing = framing;
    m_FieldSize = framing == Framing::Field ? static_cast<float>(rows) / 30 : 1;
    RecoverImmediate();
}

KSCameraManager::Pose KSCameraManager::ReadyPose() const
{
    const Pose& ready = m_Ready.at(static_cast<std::size_t>(m_Framing));
    const Pose& view = m_ReviewViews.at(m_CurrentReviewIndex);
    return Pose{ready.At * m_FieldSize + view.At, ready.Pitch + view.Pitch, ready.Yaw + view.Yaw,
                ready.Distance * view.Distance * m_FieldSize}
        .ForSide(m_ViewingSide);
}

void KSCameraManager::NextView()
{
    m_CurrentReviewIndex = (m_CurrentReviewIndex + 1) % m_ReviewViews.size();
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

void KSCameraManager::PlayImmediate(const KSWardlineAI& unit, Vec3 attacker, Vec3 target)
{
    const bool isMelee = unit.IsMeleeCommand;
    const auto own = m_UnitClips.find({unit.Data.Serial, unit.CommandGive == SKILL_TRIGGER::TRIGGER_ATTACK});
    Pose pose = own != m_UnitClips.end() ? own->second : isMelee ? m_NearAttack : m_FarAttack;
    pose.At += isMelee ? target : (attacker + target) / 2.0f;
    pose.Yaw += YawOf(target - attacker);
    Move(m_Pose, pose, 0.45f);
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
    m_WinnersSpread = high.x - low.x;
}

Routine KSCameraManager::PlayBattleResult(int side)
{
    constexpr float DistancePerSpread = 1.9f;
    Shot shot = m_Win;
    for (Pose* const pose : {&shot.From, &shot.To}) {
        pose->At += Pose{m_WinnersCenter}.ForSide(side).At;
        pose->Distance += m_WinnersSpread * DistancePerSpread;
    }
    return CoPlay(shot, side);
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
