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
    std::int64_t Host;
    std::int64_t Guild;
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
    const auto found = std::ranges::find(rooms, host, &Room::Host);
    return found == rooms.end() ? std::nullopt : std::optional(*found);
}

void Close(GameServer& server, std::int64_t host)
{
    std::erase_if(RoomsOf(server), [host](const Room& room) { return room.Host == host; });
}

bool IsInGuild(const ServerPlayer& player, std::int64_t guild)
{
    return player.Account.BelongGuild().First().ID == guild;
}

// Both clients are told by the same message to wait for the match.
void BeginMatch(ServerPlayer& host, ServerPlayer& partner, EGameType type)
{
    GameServer& server = host.Server;
    Close(server, host.ID());
    Close(server, partner.ID());
    server.Matches.Request({&host, &partner}, static_cast<MatchType>(type));
    for (ServerPlayer* const player : {&host, &partner})
        SendInGameMessage(*player, EInGameMsgType::GuildMatch, GuildTexts::FriendlyMatch,
                          {std::to_string(static_cast<int>(type))});
}

void AttendRooms(GameServer& server)
{
    for (const Room& room : std::vector(RoomsOf(server))) {
        ServerPlayer* const host = server.Accounts.Find(room.Host);
        if (!host || !host->Client || host->Client->MatchID != 0 || server.Matches.IsWaiting(*host)) {
            Close(server, room.Host);
        } else if (server.Now() >= room.Since + RoomLifetime || !IsInGuild(*host, room.Guild)) {
            Close(server, room.Host);
            host->Send(NetMatchInviteCancelAck{});
        } else if (server.Now() >= room.Since + HouseMemberDelay) {
            if (ServerPlayer* const partner = HouseGuilds::PartnerFor(*host))
                BeginMatch(*host, *partner, room.Type);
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
    GameServer& server = player.Server;
    Close(server, player.ID());
    std::int64_t date = server.UtcSeconds(); // Clients tell a guild's rooms apart by it.
    while (std::ranges::any_of(
        RoomsOf(server), [&](const Room& room) { return room.Guild == guild.SerialNumber() && room.Date == date; }))
        ++date;
    RoomsOf(server).push_back({player.ID(), guild.SerialNumber(), request.gameType, date, server.Now()});
    return ChatAnswer(player);
}
SERVE(ServeGuildMatchInvite);

NetGuildChatAck ServeGuildMatchInviteCancel(ServerPlayer& player, const NetGuildMatchInviteCancel&)
{
    RefuseUnless(!player.Server.Matches.IsWaiting(player) && !player.Server.Matches.FindFor(player),
                 ErrorCode::ERROR_MATCH_ALREADY_EXISTS); // It has been accepted.
    Close(player.Server, player.ID());
    return ChatAnswer(player);
}
SERVE(ServeGuildMatchInviteCancel);

NetGuildChatAck ServeGuildMatchInviteJoin(ServerPlayer& player, const NetGuildMatchInviteJoin& request)
{
    const Guild& guild = GuildMembers::GuildOrRefuse(player);
    RefuseVersionMismatch(request.abVersion);
    const std::optional<Room> room = FindRoom(player.Server, request.roomID);
    ServerPlayer* const host = player.Server.Accounts.Find(request.roomID);
    RefuseUnless(room && host && host != &player && room->Guild == guild.SerialNumber(),
                 ErrorCode::ERROR_GUILD_MATCH_ROOM_NOT_FOUND);
    RefuseUnlessFreeToPlay(player);
    RefuseUnlessFreeToPlay(*host);
    BeginMatch(*host, player, room->Type);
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
        ServerPlayer* const host = server.Accounts.Find(room.Host);
        if (!host || room.Guild != guild.SerialNumber())
            continue;
        const auto id = static_cast<std::int32_t>(room.Host);
        CGuildMatchInviteInfo member{host->Account.PlayerName()};
        if (room.Type == EGameType::NormalGame2v2) {
            const WLNetPlayerData data = MakeMatchPlayers({host}, static_cast<MatchType>(room.Type)).front();
            member.Race = data.Race;
            for (const WLNetCardData& card : data.Deck)
                member.Cards.push_back(card.ID);
        }
        entries.push_back({room.Date, CGuildMatchInvite{id, room.Type, {{id, std::move(member)}}}});
    }
    return entries;
}

bool HasOne(const ServerPlayer& host) { return FindRoom(host.Server, host.ID()).has_value(); }

} // namespace FriendlyRooms
