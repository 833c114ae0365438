// A clock that starts at the server's last told time and runs on with real time, whatever the device's clock says.
#pragma once

#include "kit/iks_singleton.h"

class KSFakeServerTime final : public IKSSingleton<KSFakeServerTime>
{
public:
    // In epoch seconds. Without such a component, the time that the server has told.
    static std::int64_t Now();
    std::int64_t Current() const;

private:
    void Init() override;

    std::int64_t m_ServerTime = 0;
    double m_StartedAt = 0;
};
