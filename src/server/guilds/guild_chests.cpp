#include "server/guilds/guild_chests.h"

#include "datacenters/arenas.h"
#include "datacenters/chests/guild_chest.h"
#include "datacenters/data_center.h"
#include "net/protocol/messages/guilds.h"
#include "server/economy/open_chest.h"
#include "server/guilds/catch_up.h"
#include "server/guilds/guild_members.h"
#include "server/pvp/house_accounts.h"
#include "server/requests.h"

using CoreObjects::Guild;
using CoreObjects::GuildChest;
using KSGuildChestDataCenter::Share;
using WLClient::ErrorCode;

namespace {

// The end of the last period that has rewarded the player, in whichever guild.
struct RewardedPeriod
{
    static constexpr std::string_view Kind = "guild chest rewarded";
    std::int32_t End = 0;
};

// A guild shows one reward of each member. Further ones wait here, as does that of a player without a guild. By the
// player and the period's end.
struct KeptReward
{
    static constexpr std::string_view Kind = "guild chest kept";
    std::int32_t Level = 0;
    std::int32_t PeriodEnd = 0;
};

void Keep(GameServer& server, std::int64_t player, const KeptReward& reward)
{
    server.State.Put({player, reward.PeriodEnd}, reward);
}

// The oldest; 0: none.
int TakeKeptReward(GameServer& server, std::int64_t player)
{
    const std::vector<KeptReward> oldest = server.State.First<KeptReward>(player, 1);
    if (oldest.empty())
        return 0;
    server.State.Erase<KeptReward>({player, oldest.front().PeriodEnd});
    return oldest.front().Level;
}

template <class Change> void ChangeShares(Guild& guild, Change change)
{
    std::map<std::int64_t, Share> shares = KSGuildChestDataCenter::SharesOf(guild.ChestRecord());
    change(shares);
    guild.ChestRecord(KSGuildChestDataCenter::ToChestRecord(shares));
}

std::vector<GuildChest*> ChestLevelsOf(const Guild& guild)
{
    const auto* const schedule = ResolveID<GuildChest>(guild.ChestConfig().First());
    return schedule ? ResolveAll<GuildChest>(schedule->ReferenceID()) : std::vector<GuildChest*>();
}

// How many are full. An update may have taken levels away.
std::size_t FullLevels(const Guild& guild, const std::vector<GuildChest*>& levels)
{
    return static_cast<std::size_t>(std::clamp(guild.ChestLevel(), 0, static_cast<int>(levels.size())));
}

// Everybody who has taken part gets the reward of the highest level that is full.
void FinishPeriod(GameServer& server, Guild& guild)
{
    guild.ChestFinished(true);
    const std::vector<GuildChest*> levels = ChestLevelsOf(guild);
    std::size_t full = FullLevels(guild, levels);
    if (full < levels.size() && guild.ChestCount() >= levels[full]->Max())
        ++full;
    if (full == 0)
        return;
    ChangeShares(guild, [&](std::map<std::int64_t, Share>& shares) {
        for (auto& [id, share] : shares) {
            const ServerPlayer* const member = server.Accounts.Find(id);
            if (share.Crowns == 0 || !member || HouseAccounts::Contains(*member) ||
                server.State.Find<RewardedPeriod>(id).value_or(RewardedPeriod{}).End == guild.ChestDueDate())
                continue;
            const auto reward = static_cast<int>(levels[full - 1]->SerialNumber());
            if (share.Reward == 0)
                share.Reward = reward;
            else
                Keep(server, id, {reward, guild.ChestDueDate()});
            server.State.Put(id, RewardedPeriod{guild.ChestDueDate()});
        }
    });
}

void BeginPeriod(Guild& guild, const GuildChest& schedule, int end)
{
    guild.ChestConfig({schedule.ID()});
    guild.ChestDueDate(end);
    guild.ChestLevel(0);
    guild.ChestCount(0);
    guild.ChestFinished(false);
    ChangeShares(guild, [](std::map<std::int64_t, Share>& shares) {
        std::erase_if(shares, [](const auto& member) { return member.second.Reward == 0; });
        for (auto& [id, share] : shares)
            share.Crowns = 0;
    });
}

WLClient::NetGuildChestReceiveAck ServeGuildChestReceive(ServerPlayer& player, const WLClient::NetGuildChestReceive&)
{
    Guild& guild = GuildMembers::GuildOrRefuse(player);
    CatchUpGuild(player.Server, guild);
    int level = 0;
    ChangeShares(guild, [&](std::map<std::int64_t, Share>& shares) {
        if (const auto own = shares.find(player.ID()); own != shares.end())
            level = std::exchange(own->second.Reward, TakeKeptReward(player.Server, player.ID()));
    });
    const auto* const row = level > 0 ? GuildChest::Resolve(level) : nullptr;
    RefuseUnless(row, ErrorCode::ERROR_GUILD_CHEST_REWARD);
    const int arena = std::max(1, KSArenaConfigDataCenter::GetArena(player.Account.Trophy()));
    OpenChest(player, row->RewardID().First().ID + arena - 1);
    return {};
}
SERVE(ServeGuildChestReceive);

} // namespace

namespace GuildChests {

void CatchUp(GameServer& server, Guild& guild, std::int64_t now)
{
    if (guild.ChestDueDate() != 0 && !guild.ChestFinished() && now >= guild.ChestDueDate())
        FinishPeriod(server, guild);
    if (const auto next = KSGuildChestDataCenter::GetUnbegunChest(guild, now); next.Schedule)
        BeginPeriod(guild, *next.Schedule, static_cast<int>(next.When.End));
}

void AddCrowns(ServerPlayer& player, int crowns)
{
    if (Guild* const guild = GuildOf(player)) {
        CatchUpGuild(player.Server, *guild);
        Fill(player, crowns, player.Server.UtcSeconds());
    }
}

void Fill(const ServerPlayer& player, int crowns, std::int64_t now)
{
    Guild* const guild = GuildOf(player);
    CatchUp(player.Server, *guild, now);
    const std::vector<GuildChest*> levels = ChestLevelsOf(*guild);
    if (crowns <= 0 || guild->ChestFinished() || levels.empty())
        return;

    ChangeShares(*guild, [&](std::map<std::int64_t, Share>& shares) { shares[player.ID()].Crowns += crowns; });
    std::size_t level = FullLevels(*guild, levels);
    if (level == levels.size())
        return FinishPeriod(player.Server, *guild);
    int count = guild->ChestCount() + crowns;
    for (; level + 1 < levels.size() && count >= levels[level]->Max(); ++level)
        count -= levels[level]->Max();
    guild->ChestLevel(static_cast<int>(level));
    guild->ChestCount(std::min(count, levels[level]->Max()));
    if (count >= levels[level]->Max())
        FinishPeriod(player.Server, *guild);
}

void Enter(ServerPlayer& player, Guild& guild)
{
    if (const int level = TakeKeptReward(player.Server, player.ID()))
        ChangeShares(guild, [&](std::map<std::int64_t, Share>& shares) { shares[player.ID()].Reward = level; });
}

void Leave(ServerPlayer& player, Guild& guild)
{
    ChangeShares(guild, [&](std::map<std::int64_t, Share>& shares) {
        if (const auto own = shares.find(player.ID()); own != shares.end()) {
            if (own->second.Reward > 0)
                Keep(player.Server, player.ID(), {own->second.Reward, 0}); // Before all that wait already.
            shares.erase(own);
        }
    });
}

} // namespace GuildChests
