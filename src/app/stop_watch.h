// A scoped timer that logs how long a start-up step took.
#pragma once

#include "base/format.h"
#include "base/log.h"

#include <chrono>

class KSStopWatch
{
public:
    explicit KSStopWatch(std::string_view label) : m_Label(label) {}
    ~KSStopWatch()
    {
        const std::chrono::duration<double, std::milli> passed = Clock::now() - m_StartAt;
        Log::Warning(Format("[StopWatch]{0} cost {1:0.#} milliseconds", m_Label, passed.count()));
    }
    KSStopWatch(const KSStopWatch&) = delete;
    KSStopWatch& operator=(const KSStopWatch&) = delete;

private:
    using Clock = std::chrono::steady_clock; // A step may end together with the world and its clock.

    std::string_view m_Label;
    Clock::time_point m_StartAt = Clock::now();
};
