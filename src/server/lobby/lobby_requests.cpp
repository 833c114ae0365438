// What the client asks for whenever it comes into the lobby. A feature that gives one of these real work
// moves it into its own folder.
#include "base/dates.h"
#include "coreobjects/records/calendar.h"
#include "datacenters/ks_arena_config_data_center.h"
#include "net/protocol/messages/account.h"
#include "net/protocol/messages/chests.h"
#include "net/protocol/messages/guilds.h"
#include "net/protocol/messages/leaderboards.h"
#include "net/protocol/messages/login.h"
#include "net/protocol/messages/map.h"
#include "net/protocol/messages/missions.h"
#include "net/protocol/messages/recommendations.h"
#include "net/protocol/messages/rewards.h"
#include "net/protocol/messages/shop.h"
#include "server/requests.h"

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

NetGetPlayerUpdateInfoAck ServeGetPlayerUpdateInfo(ServerPlayer&, const NetGetPlayerUpdateInfo&) { return {}; }
SERVE(ServeGetPlayerUpdateInfo);

NetGetServerTimestampAck ServeGetServerTimestamp(ServerPlayer& player, const NetGetServerTimestamp&)
{
    return {player.Server.UtcSeconds()};
}
SERVE(ServeGetServerTimestamp);

NetGetChestInfoAck ServeGetChestInfo(ServerPlayer&, const NetGetChestInfo&) { return {}; }
SERVE(ServeGetChestInfo);

// Into the season that is running, if it is another one.
NetSeasonRenewAck ServeSeasonRenew(ServerPlayer& player, const NetSeasonRenew&)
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
SERVE(ServeSeasonRenew);

// Nothing is left out, and nothing is on sale.
NetShopGetPromotionSettingsAck ServeShopGetPromotionSettings(ServerPlayer&, const NetShopGetPromotionSettings&)
{
    return {};
}
SERVE(ServeShopGetPromotionSettings);

NetGetShopsAck ServeGetShops(ServerPlayer&, const NetGetShops& request)
{
    return {ErrorCode::SUCCEED, request.shopType, {}, {}};
}
SERVE(ServeGetShops);

// Nobody has a guild yet, and so nobody gets cards from one.
NetGuildDonateReceiveAck ServeGuildDonateReceive(ServerPlayer&, const NetGuildDonateReceive&) { return {}; }
SERVE(ServeGuildDonateReceive);

// Remembers the inviter. That an invitation brings nothing is no fault of the player's: the answer is never an error.
NetRecommendSetAck ServeRecommendSet(ServerPlayer& player, const NetRecommendSet& request)
{
    if (player.Account.Recommend().empty() && player.Server.Accounts.Find(request.accID) &&
        request.accID != player.ID())
        player.Account.Recommend({{std::string(CoreObjects::Account::Category), request.accID}});
    return {};
}
SERVE(ServeRecommendSet);
NetRecommendInfoAck ServeRecommendInfo(ServerPlayer&, const NetRecommendInfo&) { return {}; }
SERVE(ServeRecommendInfo);

NetMissionRefreshAck ServeMissionRefresh(ServerPlayer&, const NetMissionRefresh&) { return {}; }
SERVE(ServeMissionRefresh);

} // namespace
