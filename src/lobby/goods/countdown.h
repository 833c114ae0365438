// Shows a countdown in the label on the same object; stays correct across an app pause:
//
//   Label: {}
//   Countdown: { StringID: 1000731, OnEnd: Stall.Renew }   # "New in 2 h 30 min"
#pragma once

#include "engine/core/component.h"
#include "engine/core/event.h"

class UICountdown final : public Component
{
public:
    enum class Style
    {
        Words,   // 2 h 30 min
        Word,    // 2 h
        Clock,   // 2:30:05, 4:05
        Seconds, // 245
    };
    friend EnumNames Names(Style) { return {"Words", "Word", "Clock", "Seconds"}; }

    static void Describe(auto& type)
    {
        type.Field("Style", &UICountdown::m_Style);
        type.Field("StringID", &UICountdown::StringID);
        type.Field("OnEnd", &UICountdown::OnEnd);
    }

    void RunUntil(std::int64_t utcSeconds);
    void RunFor(std::int64_t seconds);
    void Stop() { m_End.reset(); } // Stops updating the label.

    int StringID = 0; // A text with the time as {0}; 0: the time alone.
    Event<> OnEnd;    // Raised once, in the first active frame after the time is up. It may set the label's next text.

    void OnUpdate() override;

private:
    std::int64_t SecondsLeft() const;
    void Show(std::int64_t seconds);

    Style m_Style = Style::Words;
    std::optional<std::int64_t> m_End;
    std::int64_t m_Shown = -1;
};
