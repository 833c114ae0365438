/*
 * Keeps each request to join in two places: as an entry in the guild's chat, where its members see
 * it, and as an AskedGuild record, through which a player's requests are found without searching
 * every chat. Make writes both and Remove deletes both, so a request should be made and ended
 * through them alone. Take, RemoveAllOf and RemoveAllTo all end in Remove.
 */
#include "server/guilds/join_requests.h"

#include "datacenters/guilds/guild_ranks.h"
#include "datacenters/guilds/guild_texts.h"
#include "server/guilds/guild_chat_log.h"
#include "server/guilds/guild_members.h"
#include "server/in_game_message.h"
#include "server/people/strangers.h"
#include "server/requests.h"

using CoreObjects::Guild;
using KSGuildChatCenter::CGuildRequest;
using WLClient::ErrorCode;

namespace {

// Which guilds a player has asked, by player and guild. The request itself is the entry in the guild's chat.
struct AskedGuild
{
    static constexpr std::string_view Kind = "asked guild";
    // Repeated from the key, because a search by player hands back the values only.
    std::int64_t Guild = 0;
    std::int32_t Date = 0;
};

// Nobody loses a place that he has got. As anybody can make accounts, the new ones get only half of them.
bool HasRoomFor(const ServerPlayer& applicant, const Guild& guild)
{
    // With 12 requests open, an older account may still ask, while a new one is refused from the
    // tenth on. Other chat entries don't count, as the cast gives null for them.
    constexpr std::ptrdiff_t MaxOpen = 20;
    GameServer& server = applicant.Server;
    const bool isNew = !IsLongAgo(server, applicant.Account.CreateDate());
    return std::ranges::count_if(GuildChat::All(server, guild), [](const GuildChat::Entry& entry) {
               return entry.As<CGuildRequest>();
           }) < (isNew ? MaxOpen / 2 : MaxOpen);
}

} // namespace

namespace JoinRequests {

void Make(const ServerPlayer& player, const Guild& guild)
{
    GameServer& server = player.Server;
    // Both refusals come before the first write, so a refused player leaves neither record nor
    // entry.
    RefuseUnless(!GuildChat::FindBy<CGuildRequest>(server, guild, player.ID()),
                 ErrorCode::ERROR_GULID_SENDALREADYSENDREQ);
    RefuseUnless(HasRoomFor(player, guild), ErrorCode::ERROR_WAIT_FOR_MORE);
    server.State.Put({player.ID(), guild.SerialNumber()}, AskedGuild{guild.SerialNumber(), server.UtcSeconds()});
    GuildChat::Post(server, guild, CGuildRequest{static_cast<std::int32_t>(player.ID()), player.Account.PlayerName()});
}

ServerPlayer& Take(GameServer& server, const Guild& guild, std::int64_t applicant)
{
    ServerPlayer* const player = server.Accounts.Find(applicant);
    RefuseUnless(player && GuildChat::FindBy<CGuildRequest>(server, guild, applicant), ErrorCode::ERROR_INVALID_PARAMS);
    // The request ends here whether the answer will be yes or no, so it can't be answered twice.
    Remove(server, guild, applicant);
    return *player;
}

std::vector<Guild*> AskedLongAgo(const ServerPlayer& player, int seconds)
{
    std::vector<Guild*> guilds;
    for (const AskedGuild& asked : player.Server.State.All<AskedGuild>(player.ID())) {
        Guild* const guild = player.Server.Records.getCoreObject<Guild>(Guild::Category, asked.Guild);
        // A request dated 100 counts from 115 on when seconds is 15. Guilds that no longer exist
        // are passed over.
        if (guild && player.Server.UtcSeconds() >= asked.Date + seconds)
            guilds.push_back(guild);
    }
    return guilds;
}

void RemoveAllOf(const ServerPlayer& player)
{
    for (const AskedGuild& asked : player.Server.State.All<AskedGuild>(player.ID()))
        if (const auto* const guild = player.Server.Records.getCoreObject<Guild>(Guild::Category, asked.Guild))
            Remove(player.Server, *guild, player.ID());
}

void RemoveAllTo(GameServer& server, const Guild& guild)
{
    // Goes through the chat, since the records are ordered by player first and can't be searched
    // by guild.
    for (const GuildChat::Entry& entry : GuildChat::All(server, guild))
        if (const auto* const request = entry.As<CGuildRequest>())
            Remove(server, guild, request->AccID);
}

void Remove(GameServer& server, const Guild& guild, std::int64_t applicant)
{
    GuildChat::RemoveBy<CGuildRequest>(server, guild, applicant);
    // The key must have the same order as in Make, player before guild.
    server.State.Erase<AskedGuild>({applicant, guild.SerialNumber()});
}

void Admit(ServerPlayer& player, Guild& guild)
{
    // Tested at the moment of entering, because a guild can fill up between a request and its
    // approval.
    RefuseUnless(guild.MemberCount() < guild.MaxMember(), ErrorCode::ERROR_GUILD_ARRIVE_MAX_MEMBER);
    GuildMembers::Enter(player, guild, GuildRanks::Trainee);
    GuildChat::PostNews(player.Server, guild, GuildTexts::Joined, {player.Account.PlayerName()});
}

void Approve(ServerPlayer& applicant, Guild& guild)
{
    // Comes first because it throws when the guild is full, and then the applicant must not be
    // told that he is in.
    Admit(applicant, guild);
    SendInGameMessage(applicant, WLClient::EInGameMsgType::AllowJoin, GuildTexts::Admitted, {guild.Name()});
}

} // namespace JoinRequests
