#include "engine/audio/loudness.h"

#include <cmath>
#include <numbers>
#include <vector>

namespace {

constexpr double LoudnessRate = 44100;

struct Biquad
{
    double Next(double sample)
    {
        const double result = B0 * sample + m_First;
        m_First = B1 * sample - A1 * result + m_Second;
        m_Second = B2 * sample - A2 * result;
        return result;
    }

    double B0, B1, B2, A1, A2;
    double m_First = 0, m_Second = 0;
};

// The head makes high sounds louder.
Biquad HeadFilter()
{
    const double k = std::tan(std::numbers::pi * 1681.974450955533 / LoudnessRate), q = 0.7071752369554196;
    const double high = std::pow(10, 3.999843853973347 / 20), band = std::pow(high, 0.4996667741545416);
    const double a0 = 1 + k / q + k * k;
    return {(high + band * k / q + k * k) / a0, 2 * (k * k - high) / a0, (high - band * k / q + k * k) / a0,
            2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

// The ear hardly hears the lowest ones.
Biquad BassFilter()
{
    const double k = std::tan(std::numbers::pi * 38.13547087602444 / LoudnessRate), q = 0.5003270373238773;
    const double a0 = 1 + k / q + k * k;
    return {1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / q + k * k) / a0};
}

double ToLoudness(double power) { return -0.691 + 10 * std::log10(power); }

double MeanAbove(const std::vector<double>& powers, double loudness)
{
    double sum = 0, count = 0;
    for (const double power : powers)
        if (ToLoudness(power) > loudness) {
            sum += power;
            ++count;
        }
    return count > 0 ? sum / count : 0;
}

} // namespace

double Loudness(std::span<const float> stereo)
{
    // The power of blocks of 400 ms, each of which begins 100 ms after the last.
    constexpr std::size_t StepSamples = static_cast<std::size_t>(LoudnessRate / 10), StepsOfABlock = 4;
    std::vector<double> steps(stereo.size() / 2 / StepSamples);
    for (std::size_t speaker = 0; speaker < 2; ++speaker) {
        Biquad head = HeadFilter(), bass = BassFilter();
        for (std::size_t i = 0; i < steps.size() * StepSamples; ++i) {
            const double sample = bass.Next(head.Next(stereo[2 * i + speaker]));
            steps[i / StepSamples] += sample * sample / StepSamples;
        }
    }
    std::vector<double> blocks;
    for (std::size_t i = 0; i + StepsOfABlock <= steps.size(); ++i)
        blocks.push_back((steps[i] + steps[i + 1] + steps[i + 2] + steps[i + 3]) / StepsOfABlock);

    constexpr double Silence = -70, QuietPart = -10;
    return ToLoudness(MeanAbove(blocks, ToLoudness(MeanAbove(blocks, Silence)) + QuietPart));
}
