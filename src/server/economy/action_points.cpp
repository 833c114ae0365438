#include "server/economy/action_points.h"

#include "coreobjects/records/small_tables.h"
#include "datacenters/ks_game_config_data_center.h"
#include "server/game_server.h"

int RecoverActionPoints(ServerPlayer& player)
{
    const CoreObjects::GameConfig& rules = KSGameConfigDataCenter::GConfig();
    CoreObjects::Account& account = player.Account;
    const int now = player.Server.UtcSeconds();
    const int missing = account.MaximumActionPoint() - account.ActionPoint();
    if (missing <= 0 || !rules.ActionPointRecoverSwitch()) {
        account.ActionPointRefreshDate(now);
        return account.ActionPoint();
    }
    const int unit = rules.ActionPointRecoverUnit() > 0 ? rules.ActionPointRecoverUnit() : 300;
    const int recovered = std::clamp((now - account.ActionPointRefreshDate()) / unit, 0, missing);
    account.ActionPoint(account.ActionPoint() + recovered);
    // The time toward the next point is kept.
    account.ActionPointRefreshDate(recovered == missing ? now : account.ActionPointRefreshDate() + recovered * unit);
    return account.ActionPoint();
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
