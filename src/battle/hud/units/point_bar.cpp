#include "battle/hud/units/point_bar.h"

#include "base/format.h"
#include "engine/core/clock.h"
#include "kit/animation_tasks.h"

#include <cmath>

REGISTER_COMPONENT(WLBattlePointBar, "PointBar");

namespace {

float FillRatio(int current, int maximum) { return maximum > 0 ? static_cast<float>(current) / maximum : 0; }

} // namespace

void WLBattlePointBar::ChangeValue(float ratio)
{
    m_FillImage->Amount(ratio);
    SetText(m_PointLabel, Format("{0}%", std::lrint(ratio * 100)));
}

void WLBattlePointBar::ChangeValue(int current, int maximum)
{
    m_FillImage->Amount(FillRatio(current, maximum));
    SetText(m_PointLabel, current);
}

void WLBattlePointBar::SetColor(Color color)
{
    m_OriginColor = color;
    m_FillImage->Tint(color);
}

void WLBattlePointBar::EnlargeLabel(float scale, float rise)
{
    m_PointLabel->Object().Scale(Vec3(scale));
    m_PointLabel->Transform().AnchoredPosition({0, (scale - 1) * rise});
}

void WLBattlePointBar::PerformBeat()
{
    if (!Running())
        return;
    StopTasks();
    m_FillImage->Tint({1, 1, 1, 1});
    StartTask(WLAnimator::TweenColor(m_FillImage, m_OriginColor, 0.15f));
}

void WLBattlePointBar::OnLateUpdate()
{
    constexpr float SmoothingSeconds = 0.15f, SnapThreshold = 0.002f;
    if (!m_Attribute)
        return;
    const float ratio = FillRatio(m_Attribute->Current, m_Attribute->Maxmal);
    const float left = (m_FillImage->Amount() - ratio) * std::max(0.0f, 1 - Time::Delta() / SmoothingSeconds);
    m_FillImage->Amount(std::abs(left) < SnapThreshold ? ratio : ratio + left);
    SetText(m_PointLabel, m_Attribute->Current);
}
