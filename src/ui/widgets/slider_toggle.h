// An on/off switch whose knob sits at one end of its track. The shipped game doesn't use it.
#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/image.h"

class UISliderToggle final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Background", &UISliderToggle::m_BackgroundImage);
        type.Field("SpriteOn", &UISliderToggle::m_BackgroundSpriteOn);
        type.Field("SpriteOff", &UISliderToggle::m_BackgroundSpriteOff);
        type.Field("Knob", &UISliderToggle::m_ToggleButton);
        type.Field("PullIn", &UISliderToggle::m_PullInPixels);
        type.Field("On", &UISliderToggle::m_ToggleState);
        type.Field("OnChange", &UISliderToggle::OnValueChanged);
        type.Method("Toggle", &UISliderToggle::Flip);
    }

    bool IsOn() const { return m_ToggleState; }
    void IsOn(bool on); // Raises no event.
    bool Toggle();      // Returns the new state.
    void SyncToggleState();

    Event<bool> OnValueChanged;

    void OnFirstFrame() override { SyncToggleState(); }

private:
    void Flip() { Toggle(); }

    Ref<Image> m_BackgroundImage;
    Asset<Texture> m_BackgroundSpriteOn, m_BackgroundSpriteOff;
    Ref<Button> m_ToggleButton; // The knob. Its parent is the track.
    float m_PullInPixels = 0;   // From the track's ends to the knob's centre.
    bool m_ToggleState = false;
};
