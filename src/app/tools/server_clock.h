// A clock that starts at the last server timestamp and advances in real time, whatever the device's clock says.
// The shipped game doesn't use it.
#pragma once

#include "kit/iks_singleton.h"

class KSFakeServerTime final : public IKSSingleton<KSFakeServerTime>
{
public:
    // In epoch seconds. Without such a component, the last server timestamp.
    static std::int64_t Now();
    std::int64_t Current() const;

private:
    void Init() override;

    std::int64_t m_ServerTime = 0;
    double m_StartedAt = 0;
};
