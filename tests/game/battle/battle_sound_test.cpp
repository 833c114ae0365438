#include "engine/audio/audio_source.h"
#include "engine/audio/limiter.h"
#include "engine/audio/loudness.h"
#include "engine/audio/mixer.h"
#include "engine/core/world.h"
#include "tests/game/battle/battle_test.h"

#include <SDL_mixer.h>

// Without a device, so what the mixer's thread would do is done here.
namespace {

using Samples = std::vector<float>; // For the left and the right speaker in turn.

Samples Decoded(const Sound& sound)
{
    if (const auto stream = sound.Stream()) {
        Samples samples(stream->Length() * Mixer::Speakers);
        stream->Read(samples);
        return samples;
    }
    const auto* const first = reinterpret_cast<const float*>(sound.Samples()->abuf);
    return {first, first + sound.Samples()->alen / sizeof(float)};
}

void Add(Samples& mix, const Samples& samples, double time, float volume)
{
    const std::size_t start = static_cast<std::size_t>(time * Mixer::SampleRate) * Mixer::Speakers;
    for (std::size_t i = 0; i < samples.size() && start + i < mix.size(); ++i)
        mix[start + i] += volume * samples[i];
}

} // namespace

TEST_F(BattleTest, TheMusicIsHeardThroughABusyFieldBattle)
{
    BattleSession session = BattleSession::ForScenario("field", 1);
    session.Setup.Players[0].IsAI = true;
    Enter(session);

    constexpr double Seconds = 60;
    Samples music(static_cast<std::size_t>(Seconds * Mixer::SampleRate) * Mixer::Speakers), effects(music.size());
    std::map<const AudioSource*, double> ends;
    const double start = Time::Real();
    for (double time = 0; time < Seconds; time = Time::Real() - start) {
        for (const AudioSource* const source : World::Current().Root().GetInChildren<AudioSource>()) {
            if (!source->IsPlaying() || time < ends[source])
                continue;
            const Sound& sound = *source->Sound();
            ends[source] = time + sound.Seconds();
            const bool isMusic = sound.Stream() != nullptr; // It fades in.
            Add(isMusic ? music : effects, Decoded(sound), time, isMusic ? 1 : source->Volume());
        }
        m_Game.Frame();
    }

    Samples mix = music;
    Add(mix, effects, 0, 1);
    Samples limited = mix;
    Limiter(Mixer::SampleRate).Apply(limited);
    double turnedDown = 0;
    for (std::size_t i = 0; i < mix.size(); ++i)
        turnedDown += std::abs(limited[i]) < 0.95f * std::abs(mix[i]);
    EXPECT_LT(turnedDown / static_cast<double>(mix.size()), 0.01);
    EXPECT_NEAR(Loudness(effects), Loudness(music), 4);
}
