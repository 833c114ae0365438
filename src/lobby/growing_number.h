// A counter that animates upwards when it grows, so that the player sees the gain.
#pragma once

#include "engine/ui/text/label.h"
#include "kit/coroutines.h"
#include "lobby/gain_burst.h"

// Needs a label on the same object.
class UIGrowingNumber final : public Component
{
public:
    static void Describe(auto& type) { type.Field("Burst", &UIGrowingNumber::m_Burst); }

    int Shown() const { return m_Shown; }
    void Show(int number);

    // Counts up after the delay, with the burst; a smaller number shows immediately. Returns whether it differs from
    // the number shown.
    bool CountTo(int number, float delay);

private:
    void Write(int number);
    Routine CoCount(int number, float delay);

    Ref<UIGainBurst> m_Burst;
    int m_Shown = 0;
    int m_Goal = 0; // The target of the running count.
    KSObjectCoroutine m_Count{*this};
};
