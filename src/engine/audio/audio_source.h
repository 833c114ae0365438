// Sound: the component that plays one, and the device behind it.
#pragma once

#include "engine/audio/sound.h"
#include "engine/core/scene_object.h"

// Stops when its object is deactivated. Plays one sound at a time.
class AudioSource final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Sound", &AudioSource::m_Sound);
        type.Field("Loop", &AudioSource::m_Loop);
        type.Field("PlayOnEnable", &AudioSource::m_PlayOnEnable);
        type.Property("Volume", &AudioSource::Volume, &AudioSource::Volume);
        type.Property("Mute", &AudioSource::Mute, &AudioSource::Mute);
        type.Method("Play", &AudioSource::Play);
        type.Method("Stop", &AudioSource::Stop);
    }

    // These two hold from the next Play() on.
    const Asset<::Sound>& Sound() const { return m_Sound; }
    void Sound(Asset<::Sound> sound) { m_Sound = std::move(sound); }
    bool Loop() const { return m_Loop; }
    void Loop(bool loop) { m_Loop = loop; }

    float Volume() const { return m_Volume; } // 0 to 1.
    void Volume(float volume);
    bool Mute() const { return m_Mute; } // A muted sound goes on unheard.
    void Mute(bool mute);

    void Play(); // From the beginning, also when it plays already.
    void Stop();
    void Pause();
    void Resume();

    // From Play() until the sound has ended or was stopped; a pause counts as playing. The clock decides, not the
    // device, so that a game goes the same way without one.
    bool IsPlaying() const;

    void OnEnable() override;
    void OnDisable() override;

private:
    double Now() const;
    void ApplyVolume();

    Asset<::Sound> m_Sound;
    bool m_Loop = false;
    bool m_PlayOnEnable = false;
    float m_Volume = 1;
    bool m_Mute = false;

    int m_Channel = -1; // None before Play() and after Stop().
    double m_EndsAt = 0;
    std::optional<double> m_PausedAt;
};
