// An exponential moving average, for jittery values such as the intervals between GPS fixes.
#pragma once

#include <optional>
#include <utility>

class ExponentialMovingAverage
{
public:
    // The weight of the newest number; the previous one gets the rest.
    explicit ExponentialMovingAverage(double alpha) : m_Alpha(alpha) {}
    ExponentialMovingAverage(double start, double alpha) : m_Alpha(alpha), m_Last(start) {}

    double Update(double value)
    {
        const double last = std::exchange(m_Last, value).value_or(value);
        return m_Alpha * value + (1 - m_Alpha) * last;
    }

private:
    double m_Alpha;
    std::optional<double> m_Last;
};
