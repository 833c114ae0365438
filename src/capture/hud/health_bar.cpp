#include "capture/hud/health_bar.h"

#include "base/format.h"

REGISTER_COMPONENT(KSHealthBar, "CaptureBar");

void KSHealthBar::Init()
{
    m_Fill->Amount(m_CurrentFraction = 1);
    m_Fill->Tint(BarColor);
    UpdateGradient();
}

void KSHealthBar::InitGradient(float mark)
{
    m_Gradient = Gradient({{mark - 0.01f, {1, 0, 0, 1}}, {mark, {0, 210 / 255.0f, 1, 1}}});
}

void KSHealthBar::UpdateBar(double current, double maximum, bool tween, std::function<void()> onDone)
{
    if (!m_Fill)
        return;
    m_CurrentFraction = maximum > 0 ? static_cast<float>(std::clamp(current / maximum, 0.0, 1.0)) : 0;
    m_MaxValue = maximum;
    if (onDone)
        m_OnDone = std::move(onDone);
    m_Tween.Stop();
    if (tween)
        m_Tween = Tween(m_Fill).To("Image.Amount", m_CurrentFraction, m_Duration, m_Ease).OnEnd(m_OnDone);
    else
        m_Fill->Amount(m_CurrentFraction);
    UpdateGradient();
    UpdateText();
}

void KSHealthBar::UpdateGradient()
{
    if (m_ColorMode == ColorMode::Gradient)
        m_Fill->Tint(m_Gradient.At(m_CurrentFraction));
}

void KSHealthBar::UpdateText()
{
    constexpr std::string_view Patterns[] = {"", "{0}{1:F0}%", "{0}{2:F0}", "{0}{2:F0} / {3}"};
    if (m_DisplayText != DisplayText::Disabled)
        SetText(m_Text, Format(Patterns[static_cast<int>(m_DisplayText)], m_AdditionalText, m_CurrentFraction * 100.0,
                               m_CurrentFraction * m_MaxValue, m_MaxValue));
}
