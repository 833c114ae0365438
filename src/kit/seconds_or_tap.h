// A wait that a tap anywhere cuts short, for a show that the player may have seen often: `co_await SecondsOrTap(2.5)`.
// Waits that follow directly end by the same tap.
#pragma once

#include "engine/core/clock.h"
#include "engine/core/routine.h"
#include "engine/ui/touches.h"

#include <algorithm>

class SecondsOrTap final : public Waitable
{
public:
    explicit SecondsOrTap(double seconds) : m_End(Time::Now() + seconds) {}
    bool KeepWaiting() override
    {
        return Time::Now() < m_End && std::ranges::none_of(Touches::Current().All(), &Touch::Began);
    }

private:
    double m_End;
};
