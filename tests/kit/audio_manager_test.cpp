#include "kit/audio/audio_manager.h"

#include "engine/core/world.h"
#include "tests/engine/audio/silence.h"
#include "tests/engine/core/memory_content.h"

#include <gtest/gtest.h>

namespace {

class AudioManagerTest : public testing::Test
{
protected:
    void Pass(double seconds)
    {
        for (; seconds > 0.001; seconds -= 0.05) {
            m_Clock.Advance(0.05);
            m_World.Frame();
        }
    }
    AudioSource& Music() { return *m_Manager->Object().Find("BGM")->Get<AudioSource>(); }

    ManualClock m_Clock;
    World m_World{m_Clock};
    Ref<AudioManager> m_Manager = m_World.Create("Audio").Add<AudioManager>();
    Asset<Sound> m_Clip = Silence(); // A second long.
};

} // namespace

TEST_F(AudioManagerTest, MakesOneSoundOfMany)
{
    const Ref<AudioSource> first = AudioManager::PlaySound(m_Clip);
    EXPECT_TRUE(first);
    EXPECT_FALSE(AudioManager::PlaySound(m_Clip));
    EXPECT_TRUE(AudioManager::PlaySound(Silence()));
    Pass(0.25);
    EXPECT_TRUE(AudioManager::PlaySound(m_Clip));
    Pass(0.8);
    EXPECT_FALSE(first);
}

TEST_F(AudioManagerTest, RepeatsAndLoops)
{
    const Ref<AudioSource> thrice = AudioManager::PlaySound(m_Clip, 3);
    const Ref<AudioSource> endless = AudioManager::PlaySound(Silence(), AudioManager::INFINITE_LOOP);
    Pass(2.5);
    ASSERT_TRUE(thrice);
    EXPECT_TRUE(thrice->IsPlaying());
    Pass(1);
    EXPECT_FALSE(thrice);
    Pass(5);
    ASSERT_TRUE(endless);
    AudioManager::StopSound(endless);
    Pass(0.1);
    EXPECT_FALSE(endless);
}

TEST_F(AudioManagerTest, ChangesTheMusicWithAFade)
{
    const MemoryContent content({{"sounds/calm.sound", SilentWave()}, {"sounds/wild.sound", SilentWave()}});
    const auto calm = LoadAsset<Sound>("calm"), wild = LoadAsset<Sound>("wild");
    Time::Scale(0); // The game is paused meanwhile.
    AudioManager::PlayBGM(calm);
    EXPECT_TRUE(Music().IsPlaying());
    Pass(0.5);
    EXPECT_NEAR(Music().Volume(), 0.5f, 0.06f);
    EXPECT_NEAR(Music().Second(), -0.5, 0.06); // Its first note comes at full volume.
    Pass(1);
    EXPECT_EQ(Music().Volume(), 1);
    AssetCache::Forget(); // After a download.
    AudioManager::PlayBGM(LoadAsset<Sound>("calm"));
    Pass(0.5);
    EXPECT_EQ(Music().Volume(), 1); // It keeps playing.

    AudioManager::PlayBGM(wild);
    Pass(0.5);
    EXPECT_EQ(Music().Sound(), calm);
    EXPECT_NEAR(Music().Volume(), 0.5f, 0.06f);
    Pass(2);
    EXPECT_EQ(Music().Sound(), wild);
    EXPECT_EQ(Music().Volume(), 1);

    m_Manager->skipPlayBGM(true);
    AudioManager::StopBGM();
    Pass(1.5);
    EXPECT_TRUE(Music().IsPlaying());
    m_Manager->skipPlayBGM(false);
    AudioManager::StopBGM();
    Pass(1.5);
    EXPECT_FALSE(Music().IsPlaying());
}

TEST_F(AudioManagerTest, MutesWhatPlaysAndWhatBegins)
{
    const Ref<AudioSource> before = AudioManager::PlaySound(m_Clip);
    m_Manager->IsSEMute(true);
    const Ref<AudioSource> after = AudioManager::PlaySound(Silence());
    EXPECT_TRUE(before->Mute());
    EXPECT_TRUE(after->Mute());
    EXPECT_FALSE(Music().Mute());
}

TEST_F(AudioManagerTest, IsSilentWhenItIsGone)
{
    Destroy(&m_Manager->Object());
    m_World.Frame();
    EXPECT_FALSE(AudioManager::PlaySound(m_Clip));
    AudioManager::StopBGM();
    AudioManager::StopAllSound();
}

TEST_F(AudioManagerTest, PlaysAGroupInTurnAndOnceAFrame)
{
    const Asset<Sound> other = Silence();
    m_Manager->AddGroup({"Steps", KESTOVA::Audio::AudioPlayMode::ROUND_ROBIN, {m_Clip, other}});
    for (int frame = 0; frame < 3; ++frame) {
        AudioManager::PlaySoundOfGroup("Steps");
        AudioManager::PlaySoundOfGroup("Steps");
        AudioManager::PlaySoundOfGroup("Unknown");
        Pass(0.05);
    }
    m_Manager->SEVolume(0.25f);
    const auto sources = m_Manager->Object().Find("SE")->GetInChildren<AudioSource>();
    ASSERT_EQ(sources.size(), 3u);
    EXPECT_EQ(sources[1]->Sound(), other);
    EXPECT_EQ(sources[2]->Sound(), m_Clip);
    AudioManager::StopSoundNamed("tep");
    EXPECT_TRUE(sources[0]->IsPlaying());
    EXPECT_FALSE(sources[2]->IsPlaying());
    EXPECT_EQ(sources[0]->Volume(), 0.25f);
    EXPECT_EQ(AudioManager::PlaySound(Silence())->Volume(), 0.25f);
}
