#include "kit/audio/audio_trigger.h"

#include "kit/audio/audio_manager.h"

REGISTER_COMPONENT(AudioTrigger, "AudioTrigger");

void AudioTrigger::Play() { AudioManager::PlaySound(m_Sound); }

void AudioTrigger::OnEnable()
{
    if (m_PlayOnEnable)
        Play();
}
