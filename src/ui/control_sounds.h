// The sounds of buttons and toggles.
#pragma once

#include "engine/audio/sound.h"
#include "engine/ui/controls/tappable.h"

// Plays them for every control. The root of the windows has one.
class ControlSounds final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Tap", &ControlSounds::m_Tap);
        type.Field("Switch", &ControlSounds::m_Switch);
        type.Field("Refuse", &ControlSounds::m_Refuse);
    }

    void OnCreate() override;

private:
    Asset<Sound> SoundOf(const Tappable& control) const;

    Asset<Sound> m_Tap, m_Switch;
    Asset<Sound> m_Refuse; // For a control that isn't interactable.
};

// Gives the control on the same object another sound: `TapSound: { Sound: ui/page }`. Without a sound, it is silent.
class TapSound final : public Component
{
public:
    static void Describe(auto& type) { type.Field("Sound", &TapSound::Clip); }

    Asset<Sound> Clip;
};
