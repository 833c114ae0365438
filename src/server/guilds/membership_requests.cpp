// Joining and leaving a guild, and what its higher ranks do about it.
#include "datacenters/guilds/guild_ranks.h"
#include "datacenters/guilds/guild_texts.h"
#include "net/protocol/messages/guilds.h"
#include "server/guilds/catch_up.h"
#include "server/guilds/guild_chat_log.h"
#include "server/guilds/guild_members.h"
#include "server/guilds/join_requests.h"
#include "server/in_game_message.h"
#include "server/requests.h"

using CoreObjects::EGuildAllowWay;
using CoreObjects::EGuildIdentity;
using CoreObjects::Guild;
using KSGuildChatCenter::EGuildSystemType;

namespace {

using namespace WLClient;

NetGuildJoinAck ServeGuildJoin(ServerPlayer& player, const NetGuildJoin& request)
{
    RefuseUnless(!GuildOf(player), ErrorCode::ERROR_GUILD_ALREADY_JOINOTHER);
    Guild* const guild = player.Server.Records.getCoreObject<Guild>(Guild::Category, request.guild.ID);
    RefuseUnless(guild && guild->isDynamic(), ErrorCode::ERROR_GUILD_NOT_FOUND);
    // Done before the checks, so that they and the news that follows work on the guild as it is
    // now.
    CatchUpGuild(player.Server, *guild);
    RefuseUnless(guild->AllowWay() != EGuildAllowWay::DenyAllow, ErrorCode::ERROR_GUILD_ACCESS_DENIED);
    RefuseUnless(player.Account.Trophy() >= guild->TrophyMin(), ErrorCode::ERROR_NOT_QUALIFIED);
    RefuseUnless(guild->MemberCount() < guild->MaxMember(), ErrorCode::ERROR_GUILD_ARRIVE_MAX_MEMBER);
    // Asking counts as success for the client in spite of the code's name, so it is returned and
    // not thrown. The checks above hold for a request as well: a full guild, or one that wants
    // more trophies, takes none.
    if (guild->AllowWay() == EGuildAllowWay::ManualAllow) {
        JoinRequests::Make(player, *guild);
        return {static_cast<std::int32_t>(player.ID()), ErrorCode::ERROR_GULID_SENDREQUESTSUCCEED, {}};
    }
    JoinRequests::Admit(player, *guild);
    return {static_cast<std::int32_t>(player.ID()), ErrorCode::SUCCEED, {}};
}
SERVE(ServeGuildJoin);

NetAllowJoinGuildAck ServeAllowJoinGuild(ServerPlayer& player, const NetAllowJoinGuild& request)
{
    Guild& guild = GuildMembers::GuildOrRefuse(player, GuildRanks::CanAllowJoin);
    CatchUpGuild(player.Server, guild);
    // Take withdraws the request before the answer is looked at. A refused applicant therefore
    // only loses his request, gets no message from here, and may ask again.
    ServerPlayer& applicant = JoinRequests::Take(player.Server, guild, request.applicant.ID);
    if (request.isAccept)
        JoinRequests::Approve(applicant, guild);
    return {static_cast<std::int32_t>(player.ID()), ErrorCode::SUCCEED, {}};
}
SERVE(ServeAllowJoinGuild);

// A member of the player's guild. He can have left since the client showed him.
ServerPlayer& FellowMember(const ServerPlayer& player, std::int64_t id)
{
    ServerPlayer* const member = player.Server.Accounts.Find(id);
    // Guilds are compared by address. GuildOrRefuse also throws when the player himself has no
    // guild, so two players without one never pass as fellows.
    RefuseUnless(member && GuildOf(*member) == &GuildMembers::GuildOrRefuse(player), ErrorCode::ERROR_INVALID_PARAMS);
    return *member;
}

NetGuildDropAck ServeGuildDrop(ServerPlayer& player, const NetGuildDrop& request)
{
    Guild& guild = GuildMembers::GuildOrRefuse(player);
    CatchUpGuild(player.Server, guild);
    ServerPlayer& member = FellowMember(player, request.member.ID);
    const std::string& name = player.Account.PlayerName();
    // Leaving and removing come as the same request, and only the member named in it tells them
    // apart. Whoever names himself needs no rank for it.
    if (&member == &player) {
        GuildChat::PostNews(player.Server, guild, GuildTexts::Left, {name}, EGuildSystemType::Type2);
    } else {
        // Compares both ranks, and stands before the news and the message so that a refused
        // attempt leaves no trace.
        RefuseUnless(GuildRanks::CanKick(player.Account.GuildIdentity(), member.Account.GuildIdentity()),
                     ErrorCode::ERROR_GUILD_ACCESS_DENIED);
        GuildChat::PostNews(player.Server, guild, GuildTexts::Removed, {member.Account.PlayerName(), name},
                            EGuildSystemType::Type2);
        SendInGameMessage(member, EInGameMsgType::System, GuildTexts::Expelled, {guild.Name()});
    }
    // Comes last, because the rank check above still needs the member's rank in this guild.
    GuildMembers::Leave(member);
    return {static_cast<std::int32_t>(player.ID()), ErrorCode::SUCCEED, {}};
}
SERVE(ServeGuildDrop);

// Only co-leaders and officers are limited, by the guild's level; other ranks pass. The member
// isn't counted under the new rank yet, hence the strict comparison: where four officers are
// allowed, the fourth gets in with three present, and a fifth is refused.
void RefuseWithoutRoom(const Guild& guild, EGuildIdentity rank)
{
    const CoreObjects::GuildEvolution& level = GuildMembers::LevelOf(guild);
    RefuseUnless((rank != EGuildIdentity::CoLeader || std::ssize(guild.CoLeader()) < level.MaxCoLeader()) &&
                     (rank != EGuildIdentity::Officer || std::ssize(guild.Officer()) < level.MaxOfficer()),
                 ErrorCode::ERROR_GUILD_ARRIVE_MAX_JOBMEM);
}

NetGuildChangeRoleAck ServeGuildChangeRole(ServerPlayer& player, const NetGuildChangeRole& request)
{
    Guild& guild = GuildMembers::GuildOrRefuse(player);
    ServerPlayer& member = FellowMember(player, request.member.ID);
    // Takes three ranks: that of the player who asks, the member's present one and the one he is
    // to get.
    RefuseUnless(
        GuildRanks::CanChange(player.Account.GuildIdentity(), member.Account.GuildIdentity(), request.identity),
        ErrorCode::ERROR_GUILD_ACCESS_DENIED);
    // Has to run before ChangeRank, as it counts the places taken without this member.
    RefuseWithoutRoom(guild, request.identity);
    GuildMembers::ChangeRank(member, request.identity);
    // The news takes strings, so the new rank is passed as its number in text form.
    GuildChat::PostNews(
        player.Server, guild, GuildTexts::NewRank,
        {player.Account.PlayerName(), member.Account.PlayerName(), std::to_string(static_cast<int>(request.identity))});
    return {static_cast<std::int32_t>(player.ID()), 0, ErrorCode::SUCCEED, {}};
}
SERVE(ServeGuildChangeRole);

} // namespace
