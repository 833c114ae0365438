#include "engine/audio/limiter.h"

#include <algorithm>
#include <cmath>

void Limiter::Apply(std::span<float> stereo)
{
    constexpr float Ceiling = 0.89f, RecoverySeconds = 0.25f; // 1 dB below full scale.
    const float recovery = 1 / (RecoverySeconds * m_Rate);
    for (std::size_t i = 0; i + 1 < stereo.size(); i += 2) {
        const float peak = std::max(std::abs(stereo[i]), std::abs(stereo[i + 1]));
        m_Gain = std::min(m_Gain + (1 - m_Gain) * recovery, Ceiling / std::max(peak, Ceiling));
        stereo[i] *= m_Gain;
        stereo[i + 1] *= m_Gain;
    }
}
