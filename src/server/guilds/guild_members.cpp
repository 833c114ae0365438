#include "server/guilds/guild_members.h"

#include "datacenters/data_center.h"
#include "datacenters/guilds/guild_texts.h"
#include "server/guilds/guild_chat_log.h"
#include "server/guilds/guild_chests.h"
#include "server/guilds/join_requests.h"
#include "server/hooks.h"
#include "server/requests.h"

#include <algorithm>
#include <limits>

using CoreObjects::EGuildIdentity;
using CoreObjects::Guild;
using CoreObjects::GuildEvolution;
using KSGuildChatCenter::CGuildChatDonate;
using WLClient::ErrorCode;

namespace {

constexpr const char* MemberLists[] = {"Leader", "CoLeader", "Officer", "SeniorMember", "Trainee"}; // By rank, from 1.

const char* ListOf(EGuildIdentity rank) { return MemberLists[static_cast<std::size_t>(rank) - 1]; }

void RemoveFromLists(Guild& guild, const ServerPlayer& player)
{
    for (const char* const list : MemberLists)
        guild.setAttribute(list, WithoutID(guild.getAttribute(list).ToCoreIDs(), player.Account.ID()));
}

void MoveToList(Guild& guild, const ServerPlayer& player, EGuildIdentity rank)
{
    RemoveFromLists(guild, player);
    guild.setAttribute(ListOf(rank), WithID(guild.getAttribute(ListOf(rank)).ToCoreIDs(), player.Account.ID()));
}

void Summarize(GameServer& server, Guild& guild)
{
    const std::vector<ServerPlayer*> members = GuildMembers::Of(server, guild);
    std::int64_t trophies = 0;
    for (const ServerPlayer* const member : members)
        trophies += member->Account.Trophy();
    guild.Trophy(static_cast<int>(std::clamp<std::int64_t>(trophies, 0, std::numeric_limits<int>::max())));
    guild.MemberCount(static_cast<int>(members.size()));
}

void Dissolve(GameServer& server, const Guild& guild)
{
    server.Names.Free("guild", guild.Name());
    JoinRequests::RemoveAllTo(server, guild);
    GuildChat::Erase(server, guild);
    server.Records.Remove(guild);
}

void SubscribeToGuild(ServerPlayer& player)
{
    if (const Guild* const guild = GuildOf(player))
        player.Subscribe(*guild);
}
ON_LOGIN(SubscribeToGuild);

} // namespace

Guild* GuildOf(const ServerPlayer& player)
{
    return player.Server.Records.getCoreObject<Guild>(player.Account.BelongGuild().First());
}

namespace GuildMembers {

Guild& GuildOrRefuse(const ServerPlayer& player)
{
    Guild* const guild = GuildOf(player);
    RefuseUnless(guild, ErrorCode::ERROR_UNAUTHORIZED);
    return *guild;
}

Guild& GuildOrRefuse(const ServerPlayer& player, bool (*hasRight)(EGuildIdentity))
{
    Guild& guild = GuildOrRefuse(player);
    RefuseUnless(hasRight(player.Account.GuildIdentity()), ErrorCode::ERROR_GUILD_ACCESS_DENIED);
    return guild;
}

std::vector<ServerPlayer*> Of(GameServer& server, const Guild& guild)
{
    std::vector<ServerPlayer*> members;
    for (const char* const list : MemberLists) {
        const auto first = static_cast<std::ptrdiff_t>(members.size());
        for (const CoreID& id : guild.getAttribute(list).ToCoreIDs())
            if (ServerPlayer* const member = server.Accounts.Find(id.ID); member && GuildOf(*member) == &guild)
                members.push_back(member);
        std::stable_sort(members.begin() + first, members.end(), [](const auto* left, const auto* right) {
            return left->Account.GuildRefreshTime() < right->Account.GuildRefreshTime();
        });
    }
    return members;
}

void Enter(ServerPlayer& player, Guild& guild, EGuildIdentity rank)
{
    JoinRequests::RemoveAllOf(player);
    player.Account.BelongGuild({guild.ID()});
    player.Account.GuildIdentity(rank);
    player.Account.GuildRefreshTime(player.Server.UtcSeconds());
    MoveToList(guild, player, rank);
    Summarize(player.Server, guild);
    GuildChests::Enter(player, guild);
    player.Subscribe(guild);
}

void Leave(ServerPlayer& player)
{
    Guild& guild = *GuildOf(player);
    const bool wasLeader = player.Account.GuildIdentity() == EGuildIdentity::Leader;
    GuildChests::Leave(player, guild);
    GuildChat::RemoveBy<CGuildChatDonate>(player.Server, guild, player.ID());
    RemoveFromLists(guild, player);
    player.Account.BelongGuild({});
    player.Account.GuildIdentity(EGuildIdentity::NonGuildMem);
    player.Unsubscribe(guild);

    const std::vector<ServerPlayer*> others = Of(player.Server, guild);
    if (others.empty())
        return Dissolve(player.Server, guild);
    if (wasLeader) {
        ChangeRank(*others.front(), EGuildIdentity::Leader);
        GuildChat::PostNews(player.Server, guild, GuildTexts::NewLeader, {others.front()->Account.PlayerName()});
    }
    Summarize(player.Server, guild);
}

void ChangeRank(ServerPlayer& player, EGuildIdentity rank)
{
    Guild& guild = *GuildOf(player);
    MoveToList(guild, player, rank);
    player.Account.GuildIdentity(rank);
}

void CountTrophies(const ServerPlayer& member)
{
    if (Guild* const guild = GuildOf(member))
        Summarize(member.Server, *guild);
}

const GuildEvolution& LevelOf(const Guild& guild)
{
    const auto* const level = ResolveID<GuildEvolution>(guild.Evolution().First());
    if (!level)
        throw std::logic_error("the tables lack a guild's level");
    return *level;
}

void AddExperience(Guild& guild, int experience)
{
    guild.Exp(guild.Exp() + experience);
    for (const GuildEvolution* const next : SheetRows<GuildEvolution>()) {
        const int needed = LevelOf(guild).NextExp();
        if (next->Lv() != LevelOf(guild).Lv() + 1 || guild.Exp() < needed)
            continue;
        guild.Exp(guild.Exp() - needed);
        guild.Evolution({next->ID()});
        guild.Lv(next->Lv());
        guild.MaxMember(next->MaxMember());
    }
}

} // namespace GuildMembers
