/*
 * Keeps the daily crown chest filled, carried over and reset. One account field holds either the
 * number of crowns or a marker for a full, carried-over or claimed chest, so ChestRules::CrownsOf
 * is used to interpret it. Victories raise it, a new day clears it, and a paid reset empties a
 * claimed chest.
 */
#include "server/chests/crowns.h"

#include "datacenters/chests/chest_rules.h"
#include "net/protocol/messages/chests.h"
#include "server/economy/daily_reset.h"
#include "server/economy/goods.h"
#include "server/hooks.h"
#include "server/requests.h"

using ChestRules::CrownState;

void AddCrown(ServerPlayer& player)
{
    const ChestRules::Crowns crowns = ChestRules::CrownsOf(player.Account, player.Server.UtcSeconds());
    // The last crown stores the marker instead of a number: with a maximum of 10, a count of 8
    // becomes 9, and 9 becomes CrownsFull.
    if (crowns.State == CrownState::Filling)
        player.Account.ChestDailyCrownCount(crowns.Count + 1 < crowns.Max ? crowns.Count + 1 : ChestRules::CrownsFull);
}

namespace {

void ClearCrowns(ServerPlayer& player)
{
    const bool isFull = player.Account.ChestDailyCrownCount() >= ChestRules::CrownsFull;
    // A full chest that wasn't opened survives the new day under its own marker.
    player.Account.ChestDailyCrownCount(isFull ? ChestRules::CrownsFullBefore : 0);
    player.Account.ChestDailyCrownResetCount(0);
    player.Account.ChestDailyCrownRefreshDate(NextMidnight(player.Server));
}
ON_NEW_DAY(ClearCrowns);

// Only a claimed chest is reset: anything else would take stones and crowns for nothing.
WLClient::NetResetDailyCrownChestAck ResetCrownChest(ServerPlayer& player, const WLClient::NetResetDailyCrownChest&)
{
    using enum WLClient::ErrorCode;
    CoreObjects::Account& account = player.Account;
    const CrownState state = ChestRules::CrownsOf(account, player.Server.UtcSeconds()).State;
    RefuseUnless(state != CrownState::Full, ERROR_CHEST_CAN_RECEIVE);
    RefuseUnless(state == CrownState::Claimed, ERROR_NOT_ENOUGH_CROWN_COUNT);
    // The cost is read from the account before the number of resets goes up below.
    Pay(player, {.Stones = ChestRules::CrownResetCost(account)}, ERROR_RESET_COST_NOT_ENOUGH);
    account.ChestDailyCrownCount(0);
    account.ChestDailyCrownResetCount(account.ChestDailyCrownResetCount() + 1);
    return {};
}
SERVE(ResetCrownChest);

} // namespace
