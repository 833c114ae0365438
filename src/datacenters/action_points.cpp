/*
 * Calculates regenerated action points from the stored amount and the time passed, without
 * changing the account.
 */
#include "datacenters/action_points.h"

#include "base/log.h"
#include "datacenters/game_config.h"

#include <algorithm>

int ActionPoints::SecondsPerPoint()
{
    const int seconds = KSGameConfigDataCenter::GConfig().ActionPointRecoverUnit();
    if (seconds > 0)
        return seconds;
    Log::Error("[GetAP_RecoverUni] AP_RecoverUnit < 1 error !!!");
    // The fallback keeps the division in At() from dividing by zero.
    return 300;
}

int ActionPoints::At(const CoreObjects::Account& account, std::int64_t now)
{
    const std::int64_t points = account.ActionPoint(), maximum = account.MaximumActionPoint();
    // An amount above the maximum is returned as it is, not cut down.
    if (!KSGameConfigDataCenter::GConfig().ActionPointRecoverSwitch() || points >= maximum)
        return static_cast<int>(points);
    // The device's clock may be behind the server's.
    const std::int64_t elapsed = std::max<std::int64_t>(0, now - account.ActionPointRefreshDate());
    // Only whole units count: 10 points and 1,000 seconds at 300 per point give 13.
    return static_cast<int>(std::min(maximum, points + elapsed / SecondsPerPoint()));
}
