// A bar with a number: a unit's hit points, its shield, or its fusion shield.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/text/label.h"
#include "simulation/units/unit.h"

class WLBattlePointBar final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Fill", &WLBattlePointBar::m_FillImage);
        type.Field("Label", &WLBattlePointBar::m_PointLabel);
    }

    // The fill smoothly follows the attribute, which must stay alive while the bar is active.
    void ChangeTarget(const KSAttribute<int>& attribute) { m_Attribute = &attribute; }
    // These show immediately.
    void ChangeValue(float ratio);
    void ChangeValue(int current, int maximum);

    void SetColor(Color color);
    void SetPointLabelActive(bool active) { SetActive(m_PointLabel, active); }
    void EnlargeLabel(float scale, float rise); // Relative to the bar; it rises with its size.
    void PerformBeat();                         // flashes white

    void OnCreate() override { m_OriginColor = m_FillImage->Tint(); }
    void OnDisable() override { m_FillImage->Tint(m_OriginColor); }
    void OnLateUpdate() override;

private:
    Ref<Image> m_FillImage;
    Ref<Label> m_PointLabel;

    const KSAttribute<int>* m_Attribute = nullptr;
    Color m_OriginColor;
};
