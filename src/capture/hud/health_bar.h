// A bar of the capture HUD: health, the alien's attack timer, ammunition. The template is capture/bar.
#pragma once

#include "engine/animation/gradient.h"
#include "engine/animation/tween.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"

class KSHealthBar final : public Component
{
public:
    enum class ColorMode
    {
        Single,
        Gradient // By the fraction.
    };
    friend EnumNames Names(ColorMode) { return {"Single", "Gradient"}; }
    enum class DisplayText
    {
        Disabled,
        Percentage,
        CurrentValue,
        CurrentAndMaxValues
    };
    friend EnumNames Names(DisplayText) { return {"Disabled", "Percentage", "CurrentValue", "CurrentAndMaxValues"}; }

    static void Describe(auto& type)
    {
        type.Field("Fill", &KSHealthBar::m_Fill);
        type.Field("ColorMode", &KSHealthBar::m_ColorMode);
        type.Field("Color", &KSHealthBar::BarColor);
        type.Field("Gradient", &KSHealthBar::m_Gradient);
        type.Field("DisplayText", &KSHealthBar::m_DisplayText);
        type.Field("Text", &KSHealthBar::m_Text);
        type.Field("Prefix", &KSHealthBar::m_AdditionalText);
        type.Field("Ease", &KSHealthBar::m_Ease);
        type.Field("Duration", &KSHealthBar::m_Duration);
    }

    Color BarColor; // Taken at Init().

    void Init();                   // Full.
    void InitGradient(float mark); // Red below this fraction, light blue from it up.

    // `onDone` is called at the end of this tween and of later ones, until a call passes another.
    void UpdateBar(double current, double maximum, bool tween, std::function<void()> onDone = nullptr);
    float CurrentFraction() const { return m_CurrentFraction; }

private:
    void UpdateGradient();
    void UpdateText();

    Ref<Image> m_Fill;
    ColorMode m_ColorMode = ColorMode::Single;
    Gradient m_Gradient;
    DisplayText m_DisplayText = DisplayText::Disabled;
    Ref<Label> m_Text;
    std::string m_AdditionalText;
    Ease m_Ease = Ease::InQuad;
    float m_Duration = 1;

    float m_CurrentFraction = 1;
    double m_MaxValue = 0;
    Tweening m_Tween;
    std::function<void()> m_OnDone;
};
