#include "engine/audio/limiter.h"

#include <algorithm>
#include <cmath>

void Limiter::Apply(std::span<float> stereo)
{
    constexpr float RecoverySeconds = 0.25f;
    const float recovery = 1 / (RecoverySeconds * m_Rate);
    for (std::size_t i = 0; i + 1 < stereo.size(); i += 2) {
        const float peak = std::max(std::abs(stereo[i]), std::abs(stereo[i + 1]));
        m_Gain = std::min(m_Gain + (1 - m_Gain) * recovery, m_Ceiling / std::max(peak, m_Ceiling));
        stereo[i] *= m_Gain;
        stereo[i + 1] *= m_Gain;
    }
}
