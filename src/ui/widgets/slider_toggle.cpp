#include "ui/widgets/slider_toggle.h"

#include "base/log.h"
#include "engine/ui/rect_transform.h"

REGISTER_COMPONENT(UISliderToggle, "SliderToggle");

void UISliderToggle::IsOn(bool on)
{
    m_ToggleState = on;
    SyncToggleState();
}

bool UISliderToggle::Toggle()
{
    IsOn(!m_ToggleState);
    OnValueChanged(m_ToggleState);
    return m_ToggleState;
}

void UISliderToggle::SyncToggleState()
{
    SetSprite(m_BackgroundImage, m_ToggleState ? m_BackgroundSpriteOn : m_BackgroundSpriteOff);
    const SceneObject* const parent = m_ToggleButton ? m_ToggleButton->Object().Parent() : nullptr;
    RectTransform* const track = parent ? RectTransform::Of(*parent) : nullptr;
    if (!track)
        return Log::Error("Unexpected hierarchy.");
    track->RebuildNow();
    const float end = track->Size().x / 2 - m_PullInPixels;
    m_ToggleButton->Transform().AnchoredPosition({m_ToggleState ? end : -end, 0});
}
