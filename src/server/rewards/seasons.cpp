// The change of seasons, and the rewards for the arena that a player has reached in the last one.
#include "base/dates.h"
#include "base/format.h"
#include "base/log.h"
#include "coreobjects/records/calendar.h"
#include "datacenters/account_queries.h"
#include "datacenters/arenas.h"
#include "net/protocol/messages/rewards.h"
#include "server/economy/open_chest.h"
#include "server/guilds/guild_members.h"
#include "server/hooks.h"
#include "server/pvp/house_accounts.h"
#include "server/requests.h"

namespace {

CoreIDs RunningSeason(const GameServer& server)
{
    const auto* const season = KSAccountDataCenter::GetCurrentSeason(server.UtcSeconds());
    return season ? CoreIDs{season->ID()} : CoreIDs();
}

void OfferSeasonRewards(CoreObjects::Account& account)
{
    if (!account.SeasonReward().empty() || !account.SeasonChooseReward().empty())
        return; // The player has been away since the season before, whose rewards wait.
    const int reached = KSArenaConfigDataCenter::GetArena(account.PreviousSeasonHighestTrophy());
    if (const auto* const arena = CoreObjects::ArenaConfig::OfArena(reached)) {
        account.SeasonReward(arena->ChestID());
        account.SeasonChooseReward(arena->ChooseChestID());
    }
}

void EnterSeason(ServerPlayer& player, const CoreIDs& running)
{
    CoreObjects::Account& account = player.Account;
    if (!account.CurrentSeason().empty()) {
        account.PreviousSeasonTrophy(account.Trophy());
        account.PreviousSeasonHighestTrophy(std::max(account.CurrentSeasonHighestTrophy(), account.Trophy()));
        account.BestSeasonTrophy(std::max(account.BestSeasonTrophy(), account.Trophy()));
        OfferSeasonRewards(account);
        const int reset = KSArenaConfigDataCenter::GetResetTrophy(account.Trophy());
        if (reset >= 0 && !HouseAccounts::Contains(player)) // They return to their rung within the hour.
            account.Trophy(reset);
        GuildMembers::CountTrophies(player);
    }
    account.CurrentSeason(running);
    account.CurrentSeasonHighestTrophy(account.Trophy());
}

// When a season ends, it does so for everybody at once, or its ranking would depend on who logs in.
void ChangeSeason(GameServer& server, const CoreIDs& running)
{
    std::vector<ServerPlayer*> leaving;
    for (auto& [id, player] : server.Accounts.All())
        if (player.Account.CurrentSeason() != running)
            leaving.push_back(&player);
    std::ranges::sort(leaving, std::greater{}, [](const ServerPlayer* player) { // As on the leaderboard.
        return std::pair(player->Account.Trophy(), player->ID());
    });
    int rank = 0;
    for (ServerPlayer* const player : leaving) {
        CoreObjects::Account& account = player->Account;
        if (!account.CurrentSeason().empty()) {
            const int best = account.BestSeasonRank();
            account.PreviousSeasonRank(++rank);
            account.BestSeasonRank(best == 0 ? rank : std::min(best, rank));
        }
        EnterSeason(*player, running);
    }
}

// The server's date when it ran last. A machine may start with a wrong one, which mustn't end a season: what it has
// taken can't be given back.
struct LastDate
{
    static constexpr std::string_view Kind = "last date";
    std::int32_t Date = 0;
    std::int32_t Jumped = 0; // The date after a jump, which is believed once it has lasted. 0: there was none.
};

bool IsDateSure(GameServer& server)
{
    constexpr int MaxPause = Dates::SecondsPerDay, Lasting = 600, StoreInterval = 600;
    const auto distance = [](std::int64_t date, std::int64_t other) { return std::abs(date - other); };
    const int now = server.UtcSeconds();
    const LastDate stored = server.State.Find<LastDate>({}).value_or(LastDate{now - StoreInterval});
    LastDate last = stored;
    if (distance(now, stored.Date) <= MaxPause || (stored.Jumped != 0 && now - Lasting >= stored.Jumped))
        last = {now};
    else if (stored.Jumped == 0 || now < stored.Jumped)
        last.Jumped = now;
    if (last.Jumped != stored.Jumped || distance(last.Date, stored.Date) >= StoreInterval)
        server.State.Put({}, last);
    if (last.Jumped != 0 && last.Jumped != stored.Jumped)
        Log::Warning(Format("The date has jumped from {0} to {1}. No season ends until it has lasted for ten minutes.",
                            Dates::ToText(stored.Date), Dates::ToText(now)));
    return last.Jumped == 0;
}

struct SeasonWatch
{
    explicit SeasonWatch(GameServer&) {}
    int NextCheck = 0;
    std::optional<CoreIDs> Running; // Nullopt: not sure yet.
};

void WatchSeason(GameServer& server)
{
    SeasonWatch& watch = server.Service<SeasonWatch>();
    if (server.UtcSeconds() < watch.NextCheck && watch.NextCheck <= server.UtcSeconds() + 1)
        return;
    watch.NextCheck = server.UtcSeconds() + 1;
    if (!IsDateSure(server))
        return;
    if (const CoreIDs running = RunningSeason(server); watch.Running != running) {
        ChangeSeason(server, running);
        watch.Running = running;
    }
}
ON_SERVER_STEP(WatchSeason);

// Accounts that are newer than the season enter it here.
WLClient::NetSeasonRenewAck ServeSeasonRenew(ServerPlayer& player, const WLClient::NetSeasonRenew&)
{
    const std::optional<CoreIDs>& running = player.Server.Service<SeasonWatch>().Running;
    if (running && *running != player.Account.CurrentSeason())
        EnterSeason(player, *running);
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
