// What the league page's two panels have in common: what they show is fetched again at most once a minute, unless
// something has changed it.
#pragma once

#include "engine/core/component.h"
#include "kit/coroutines.h"

class UILeaguePanel : public Component
{
public:
    void Refresh(); // Stops what the panel is still doing.
    void RefreshOncePerMinute();

    void OnEnable() override { RefreshOncePerMinute(); }

protected:
    virtual void Show() = 0;
    void Start(Routine task);                // Stops the one before.
    void Expire() { m_ShownUntil = 0; }      // The next RefreshOncePerMinute() won't wait.
    void ExpireWithin(std::int64_t seconds); // Sooner than the minute.
    bool IsBusy() const { return bool(m_Task); }

private:
    std::int64_t m_ShownUntil = 0; // Until then it is up to date: UTC.
    KSObjectCoroutine m_Task{*this};
};
