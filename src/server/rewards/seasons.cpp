// The change of seasons, and the rewards for the arena that a player has reached in the last one.
#include "coreobjects/records/calendar.h"
#include "datacenters/account_queries.h"
#include "datacenters/arenas.h"
#include "net/protocol/messages/rewards.h"
#include "server/economy/open_chest.h"
#include "server/guilds/guild_members.h"
#include "server/requests.h"

namespace {

void OfferSeasonRewards(CoreObjects::Account& account)
{
    const int reached = KSArenaConfigDataCenter::GetArena(account.PreviousSeasonHighestTrophy());
    if (const auto* const arena = CoreObjects::ArenaConfig::OfArena(reached)) {
        account.SeasonReward(arena->ChestID());
        account.SeasonChooseReward(arena->ChooseChestID());
    }
}

// Moves the account into the current season, if that has changed.
WLClient::NetSeasonRenewAck ServeSeasonRenew(ServerPlayer& player, const WLClient::NetSeasonRenew&)
{
    CoreObjects::Account& account = player.Account;
    const auto* const season = KSAccountDataCenter::GetCurrentSeason(player.Server.UtcSeconds());
    const CoreIDs running = season ? CoreIDs{season->ID()} : CoreIDs();
    if (running == account.CurrentSeason())
        return {};
    if (!account.CurrentSeason().empty()) {
        account.PreviousSeasonTrophy(account.Trophy());
        account.PreviousSeasonHighestTrophy(std::max(account.CurrentSeasonHighestTrophy(), account.Trophy()));
        account.BestSeasonTrophy(std::max(account.BestSeasonTrophy(), account.Trophy()));
        OfferSeasonRewards(account);
        if (const int reset = KSArenaConfigDataCenter::GetResetTrophy(account.Trophy()); reset >= 0)
            account.Trophy(reset);
        GuildMembers::CountTrophies(player);
    }
    account.CurrentSeason(running);
    account.CurrentSeasonHighestTrophy(account.Trophy());
    return {};
}
SERVE(ServeSeasonRenew);

WLClient::NetSeasonRewardAck ClaimSeasonReward(ServerPlayer& player, const WLClient::NetSeasonReward& request)
{
    using enum WLClient::ESeasonRewardType;
    CoreObjects::Account& account = player.Account;
    RefuseUnless(request.type == Fixed || request.type == Choose, WLClient::ErrorCode::ERROR_INVALID_PARAM);
    const CoreIDs offered = request.type == Fixed ? account.SeasonReward() : account.SeasonChooseReward();
    RefuseUnless(!offered.empty(), WLClient::ErrorCode::ERROR_CHEST_ALREADY_RECEIVED);
    RefuseUnless(request.chooseIdx >= 0 && request.chooseIdx < static_cast<int>(offered.size()),
                 WLClient::ErrorCode::ERROR_INVALID_PARAM);
    if (request.type == Fixed)
        account.SeasonReward({});
    else
        account.SeasonChooseReward({});
    OpenChest(player, offered[request.chooseIdx].ID);
    return {};
}
SERVE(ClaimSeasonReward);

} // namespace
