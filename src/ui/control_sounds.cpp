#include "ui/control_sounds.h"

#include "engine/ui/controls/toggle.h"
#include "engine/ui/pointers.h"
#include "kit/audio/audio_manager.h"

REGISTER_COMPONENT(ControlSounds, "ControlSounds");
REGISTER_COMPONENT(TapSound, "TapSound");

void ControlSounds::OnCreate()
{
    World::Current().Get<Pointers>().OnControlTapped.Add(
        *this, [this](const Tappable& control) { AudioManager::PlaySound(SoundOf(control)); });
}

Asset<Sound> ControlSounds::SoundOf(const Tappable& control) const
{
    if (!control.Usable())
        return m_Refuse;
    if (const TapSound* const own = control.Object().Get<TapSound>())
        return own->Clip;
    return dynamic_cast<const Toggle*>(&control) ? m_Switch : m_Tap;
}
