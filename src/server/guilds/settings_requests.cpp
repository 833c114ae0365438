// Founding a guild, and changing its settings.
#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "datacenters/guilds/guild_ranks.h"
#include "datacenters/guilds/guild_settings.h"
#include "datacenters/guilds/guild_texts.h"
#include "datacenters/plain_line.h"
#include "datacenters/word_filters.h"
#include "server/economy/goods.h"
#include "server/guilds/create_guild.h"
#include "server/guilds/guild_chat_log.h"
#include "server/guilds/guild_members.h"
#include "server/guilds/house_guilds.h"
#include "server/requests.h"

using CoreObjects::EGuildAllowWay;
using CoreObjects::Guild;

namespace {

using namespace WLClient;

// Each setting is checked where it is set, for founding and changing alike.

void SetAllowWay(Guild& guild, EGuildAllowWay allowWay)
{
    // The value comes from the client and can be any number, so it is held against both ends of
    // the enumeration.
    RefuseUnless(allowWay >= EGuildAllowWay::AutoAllow && allowWay <= EGuildAllowWay::DenyAllow,
                 ErrorCode::ERROR_INVALID_PARAMS);
    guild.AllowWay(allowWay);
}

void SetTrophyMin(Guild& guild, int trophies)
{
    RefuseUnless(GuildSettings::IsTrophyMin(trophies), ErrorCode::ERROR_INVALID_PARAMS);
    guild.TrophyMin(trophies);
}

void SetLocation(Guild& guild, std::int64_t location)
{
    // Zero and negative IDs are refused without a lookup, in the same way as an ID that has no
    // row.
    const auto* const row = location > 0 ? CoreObjects::GuildLocation::Resolve(location) : nullptr;
    RefuseUnless(row, ErrorCode::ERROR_INVALID_PARAMS);
    guild.Location({row->ID()});
}

void SetEmblem(Guild& guild, const std::string& icon, const std::string& background)
{
    // IsEmblem takes the background first, the other way round from this function. Both parts are
    // checked together before either is set, so a bad pair leaves the old emblem whole.
    RefuseUnless(GuildSettings::IsEmblem(background, icon), ErrorCode::ERROR_INVALID_PARAMS);
    guild.Icon(icon);
    guild.IconBackground(background);
}

void SetDescription(Guild& guild, const std::string& text)
{
    // A text of the wrong form and one with filtered words get different error codes. Only an
    // accepted text goes through WithFewLines, so what is stored can differ from what was sent.
    RefuseUnless(GuildSettings::IsDescription(text), ErrorCode::ERROR_INVALID_PARAMS);
    RefuseUnless(!KSFilterWordDataCenter::IsMatch(text), ErrorCode::ERROR_GUILD_ACCESS_DENIED);
    guild.Description(WithFewLines(text));
}

void SetName(GameServer& server, Guild& guild, const std::string& name)
{
    RefuseUnless(GuildSettings::IsName(name), ErrorCode::ERROR_INVALID_PARAMS);
    RefuseUnless(!KSFilterWordDataCenter::IsMatch(name), ErrorCode::ERROR_GUILD_ACCESS_DENIED);
    // The claim comes after the checks of the text, so a name that fails them is never reserved.
    // It is made under the guild's serial number, which is why the guild must exist before it is
    // named. Only CreateGuild calls this function; none of the requests below renames a guild.
    RefuseUnless(server.Names.Claim("guild", name, guild.SerialNumber()), ErrorCode::ERROR_GUILD_NAME_REPEAT);
    guild.Name(name);
}

} // namespace

// Serves players and house accounts alike. It neither takes the price nor asks whether the leader
// has a guild already, so both are up to the caller. Any setter can throw Refusal, which ends the
// founding before the leader enters.
Guild& CreateGuild(ServerPlayer& leader, const WLClient::NetGuildCreate& settings)
{
    Guild& guild = leader.Server.Records.Make<Guild>();
    SetName(leader.Server, guild, settings.name);
    SetDescription(guild, settings.desc);
    SetEmblem(guild, settings.icon, settings.iconBack);
    SetAllowWay(guild, settings.allowWay);
    SetTrophyMin(guild, settings.trophyMin);
    SetLocation(guild, settings.locationID);

    // A new guild starts at level 1. The level's member limit is copied into the guild, and that
    // copy is what the checks for room read when somebody joins.
    const auto* const level = FindRow<CoreObjects::GuildEvolution>([](const auto& row) { return row.Lv() == 1; });
    guild.Evolution({level->ID()});
    guild.Lv(level->Lv());
    guild.MaxMember(level->MaxMember());
    guild.CreateDate(leader.Server.UtcSeconds());
    // The leader enters here, so a caller with more members adds only the others.
    GuildMembers::Enter(leader, guild, GuildRanks::Leader);
    GuildChat::PostNews(leader.Server, guild, GuildTexts::Founded, {leader.Account.PlayerName()});
    return guild;
}

namespace {

NetGuildCreateAck ServeGuildCreate(ServerPlayer& player, const NetGuildCreate& request)
{
    RefuseUnless(!GuildOf(player), ErrorCode::ERROR_GUILD_ALREADY_JOINOTHER);
    HouseGuilds::CreateIfMissing(player.Server); // Before somebody takes their names.
    // Only this request costs gold. The house guilds founded just above go straight to
    // CreateGuild.
    Pay(player, {.Gold = KSGameConfigDataCenter::GConfig().GuildCreateCost()}, ErrorCode::ERROR_SHORT_OF_RESOURCE);
    CreateGuild(player, request);
    return {static_cast<std::int32_t>(player.ID()), ErrorCode::SUCCEED, {}};
}
SERVE(ServeGuildCreate);

// The frame that all requests below share. The rank is checked first, then change runs on the
// player's guild, and a Refusal from either keeps the answer of success from being sent. Request
// can't be deduced from the arguments, so each caller has to name it.
template <class Request, class Change> typename Request::Answer ChangeSetting(ServerPlayer& player, Change change)
{
    change(GuildMembers::GuildOrRefuse(player, GuildRanks::CanUseSetting));
    return {static_cast<std::int32_t>(player.ID()), ErrorCode::SUCCEED, {}};
}

NetGuildChangeAllowWayAck ServeGuildChangeAllowWay(ServerPlayer& player, const NetGuildChangeAllowWay& request)
{
    // Capturing by reference is enough, since ChangeSetting runs the function before it returns.
    return ChangeSetting<NetGuildChangeAllowWay>(player, [&](Guild& guild) { SetAllowWay(guild, request.allowWay); });
}
SERVE(ServeGuildChangeAllowWay);

NetGuildChangeFlagAck ServeGuildChangeFlag(ServerPlayer& player, const NetGuildChangeFlag& request)
{
    // Icon and background travel together, so the client has to send both even when only one
    // changes.
    return ChangeSetting<NetGuildChangeFlag>(player,
                                             [&](Guild& guild) { SetEmblem(guild, request.icon, request.iconBack); });
}
SERVE(ServeGuildChangeFlag);

NetGuildChangeDescAck ServeGuildChangeDesc(ServerPlayer& player, const NetGuildChangeDesc& request)
{
    return ChangeSetting<NetGuildChangeDesc>(player, [&](Guild& guild) { SetDescription(guild, request.desc); });
}
SERVE(ServeGuildChangeDesc);

NetGuildChangeTrophyMinAck ServeGuildChangeTrophyMin(ServerPlayer& player, const NetGuildChangeTrophyMin& request)
{
    // The minimum is compared when somebody asks to join. Members with fewer trophies stay, and
    // approving a request made earlier doesn't compare it again.
    return ChangeSetting<NetGuildChangeTrophyMin>(player,
                                                  [&](Guild& guild) { SetTrophyMin(guild, request.trophyMin); });
}
SERVE(ServeGuildChangeTrophyMin);

NetGuildChangeLocationAck ServeGuildChangeLocation(ServerPlayer& player, const NetGuildChangeLocation& request)
{
    return ChangeSetting<NetGuildChangeLocation>(player, [&](Guild& guild) { SetLocation(guild, request.location); });
}
SERVE(ServeGuildChangeLocation);

} // namespace
