#include "engine/audio/audio_source.h"

#include "engine/audio/mixer.h"
#include "engine/core/clock.h"

#include <SDL_mixer.h>

#include <algorithm>
#include <limits>

REGISTER_COMPONENT(AudioSource, "AudioSource");

void AudioSource::Volume(float volume)
{
    m_Volume = std::clamp(volume, 0.0f, 1.0f);
    ApplyVolume();
}

void AudioSource::Mute(bool mute)
{
    m_Mute = mute;
    ApplyVolume();
}

void AudioSource::ApplyVolume()
{
    if (m_Channel < 0)
        return;
    Mix_Volume(m_Channel, m_Mute ? 0 : static_cast<int>(m_Volume * MIX_MAX_VOLUME));
}

double AudioSource::Now() const { return m_PausedAt.value_or(Time::Real()); }

bool AudioSource::IsPlaying() const { return m_Channel >= 0 && Now() < m_EndsAt; }

void AudioSource::Play() { PlayFrom(0); }

void AudioSource::PlayFrom(double second)
{
    Stop();
    if (!m_Sound || !Running())
        return;
    m_Channel = Mixer::Get().Take(m_Sound);
    ApplyVolume();
    Mixer::Get().Play(m_Channel, m_Loop, second);
    m_StartedAt = Time::Real() - second;
    m_EndsAt = m_Loop ? std::numeric_limits<double>::infinity() : Time::Real() + m_Sound->Seconds();
}

void AudioSource::Stop()
{
    if (m_Channel < 0)
        return;
    if (IsPlaying()) {                       // Otherwise the device may lag behind the clock: let it play the tail.
        constexpr int FadeMilliseconds = 80; // A sudden end pops.
        if (m_PausedAt || Mix_FadeOutChannel(m_Channel, FadeMilliseconds) == 0)
            Mix_HaltChannel(m_Channel);
    }
    Mixer::Get().Release(m_Channel);
    m_Channel = -1;
    m_PausedAt.reset();
}

void AudioSource::Pause()
{
    if (!IsPlaying() || m_PausedAt)
        return;
    Mix_Pause(m_Channel);
    m_PausedAt = Time::Real();
}

void AudioSource::Resume()
{
    if (!m_PausedAt)
        return;
    Mix_Resume(m_Channel);
    m_StartedAt += Time::Real() - *m_PausedAt;
    m_EndsAt += Time::Real() - *m_PausedAt;
    m_PausedAt.reset();
}

void AudioSource::OnEnable()
{
    if (m_PlayOnEnable)
        Play();
}

void AudioSource::OnDisable() { Stop(); }
