// Lets content play a sound effect: when its object appears, or when a control or an animation calls Play.
#pragma once

#include "engine/audio/sound.h"
#include "engine/core/scene_object.h"

class AudioTrigger final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Sound", &AudioTrigger::m_Sound);
        type.Field("PlayOnEnable", &AudioTrigger::m_PlayOnEnable);
        type.Method("Play", &AudioTrigger::Play);
    }

    void Play();
    void OnEnable() override;

private:
    Asset<Sound> m_Sound;
    bool m_PlayOnEnable = false;
};
