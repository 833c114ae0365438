// Limits how often something may happen: several times at once, then once per interval.
#pragma once

#include <algorithm>
#include <limits>

class RateLimit
{
public:
    bool Allows(double now) const { return m_Next <= now; }
    // Uses up one of the times; `burst` is how many can be saved up.
    void Count(double now, double interval, double burst)
    {
        m_Next = std::max(m_Next, now - (burst - 1) * interval) + interval;
    }

private:
    double m_Next = std::numeric_limits<double>::lowest();
};
