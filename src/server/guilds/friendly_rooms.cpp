#include "server/guilds/friendly_rooms.h"

#include "datacenters/guilds/guild_texts.h"
#include "net/protocol/messages/guilds.h"
#include "server/guilds/chat_answer.h"
#include "server/guilds/guild_members.h"
#include "server/guilds/house_guilds.h"
#include "server/hooks.h"
#include "server/in_game_message.h"
#include "server/matches/match_entry.h"

using CoreObjects::EGameType;
using CoreObjects::Guild;
using namespace WLClient;

namespace {

// In seconds.
constexpr double RoomLifetime = 120;
constexpr double HouseMemberDelay = 8;

struct Room
{
    ServerPlayer* Host;
    const CoreObjects::Guild* Guild;
    EGameType Type;
    std::int64_t Date; // Of the entry in the chat.
    double Since;
};

struct OpenRooms
{
    explicit OpenRooms(GameServer&) {}
    std::vector<Room> Rooms;
};

std::vector<Room>& RoomsOf(GameServer& server) { return server.Service<OpenRooms>().Rooms; }

std::optional<Room> FindRoom(GameServer& server, std::int64_t host)
{
    const std::vector<Room>& rooms = RoomsOf(server);
    const auto found = std::ranges::find(rooms, host, [](const Room& room) { return room.Host->ID(); });
    return found == rooms.end() ? std::nullopt : std::optional(*found);
}

// Both clients are told by the same message to wait for the match.
void BeginMatch(const Room& room, ServerPlayer& partner)
{
    FriendlyRooms::Close(*room.Host);
    FriendlyRooms::Close(partner);
    partner.Server.Matches.Request({room.Host, &partner}, static_cast<MatchType>(room.Type));
    for (ServerPlayer* const player : {room.Host, &partner})
        SendInGameMessage(*player, EInGameMsgType::GuildMatch, GuildTexts::FriendlyMatch,
                          {std::to_string(static_cast<int>(room.Type))});
}

void AttendRooms(GameServer& server)
{
    for (const Room& room : std::vector(RoomsOf(server))) {
        ServerPlayer& host = *room.Host;
        if (!host.Client || host.Client->MatchID != 0 || server.Matches.IsWaiting(host)) {
            FriendlyRooms::Close(host);
        } else if (server.Now() >= room.Since + RoomLifetime) {
            FriendlyRooms::Close(host);
            host.Send(NetMatchInviteCancelAck{});
        } else if (server.Now() >= room.Since + HouseMemberDelay) {
            if (ServerPlayer* const partner = HouseGuilds::PartnerFor(host))
                BeginMatch(room, *partner);
        }
    }
}
ON_SERVER_STEP(AttendRooms);

NetGuildChatAck ServeGuildMatchInvite(ServerPlayer& player, const NetGuildMatchInvite& request)
{
    const Guild& guild = GuildMembers::GuildOrRefuse(player);
    RefuseVersionMismatch(request.abVersion);
    RefuseUnless(request.gameType == EGameType::NonMatchGame || request.gameType == EGameType::NormalGame2v2,
                 ErrorCode::ERROR_GUILD_MATCH_INVITE_GAME_TYPE);
    RefuseUnlessFreeToPlay(player);
    FriendlyRooms::Close(player);
    GameServer& server = player.Server;
    const std::int64_t date = GuildChat::NextDate(server, guild, server.UtcSeconds());
    RoomsOf(server).push_back({&player, &guild, request.gameType, date, server.Now()});
    return ChatAnswer(player);
}
SERVE(ServeGuildMatchInvite);

NetGuildChatAck ServeGuildMatchInviteCancel(ServerPlayer& player, const NetGuildMatchInviteCancel&)
{
    RefuseUnless(!player.Server.Matches.IsWaiting(player) && !player.Server.Matches.FindFor(player),
                 ErrorCode::ERROR_MATCH_ALREADY_EXISTS); // It has been accepted.
    FriendlyRooms::Close(player);
    return ChatAnswer(player);
}
SERVE(ServeGuildMatchInviteCancel);

NetGuildChatAck ServeGuildMatchInviteJoin(ServerPlayer& player, const NetGuildMatchInviteJoin& request)
{
    const Guild& guild = GuildMembers::GuildOrRefuse(player);
    RefuseVersionMismatch(request.abVersion);
    const std::optional<Room> room = FindRoom(player.Server, request.roomID);
    RefuseUnless(room && room->Guild == &guild && room->Host != &player, ErrorCode::ERROR_GUILD_MATCH_ROOM_NOT_FOUND);
    RefuseUnlessFreeToPlay(player);
    RefuseUnlessFreeToPlay(*room->Host);
    BeginMatch(*room, player);
    return ChatAnswer(player);
}
SERVE(ServeGuildMatchInviteJoin);

} // namespace

namespace FriendlyRooms {

std::vector<GuildChat::Entry> In(GameServer& server, const Guild& guild)
{
    using namespace KSGuildChatCenter;
    std::vector<GuildChat::Entry> entries;
    for (const Room& room : RoomsOf(server)) {
        if (room.Guild != &guild)
            continue;
        const auto host = static_cast<std::int32_t>(room.Host->ID());
        CGuildMatchInviteInfo member{room.Host->Account.PlayerName()};
        if (room.Type == EGameType::NormalGame2v2) {
            const WLNetPlayerData data = MakeMatchPlayers({room.Host}, static_cast<MatchType>(room.Type)).front();
            member.Race = data.Race;
            for (const WLNetCardData& card : data.Deck)
                member.Cards.push_back(card.ID);
        }
        entries.push_back({room.Date, CGuildMatchInvite{host, room.Type, {{host, std::move(member)}}}});
    }
    return entries;
}

void Close(const ServerPlayer& host)
{
    std::erase_if(RoomsOf(host.Server), [&](const Room& room) { return room.Host == &host; });
}

} // namespace FriendlyRooms
