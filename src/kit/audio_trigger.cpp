/*
 * Plays the component's sound through the audio manager, on request or each time it is enabled
 * with m_PlayOnEnable set.
 */
#include "kit/audio_trigger.h"

#include "kit/audio_manager.h"

static const RegisterComponent<AudioTrigger> registered("AudioTrigger");

void AudioTrigger::Play() { AudioManager::PlaySound(m_Sound); }

void AudioTrigger::OnEnable()
{
    if (m_PlayOnEnable)
        Play();
}
