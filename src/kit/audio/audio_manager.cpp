#include "kit/audio/audio_manager.h"

#include "engine/audio/mixer.h"
#include "engine/core/world.h"
#include "kit/chance.h"

#include <algorithm>

namespace KESTOVA::Audio {

namespace {

REGISTER_COMPONENT(AudioManager, "AudioManager");

constexpr float MinRepeatInterval = 0.2f; // Seconds.
constexpr float FullFade = 1;

} // namespace

void AudioManager::Init()
{
    m_Music = World::Current().Create("BGM", &Object()).Add<AudioSource>();
    m_Music->Loop(true);
    m_Effects = World::Current().Create("SE", &Object());
}

// Effects

Ref<AudioSource> AudioManager::PlaySound(Asset<Sound> clip, int playCount)
{
    if (!clip || !Instance || Instance->m_SkipSounds)
        return {};
    std::vector<SERecord>& playing = Instance->m_Playing;
    if (std::any_of(playing.begin(), playing.end(), [&](const SERecord& record) {
            return record.Age < MinRepeatInterval && record.Source->Sound() == clip;
        }))
        return {};
    return Instance->AddAudioSourceAndPlay(clip, clip->Name(), playCount);
}

Asset<Sound> SEGroup::NextClip()
{
    const std::size_t count = m_AudioClipList.size();
    if (count == 0)
        return nullptr;
    if (m_PlayMode == AudioPlayMode::RANDOM)
        return m_AudioClipList[static_cast<std::size_t>(Chance::Below(static_cast<int>(count)))];
    return m_AudioClipList[m_PlayIndex++ % count];
}

void AudioManager::PlaySoundOfGroup(std::string_view groupName, int playCount)
{
    if (!Instance || Instance->m_SkipSounds)
        return;
    const auto group = std::ranges::find(Instance->m_CurSEGroupList, groupName, &SEGroup::m_GroupName);
    if (group == Instance->m_CurSEGroupList.end())
        return;
    const auto [last, isFirst] = Instance->m_LastPlayedIn.try_emplace(group->m_GroupName, Time::Frame());
    if (!isFirst && std::exchange(last->second, Time::Frame()) == Time::Frame())
        return;
    if (const Asset<Sound> clip = group->NextClip())
        Instance->AddAudioSourceAndPlay(clip, group->m_GroupName, playCount);
}

AudioSource& AudioManager::AddAudioSourceAndPlay(Asset<Sound> clip, std::string name, int playCount)
{
    AudioSource& source = m_Effects->Add<AudioSource>();
    source.Sound(std::move(clip));
    source.Loop(playCount == INFINITE_LOOP);
    source.Mute(m_MuteSounds);
    source.Volume(m_SEVolume);
    source.Play();
    m_Playing.push_back({std::move(name), source, playCount});
    return source;
}

void AudioManager::OnUpdate()
{
    Mixer::Get().Update();
    std::erase_if(m_Playing, [](SERecord& record) {
        record.Age += Time::Delta();
        if (record.Source->IsPlaying())
            return false;
        if (--record.PlaysLeft > 0) {
            record.Source->Play();
            return false;
        }
        Destroy(record.Source.Get());
        return true;
    });
}

void AudioManager::StopSound(const Ref<AudioSource>& sound)
{
    if (!sound || !Instance)
        return;
    std::erase_if(Instance->m_Playing, [&](const SERecord& record) { return record.Source == sound; });
    sound->Stop();
    Destroy(sound.Get());
}

void AudioManager::StopSoundNamed(std::string_view name)
{
    if (!Instance)
        return;
    const auto& playing = Instance->m_Playing;
    const auto newest = std::find_if(playing.rbegin(), playing.rend(),
                                     [name](const SERecord& record) { return record.Name.find(name) != name.npos; });
    if (newest != playing.rend())
        StopSound(Ref<AudioSource>(newest->Source)); // A copy: the entry is erased.
}

void AudioManager::StopAllSound()
{
    if (Instance)
        for (const SERecord& record : std::vector(Instance->m_Playing))
            StopSound(record.Source);
}

void AudioManager::IsSEMute(bool mute)
{
    m_MuteSounds = mute;
    for (const SERecord& record : m_Playing)
        record.Source->Mute(mute);
}

void AudioManager::SEVolume(float volume)
{
    m_SEVolume = std::clamp(volume, 0.0f, 1.0f);
    for (const SERecord& record : m_Playing)
        record.Source->Volume(m_SEVolume);
}

// Music

void AudioManager::BGMVolume(float volume)
{
    m_BGMVolume = std::clamp(volume, 0.0f, 1.0f);
    if (m_Music->IsPlaying())
        m_Music->Volume(m_BGMVolume);
}

void AudioManager::PlayBGM(Asset<Sound> clip, double from)
{
    if (!Instance || Instance->m_SkipMusic)
        return;
    Instance->StopTasks();
    Instance->StartTask(Instance->CoChangeMusic(std::move(clip), from));
}

Routine AudioManager::CoChangeMusic(Asset<Sound> clip, double from)
{
    // The same music may have been loaded anew, after a download: then it is another asset.
    if (!m_Music->IsPlaying() || !clip || m_Music->Sound()->Name() != clip->Name()) {
        if (m_Music->IsPlaying())
            co_await CoFadeMusic(0);
        m_Music->Stop();
        if (!clip)
            co_return;
        m_Music->Volume(0);
        m_Music->Sound(std::move(clip));
        m_Music->PlayFrom(from - FullFade);
    }
    co_await CoFadeMusic(1);
}

// Ignores the time scale.
Routine AudioManager::CoFadeMusic(float volume)
{
    while (m_Music->Volume() != volume) {
        const float step = Time::UnscaledDelta() / FullFade;
        m_Music->Volume(std::clamp(volume, m_Music->Volume() - step, m_Music->Volume() + step));
        co_await NextFrame();
    }
}

} // namespace KESTOVA::Audio
