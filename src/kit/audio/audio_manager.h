// The game's audio: one music track, and any number of sound effects.
#pragma once

#include "engine/audio/audio_source.h"
#include "kit/iks_singleton.h"

#include <map>

namespace KESTOVA::Audio {

enum class AudioPlayMode
{
    RANDOM,
    ROUND_ROBIN
};
inline EnumNames Names(AudioPlayMode) { return {"Random", "RoundRobin"}; }

// Variants of one effect, played by the group's name.
struct SEGroup
{
    static void Describe(auto& type)
    {
        type.Field("Name", &SEGroup::m_GroupName);
        type.Field("PlayMode", &SEGroup::m_PlayMode);
        type.Field("Clips", &SEGroup::m_AudioClipList);
    }

    Asset<Sound> NextClip();

    std::string m_GroupName;
    AudioPlayMode m_PlayMode = AudioPlayMode::RANDOM;
    std::vector<Asset<Sound>> m_AudioClipList;
    std::size_t m_PlayIndex = 0;
};

// Attached to an object that lives for the whole run.
class AudioManager final : public IKSSingleton<AudioManager>
{
public:
    static constexpr int INFINITE_LOOP = -1;
    static constexpr float DEFAULT_BGM_VOLUME = 0.5f;

    static void Describe(auto& type) { type.Field("Groups", &AudioManager::m_CurSEGroupList); }
    void AddGroup(SEGroup group) { m_CurSEGroupList.push_back(std::move(group)); }

    // Without a manager these do nothing: a late sound isn't an error.

    // Plays it that many times in a row. Null when the clip is unset, when sounds are skipped, or when the same clip
    // started less than 0.2 seconds ago: many units that are hit at once make one sound.
    static Ref<AudioSource> PlaySound(Asset<Sound> clip, int playCount = 1);
    // The next clip of the group, at most once a frame.
    static void PlaySoundOfGroup(std::string_view groupName, int playCount = 1);
    static void StopSound(const Ref<AudioSource>& sound);
    static void StopSoundNamed(std::string_view name); // The newest effect whose clip or group has this in its name.
    static void StopAllSound();

    // Cross-fades the music: out, then in. Null is silence. The same clip keeps playing. Another one is at full volume
    // when it reaches that second, of any round: the end of its loop leads to its first note.
    static void PlayBGM(Asset<Sound> clip, double from = 0);
    static void StopBGM() { PlayBGM(nullptr); }

    // Whether new sounds and changes of the music are ignored: the player's settings.
    bool skipPlaySound() const { return m_SkipSounds; }
    void skipPlaySound(bool skip) { m_SkipSounds = skip; }
    bool skipPlayBGM() const { return m_SkipMusic; }
    void skipPlayBGM(bool skip) { m_SkipMusic = skip; }

    // From 0 to 1. The music's volume applies to the current track: the next one fades in to full volume.
    float BGMVolume() const { return m_BGMVolume; }
    void BGMVolume(float volume);
    float SEVolume() const { return m_SEVolume; }
    void SEVolume(float volume);

    // Muted sounds keep playing silently, new ones too: the window has lost focus.
    bool IsSEMute() const { return m_MuteSounds; }
    void IsSEMute(bool mute);
    bool IsBGMMute() const { return m_Music->Mute(); }
    void IsBGMMute(bool mute) { m_Music->Mute(mute); }

    void OnUpdate() override;

private:
    struct SERecord
    {
        std::string Name; // The group's name, or the clip's.
        Ref<AudioSource> Source;
        int PlaysLeft;
        float Age = 0; // In game time.
    };

    void Init() override;
    AudioSource& AddAudioSourceAndPlay(Asset<Sound> clip, std::string name, int playCount);
    Routine CoChangeMusic(Asset<Sound> clip, double from);
    Routine CoFadeMusic(float volume);

    Ref<AudioSource> m_Music;
    Ref<SceneObject> m_Effects; // A source each.
    std::vector<SERecord> m_Playing;
    std::vector<SEGroup> m_CurSEGroupList;
    std::map<std::string, std::uint64_t, std::less<>> m_LastPlayedIn; // The frame, by the group's name.
    float m_BGMVolume = DEFAULT_BGM_VOLUME, m_SEVolume = 1;
    bool m_SkipSounds = false;
    bool m_SkipMusic = false;
    bool m_MuteSounds = false;
};

} // namespace KESTOVA::Audio

using KESTOVA::Audio::AudioManager;
