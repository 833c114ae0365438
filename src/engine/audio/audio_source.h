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

    // These two take effect at the next Play().
    const Asset<::Sound>& Sound() const { return m_Sound; }
    void Sound(Asset<::Sound> sound) { m_Sound = std::move(sound); }
    bool Loop() const { return m_Loop; }
    void Loop(bool loop) { m_Loop = loop; }

    float Volume() const { return m_Volume; } // 0 to 1.
    void Volume(float volume);
    bool Mute() const { return m_Mute; } // A muted sound keeps playing silently.
    void Mute(bool mute);

    void Play();                  // Plays from the start, even if it is already playing.
    void PlayFrom(double second); // Streamed music that loops may begin at any second of any round.
    void Stop();
    void Pause();
    void Resume();

    // From Play() until the sound has ended or was stopped; a pause counts as playing. The clock decides, not the
    // device, so that the game behaves the same without one.
    bool IsPlaying() const;
    double Second() const { return Now() - m_StartedAt; } // Of the sound; a loop counts on.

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

    int m_Channel = -1; // -1 before Play() and after Stop().
    double m_StartedAt = 0, m_EndsAt = 0;
    std::optional<double> m_PausedAt;
};
