#include "battle/components/fixed_animation.h"

#include "engine/core/clock.h"
#include "engine/graphics/renderer.h"
#include "kit/chance.h"

#include <numbers>

REGISTER_COMPONENT(AutoMove, "AutoMove");
REGISTER_COMPONENT(AutoRotation, "AutoRotation");
REGISTER_COMPONENT(KSRoll, "Roll");
REGISTER_COMPONENT(PositionRepeater, "PositionRepeater");
REGISTER_COMPONENT(UVAnimator, "UVAnimator");
REGISTER_COMPONENT(AcUnitController, "AcUnit");

namespace {

// The phase of the current cycle, from 0 to 1.
float CyclePhase(double cyclesPerSecond)
{
    const double cycles = Time::Now() * cyclesPerSecond;
    return std::isfinite(cycles) ? static_cast<float>(cycles - std::floor(cycles)) : 0;
}

void TurnBy(SceneObject& object, Vec3 degreesPerSecond)
{
    object.Rotation(glm::normalize(object.Rotation() * FromEuler(degreesPerSecond * Time::Delta())));
}

} // namespace

void AutoMove::OnUpdate()
{
    if (!IsPlaying())
        return;
    const Vec3 along{m_XCurve.At(CyclePhase(1.0 / m_MoveTime.x)), m_YCurve.At(CyclePhase(1.0 / m_MoveTime.y)),
                     m_ZCurve.At(CyclePhase(1.0 / m_MoveTime.z))};
    Object().Position(m_LocalPosition + m_MoveFactor * along);
}

void AutoRotation::OnUpdate()
{
    if (IsPlaying())
        TurnBy(Object(), m_AnglesPerSecond);
}

void KSRoll::OnUpdate()
{
    m_Angle = std::fmod(m_Angle + (m_IsClockwise ? -1 : 1) * m_RollSpeed * Time::Delta(), 360.0f);
    Object().Euler({0, 0, m_Angle});
}

void PositionRepeater::OnUpdate()
{
    SceneObject& target = m_Target ? *m_Target : Object();
    target.Position(m_Offset * std::sin(2 * std::numbers::pi_v<float> * CyclePhase(1.0 / m_Speed)));
}

void UVAnimator::OnUpdate()
{
    Renderer& renderer = *Object().Get<Renderer>();
    if (m_OffsetSpeed != Vec2(0)) {
        renderer.PictureOffset = {m_OffsetCurve.At(CyclePhase(m_OffsetSpeed.x)),
                                  m_OffsetCurve.At(CyclePhase(m_OffsetSpeed.y))};
    }
    if (m_ScaleSpeed != Vec2(0))
        renderer.PictureScale = m_ScaleSpeed * m_ScaleCurve.At(CyclePhase(1));
}

void AcUnitController::OnFirstFrame() { Object().Euler({0, static_cast<float>(Chance::Below(180)), 0}); }
void AcUnitController::OnUpdate() { TurnBy(*m_FanObj, {0, 200, 0}); }
