// All that the game plays: one piece of music, and any number of sound effects.
#pragma once

#include "engine/audio/audio_source.h"
#include "kit/iks_singleton.h"

namespace KESTOVA::Audio {

// Stands on an object that lives as long as the program.
class AudioManager final : public IKSSingleton<AudioManager>
{
public:
    static constexpr int INFINITE_LOOP = -1;

    // Without a manager these do nothing: a late sound is no error.

    // So many times in a row. None when the clip is unset, when sounds are skipped, or when the same clip has begun
    // less than 0.2 seconds ago: many units that are hit at once make one sound.
    static Ref<AudioSource> PlaySound(Asset<Sound> clip, int playCount = 1);
    static void StopSound(const Ref<AudioSource>& sound);
    static void StopAllSound();

    // Cross-fades the music: out, then in. None is silence. The same clip keeps playing.
    static void PlayBGM(Asset<Sound> clip);
    static void StopBGM() { PlayBGM(nullptr); }

    // Whether new sounds and changes of the music are ignored: the player's settings.
    bool skipPlaySound() const { return m_SkipSounds; }
    void skipPlaySound(bool skip) { m_SkipSounds = skip; }
    bool skipPlayBGM() const { return m_SkipMusic; }
    void skipPlayBGM(bool skip) { m_SkipMusic = skip; }

    // Muted sounds keep playing silently, new ones too: the window has lost focus.
    void IsSEMute(bool mute);
    void IsBGMMute(bool mute) { m_Music->Mute(mute); }

    void OnUpdate() override;

private:
    struct SERecord
    {
        Ref<AudioSource> Source;
        int PlaysLeft;
        float Age = 0; // In game time.
    };

    void Init() override;
    Routine CoChangeMusic(Asset<Sound> clip);
    Routine CoFadeMusic(float volume);

    Ref<AudioSource> m_Music;
    Ref<SceneObject> m_Effects; // A source each.
    std::vector<SERecord> m_Playing;
    bool m_SkipSounds = false;
    bool m_SkipMusic = false;
    bool m_MuteSounds = false;
};

} // namespace KESTOVA::Audio

using KESTOVA::Audio::AudioManager;
