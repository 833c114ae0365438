#include "programs/pack/synthesizer.h"

#include "base/bytes.h"
#include "base/strings.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr int Rate = 44100;
using Samples = std::vector<float>;

std::size_t Count(float seconds) { return static_cast<std::size_t>(std::lround(seconds * Rate)); }

// "C#5", "Bb3" or a number of Hz.
float Pitch(std::string_view note)
{
    if (const auto hertz = Numbers::ParseReal(note); hertz && *hertz > 0)
        return static_cast<float>(*hertz);
    constexpr std::string_view letters = "C D EF G A B";
    const std::size_t letter = note.empty() ? std::string_view::npos : letters.find(note[0]);
    const int shift = note.size() == 3 ? (note[1] == '#') - (note[1] == 'b') : 0;
    const auto octave = Numbers::ParseInt32(note.substr(shift ? 2 : std::min<std::size_t>(1, note.size())));
    if (letter == std::string_view::npos || note[0] == ' ' || !octave)
        throw std::runtime_error("'" + std::string(note) + "' is no note");
    return 440 * std::exp2((*octave - 4) + (static_cast<int>(letter) + shift - 9) / 12.0f);
}

// PolyBLEP: smooths the step of a square or saw wave against aliasing.
float Corner(float phase, float step)
{
    if (phase < step)
        return 2 * phase / step - phase * phase / (step * step) - 1;
    if (phase > 1 - step) {
        const float rest = (phase - 1) / step;
        return rest * rest + 2 * rest + 1;
    }
    return 0;
}

class Oscillator
{
public:
    explicit Oscillator(SoundLayer::Shape shape) : m_Shape(shape) {}

    float Next(float hertz)
    {
        const float step = hertz / Rate;
        const float phase = m_Phase;
        m_Phase = std::fmod(m_Phase + step, 1.0f);
        switch (m_Shape) {
        case SoundLayer::Shape::Sine:
            return std::sin(2 * std::numbers::pi_v<float> * phase);
        case SoundLayer::Shape::Triangle:
            return 4 * std::abs(phase - std::floor(phase + 0.5f)) - 1;
        case SoundLayer::Shape::Square:
            return (phase < 0.5f ? 1 : -1) + Corner(phase, step) - Corner(std::fmod(phase + 0.5f, 1.0f), step);
        case SoundLayer::Shape::Saw:
            return 2 * phase - 1 - Corner(phase, step);
        case SoundLayer::Shape::Noise:
            m_Random = m_Random * 1664525u + 1013904223u;
            return static_cast<float>(m_Random >> 8) / (1 << 23) - 1;
        }
        return 0;
    }

private:
    SoundLayer::Shape m_Shape;
    float m_Phase = 0;
    std::uint32_t m_Random = 1;
};

// A low-pass filter.
class LowPass
{
public:
    float Next(float sample, float hertz)
    {
        m_Value += (1 - std::exp(-2 * std::numbers::pi_v<float> * hertz / Rate)) * (sample - m_Value);
        return m_Value;
    }

private:
    float m_Value = 0;
};

void AddNote(Samples& samples, const SoundLayer& layer, float hertz, float start)
{
    Oscillator oscillator(layer.Wave);
    LowPass low, high;
    const std::size_t first = Count(start), count = Count(layer.Length);
    samples.resize(std::max(samples.size(), first + count));
    for (std::size_t i = 0; i < count; ++i) {
        const float time = static_cast<float>(i) / Rate, done = time / layer.Length;
        float sample = oscillator.Next(hertz * std::exp2((layer.Tune + layer.Slide * done) / 12));
        if (layer.LowPass.x > 0)
            sample = low.Next(sample, std::lerp(layer.LowPass.x, layer.LowPass.y, done));
        if (layer.HighPass.x > 0)
            sample -= high.Next(sample, std::lerp(layer.HighPass.x, layer.HighPass.y, done));
        const float attack = std::min(1.0f, time / std::max(layer.Attack, 1e-4f));
        const float release = std::min(1.0f, (layer.Length - time) / std::max(layer.Release, 1e-4f));
        const float fall = layer.Fall > 0 ? std::exp2(-time / layer.Fall) : 1;
        samples[first + i] += sample * layer.Volume * attack * release * fall;
    }
}

// Returns the time of the beat after the last note.
float AddLayer(Samples& samples, const SoundLayer& layer)
{
    float start = layer.Start;
    for (int round = 0; round < layer.Repeat; ++round)
        for (const std::string& notes : layer.Notes) {
            if (notes != "-")
                for (const std::string_view note : Strings::Split(notes, '+'))
                    AddNote(samples, layer, Pitch(note), start);
            start += layer.Every;
        }
    return start;
}

void AddEcho(Samples& samples, Vec2 echo)
{
    const std::size_t delay = Count(echo.x);
    if (delay == 0)
        return;
    constexpr float silence = 0.01f;
    const int echoes = static_cast<int>(std::log(silence) / std::log(std::clamp(echo.y, silence, 0.9f)));
    samples.resize(samples.size() + delay * echoes);
    for (std::size_t i = delay; i < samples.size(); ++i)
        samples[i] += samples[i - delay] * std::min(echo.y, 0.9f);
}

void Wrap(Samples& samples, std::size_t length)
{
    for (std::size_t i = length; i < samples.size(); ++i)
        samples[i % length] += samples[i];
    samples.resize(length);
}

std::string MakeWave(const Samples& samples, float volume)
{
    constexpr int BytesEach = 2;
    const auto size = static_cast<std::uint32_t>(samples.size() * BytesEach);
    ByteWriter wave;
    wave.Bytes("RIFF");
    wave.UInt32(36 + size);
    wave.Bytes("WAVEfmt ");
    wave.UInt32(16);
    wave.UInt16(1); // PCM,
    wave.UInt16(1); // mono.
    wave.UInt32(Rate);
    wave.UInt32(Rate * BytesEach);
    wave.UInt16(BytesEach);
    wave.UInt16(BytesEach * 8);
    wave.Bytes("data");
    wave.UInt32(size);
    for (const float sample : samples)
        wave.Int16(static_cast<std::int16_t>(std::lround(std::tanh(sample) * volume * 32767)));
    return wave.Take();
}

} // namespace

std::string Synthesize(const SoundRecipe& recipe)
{
    Samples samples;
    float end = 0;
    for (const SoundLayer& layer : recipe.Layers)
        end = std::max(end, AddLayer(samples, layer));
    AddEcho(samples, recipe.Echo);
    if (recipe.Loop)
        Wrap(samples, Count(end));
    return MakeWave(samples, recipe.Volume);
}
