// Finding guilds, and looking at one.
#include "base/strings.h"
#include "net/protocol/messages/guilds.h"
#include "server/guilds/card_donations.h"
#include "server/guilds/catch_up.h"
#include "server/guilds/guild_members.h"
#include "server/guilds/house_guilds.h"
#include "server/requests.h"

using CoreObjects::Guild;

namespace {

using namespace WLClient;

constexpr std::size_t MaxRecommended = 20, MaxConsidered = 500;
constexpr std::size_t MaxFound = 64;

// The fields that both views have.
template <class View> void FillGuildView(View& view, const Guild& guild)
{
    view.GuildID(guild.SerialNumber());
    view.Name(guild.Name());
    view.Icon(guild.Icon());
    view.IconBackground(guild.IconBackground());
    view.Trophy(guild.Trophy());
    view.MemCount(guild.MemberCount());
    view.MemLimit(guild.MaxMember());
}

NetQueryRecommendGuildsAck ServeQueryRecommendGuilds(ServerPlayer& player, const NetQueryRecommendGuilds&)
{
    HouseGuilds::CreateIfMissing(player.Server);
    NetQueryRecommendGuildsAck answer{static_cast<std::int32_t>(player.ID()), {}, ErrorCode::SUCCEED, {}};
    for (const Guild* const guild : player.Server.Records.Best<Guild>("Trophy", MaxConsidered)) {
        if (answer.guildView.size() < MaxRecommended && guild->MemberCount() < guild->MaxMember() &&
            guild->AllowWay() != CoreObjects::EGuildAllowWay::DenyAllow)
            FillGuildView(*answer.guildView.emplace_back(), *guild);
    }
    return answer;
}
SERVE(ServeQueryRecommendGuilds);

NetSearchGuildAck ServeSearchGuild(ServerPlayer& player, const NetSearchGuild& request)
{
    const std::string_view name = Strings::Trim(request.name);
    RefuseUnless(!name.empty(), ErrorCode::ERROR_INVALID_PARAMS);
    HouseGuilds::CreateIfMissing(player.Server);
    NetSearchGuildAck answer{static_cast<std::int32_t>(player.ID()), {}, ErrorCode::SUCCEED, {}};
    for (const std::int64_t id : player.Server.Names.Search("guild", name, MaxFound))
        if (const Guild* const guild = player.Server.Records.getCoreObject<Guild>(Guild::Category, id))
            FillGuildView(*answer.guildView.emplace_back(), *guild);
    return answer;
}
SERVE(ServeSearchGuild);

NetQueryGuildInfoAck ServeQueryGuildInfo(ServerPlayer& player, const NetQueryGuildInfo& request)
{
    GameServer& server = player.Server;
    Guild* const guild = server.Records.getCoreObject<Guild>(Guild::Category, request.guild.ID);
    RefuseUnless(guild && guild->isDynamic(), ErrorCode::ERROR_GUILD_NOT_FOUND);
    CatchUpGuild(server, *guild);

    NetQueryGuildInfoAck answer{static_cast<std::int32_t>(player.ID()), {}, ErrorCode::SUCCEED, {}};
    int donations = 0;
    for (const ServerPlayer* const member : GuildMembers::Of(server, *guild)) {
        CoreObjects::GuildUserView& view = *answer.guildDetailView.UsersView.emplace_back();
        view.PlayerID(member->ID());
        view.PlayerName(member->Account.PlayerName());
        view.Trophy(member->Account.Trophy());
        view.GuildIdentity(member->Account.GuildIdentity());
        view.GuildWeekDonaciones(CardDonations::OfThisWeek(*member));
        donations += CardDonations::OfThisWeek(*member);
    }
    CoreObjects::GuildDetailView& view = *answer.guildDetailView.DetailView;
    FillGuildView(view, *guild);
    view.Description(guild->Description());
    view.Location(guild->Location());
    view.AllowWay(guild->AllowWay());
    view.TrophyMin(guild->TrophyMin());
    view.WeekDonaciones(donations);
    view.ChestConfig(guild->ChestConfig());
    view.ChestLevel(guild->ChestLevel());
    view.ChestCount(guild->ChestCount());
    view.ChestDueDate(guild->ChestDueDate());
    view.ChestFinished(guild->ChestFinished());
    view.ChestRecord(guild->ChestRecord());
    return answer;
}
SERVE(ServeQueryGuildInfo);

} // namespace
