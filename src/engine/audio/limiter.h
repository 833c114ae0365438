// Keeps the sum of all sounds below full scale: it turns the volume down at once when they would clip, and slowly up
// again.
#pragma once

#include <span>

class Limiter
{
public:
    // The ceiling is 1 dB below full scale if none is given.
    explicit Limiter(int rate, float ceiling = 0.89f) : m_Rate(static_cast<float>(rate)), m_Ceiling(ceiling) {}

    void Apply(std::span<float> stereo); // Samples for the left and the right speaker in turn.

private:
    float m_Rate;
    float m_Ceiling;
    float m_Gain = 1;
};
