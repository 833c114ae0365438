/*
 * Stored points and refresh date belong together: the present count is computed from both, so both
 * functions rewrite the two.
 */
#include "server/economy/action_points.h"

#include "coreobjects/records/small_tables.h"
#include "datacenters/action_points.h"
#include "server/game_server.h"

int RecoverActionPoints(ServerPlayer& player)
{
    CoreObjects::Account& account = player.Account;
    const int now = player.Server.UtcSeconds();
    const int points = ActionPoints::At(account, now);
    // If a point took 300 seconds and 700 had passed, two points would be added and the date moved
    // by 600, leaving 100 counted.
    if (points >= account.MaximumActionPoint())
        account.ActionPointRefreshDate(now);
    else // The time toward the next point is kept.
        account.ActionPointRefreshDate(account.ActionPointRefreshDate() +
                                       (points - account.ActionPoint()) * ActionPoints::SecondsPerPoint());
    // Stored last, as the date above needs the old count.
    account.ActionPoint(points);
    return points;
}

void RefillActionPoints(ServerPlayer& player)
{
    CoreObjects::Account& account = player.Account;
    for (const auto* const row : player.Server.Records.getStaticCoreObjects<CoreObjects::ActionPoint>())
        if (row->Level() == account.Level())
            account.MaximumActionPoint(row->MaximumActionPoint());
    account.ActionPoint(std::max(account.ActionPoint(), account.MaximumActionPoint()));
    account.ActionPointRefreshDate(player.Server.UtcSeconds());
}
