/*
 * Checks when a source counts as playing, without a sound device or real waiting. The fixture
 * gives a source one second of silence, and Pass moves the clock and runs a frame, so a sound ends
 * by the clock's time.
 */
#include "engine/audio/audio_source.h"

#include "engine/core/world.h"
#include "tests/engine/audio/silence.h"

#include <gtest/gtest.h>

namespace {

class AudioSourceTest : public testing::Test
{
protected:
    void SetUp() override
    {
        m_Source = m_World.Create("Speaker").Add<AudioSource>();
        m_Source->Sound(Silence());
    }
    void Pass(double seconds)
    {
        m_Clock.Advance(seconds);
        m_World.Frame();
    }

    ManualClock m_Clock;
    World m_World{m_Clock};
    Ref<AudioSource> m_Source;
};

} // namespace

TEST_F(AudioSourceTest, PlaysToTheEndOfTheSound)
{
    EXPECT_NEAR(m_Source->Sound()->Seconds(), 1, 0.01);
    EXPECT_FALSE(m_Source->IsPlaying());
    m_Source->Play();
    Pass(0.9);
    EXPECT_TRUE(m_Source->IsPlaying());
    // Playing again starts from the beginning: after 0.9 + 0.9 seconds it still plays, and it ends
    // 1.1 seconds after this call.
    m_Source->Play();
    Pass(0.9);
    EXPECT_TRUE(m_Source->IsPlaying());
    Pass(0.2);
    EXPECT_FALSE(m_Source->IsPlaying());
}

TEST_F(AudioSourceTest, APauseDoesNotShortenTheSound)
{
    m_Source->Play();
    Pass(0.5);
    m_Source->Pause();
    Pass(5);
    // A paused source still counts as playing. Only 0.5 seconds are used up, so 0.4 more don't end
    // the sound but another 0.2 do.
    EXPECT_TRUE(m_Source->IsPlaying());
    m_Source->Resume();
    Pass(0.4);
    EXPECT_TRUE(m_Source->IsPlaying());
    Pass(0.2);
    EXPECT_FALSE(m_Source->IsPlaying());
}

TEST_F(AudioSourceTest, ALoopEndsOnlyWhenStoppedOrSwitchedOff)
{
    m_Source->Loop(true);
    m_Source->Play();
    Pass(1000);
    EXPECT_TRUE(m_Source->IsPlaying());
    m_Source->Stop();
    EXPECT_FALSE(m_Source->IsPlaying());

    m_Source->Play();
    m_Source->Object().Active(false);
    EXPECT_FALSE(m_Source->IsPlaying());
    m_Source->Object().Active(true);
    // Switching the object on again doesn't resume what switching it off has ended.
    EXPECT_FALSE(m_Source->IsPlaying());
}

TEST_F(AudioSourceTest, ManySourcesComeAndGo)
{
    const Asset<Sound> sound = m_Source->Sound();
    for (int i = 0; i < 100; ++i) {
        AudioSource& source = m_World.Create("Effect").Add<AudioSource>();
        source.Sound(sound);
        source.Play();
        EXPECT_TRUE(source.IsPlaying());
        if (i % 2)
            Destroy(&source.Object());
    }
    // Lets the destroyed half go while their sounds are unfinished; the next frame takes the
    // others past their end.
    Pass(0.01);
    Pass(2);
    for (AudioSource* source : m_World.Root().GetInChildren<AudioSource>())
        EXPECT_FALSE(source->IsPlaying());
}
