/*
 * Mixes the shipped battle music with eight effects that all start at once, and checks that the
 * limiter tames the sum but leaves the music alone untouched.
 */
#include "engine/audio/limiter.h"

#include "engine/audio/sound.h"
#include "engine/core/assets/package.h"

#include <SDL_mixer.h>
#include <algorithm>
#include <cmath>
#include <gtest/gtest.h>

namespace {

// Without a real device, sounds still have the format of one.
std::span<const float> SamplesOf(const Sound& sound)
{
    // The chunk's length is in bytes. The span only borrows the samples, so the sound must outlive
    // it.
    return {reinterpret_cast<const float*>(sound.Samples()->abuf), sound.Samples()->alen / sizeof(float)};
}

} // namespace

TEST(Limiter, TheLoudestMomentOfABattleDoesntClip)
{
    Content::MountShipped();
    std::vector<float> mix(20 * 44100);
    LoadAsset<Sound>("music/battle-final")->Stream()->Read(mix);
    const std::vector<float> musicAlone = mix;
    for (const char* name : {"critical", "blow", "plasma", "fire", "ice", "crystal", "death", "rumble"}) {
        const auto effect = LoadAsset<Sound>(std::string("effects/") + name);
        ASSERT_TRUE(effect) << name;
        const std::span<const float> samples = SamplesOf(*effect);
        for (std::size_t i = 0; i < std::min(samples.size(), mix.size()); ++i)
            mix[i] += samples[i];
    }
    // Without a mix that is too loud, the checks below would prove nothing.
    ASSERT_GT(std::ranges::max(mix), 1) << "it would clip";
    Limiter limiter(44100);
    limiter.Apply(mix);
    EXPECT_LT(std::ranges::max(mix), 0.9f);
    EXPECT_GT(std::ranges::min(mix), -0.9f);

    std::vector<float> quiet = musicAlone;
    // A new limiter, so that nothing carries over from the loud mix. Samples must come out exactly
    // equal, with neither gain nor delay.
    Limiter(44100).Apply(quiet);
    EXPECT_EQ(quiet, musicAlone) << "the music leaves headroom";
}
