// Keeps the sum of all sounds below full scale: it turns the volume down at once when they would clip, and slowly up
// again.
#pragma once

#include <span>

class Limiter
{
public:
    explicit Limiter(int rate) : m_Rate(static_cast<float>(rate)) {}

    void Apply(std::span<float> stereo); // Samples for the left and the right speaker in turn.

private:
    float m_Rate;
    float m_Gain = 1;
};
