// What the client asks for whenever it comes into the lobby.
#include "base/dates.h"
#include "coreobjects/records/calendar.h"
#include "datacenters/ks_arena_config_data_center.h"
#include "server/requests.h"
#include "server/server_client.h"

using namespace WLClient;

namespace {

CoreIDs RunningSeason(const GameServer& server)
{
    const std::int64_t now = server.UtcSeconds();
    for (const CoreObjects::Season* const season : server.Records.getStaticCoreObjects<CoreObjects::Season>()) {
        const auto start = Dates::ParseUtc(season->StartDate()), end = Dates::ParseUtc(season->EndDate());
        if (start && end && *start <= now && now < *end)
            return {season->ID()};
    }
    return {};
}

} // namespace

NetGetPlayerUpdateInfoAck Serve(ServerPlayer&, const NetGetPlayerUpdateInfo&) { return {}; }

NetGetServerTimestampAck Serve(ServerPlayer& player, const NetGetServerTimestamp&)
{
    return {player.Server.UtcSeconds()};
}

NetGetChestInfoAck Serve(ServerPlayer&, const NetGetChestInfo&) { return {}; }

// Into the season that is running, if it is another one.
NetSeasonRenewAck Serve(ServerPlayer& player, const NetSeasonRenew&)
{
    CoreObjects::Account& account = player.Account;
    const CoreIDs running = RunningSeason(player.Server);
    if (running == account.CurrentSeason())
        return {};
    if (!account.CurrentSeason().empty()) {
        account.PreviousSeasonTrophy(account.Trophy());
        account.PreviousSeasonHighestTrophy(account.CurrentSeasonHighestTrophy());
        account.BestSeasonTrophy(std::max(account.BestSeasonTrophy(), account.Trophy()));
        if (const int reset = KSArenaConfigDataCenter::GetResetTrophy(account.Trophy()); reset >= 0)
            account.Trophy(reset);
    }
    account.CurrentSeason(running);
    account.CurrentSeasonHighestTrophy(account.Trophy());
    return {};
}

// Nothing is left out, and nothing is on sale.
NetShopGetPromotionSettingsAck Serve(ServerPlayer&, const NetShopGetPromotionSettings&) { return {}; }

NetGetShopsAck Serve(ServerPlayer&, const NetGetShops& request)
{
    return {ErrorCode::SUCCEED, request.shopType, {}, {}};
}

// Nobody has a guild yet, and so nobody gets cards from one.
NetGuildDonateReceiveAck Serve(ServerPlayer&, const NetGuildDonateReceive&) { return {}; }

// Remembers the inviter. That an invitation brings nothing is no fault of the player's: the answer is never an error.
NetRecommendSetAck Serve(ServerPlayer& player, const NetRecommendSet& request)
{
    if (player.Account.Recommend().empty() && player.Server.Accounts.Find(request.accID) &&
        request.accID != player.ID())
        player.Account.Recommend({{std::string(CoreObjects::Account::Category), request.accID}});
    return {};
}
NetRecommendInfoAck Serve(ServerPlayer&, const NetRecommendInfo&) { return {}; }

NetMissionRefreshAck Serve(ServerPlayer&, const NetMissionRefresh&) { return {}; }

// Aliens change every hour, everything else every day.
NetGetRandomSeedAck Serve(ServerPlayer& player, const NetGetRandomSeed&)
{
    constexpr std::int64_t Hour = 3600, Day = 24 * Hour;
    const std::int64_t now = player.Server.UtcSeconds();
    NetGetRandomSeedAck answer{};
    using enum ERandomSeedType;
    for (const ERandomSeedType type : {Permanent, Bounty, Supply, Boss})
        answer.randomSeedType2TimeT[type] = now - now % Day;
    for (const ERandomSeedType type : {Alien00, Alien10, Alien20, Alien30, Alien40, Alien50})
        answer.randomSeedType2TimeT[type] = now - now % Hour;
    return answer;
}
