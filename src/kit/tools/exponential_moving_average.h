// An exponential moving average, for jittery values such as the intervals between GPS fixes.
#pragma once

#include <optional>
#include <utility>

class ExponentialMovingAverage
{
public:
    // How much the newest number counts; the one before it counts for the rest.
    explicit ExponentialMovingAverage(double alpha) : m_Alpha(alpha) {}

    double Update(double value)
    {
        const double last = std::exchange(m_Last, value).value_or(value);
        return m_Alpha * value + (1 - m_Alpha) * last;
    }

private:
    double m_Alpha;
    std::optional<double> m_Last;
};
