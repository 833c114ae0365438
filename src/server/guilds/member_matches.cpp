/*
 * Shows matches in the chats of the players' guilds. Announce posts a live entry when a match
 * begins, and Report replaces it with the result. ServeGuildShare lets a member post a finished
 * match again, once for each guild. All three describe the match through Summary.
 */
#include "server/guilds/member_matches.h"

#include "net/protocol/messages/guilds.h"
#include "server/guilds/guild_chat_log.h"
#include "server/guilds/guild_members.h"
#include "server/matches/stored_matches.h"
#include "server/requests.h"

#include <set>

using CoreObjects::GameRecord;
using CoreObjects::Guild;
using WLClient::ErrorCode;
using namespace KSGuildChatCenter;

namespace {

std::vector<WLNetPlayerData> PlayersOf(const GameRecord& match)
{
    return WLNetPlayerDataPack::ConvertPlayerDataPack(match).PlayerDatas;
}

CGuildLive Summary(const GameRecord& match)
{
    CGuildLive summary{static_cast<std::int32_t>(match.SerialNumber()),
                       static_cast<CoreObjects::EGameType>(match.GameType()), match.StartTime()};
    // One list for each side. Players at even positions go to the first and those at odd ones to
    // the second, so four players give 0 and 2, then 1 and 3.
    summary.MemberInfo.resize(2);
    const std::vector<WLNetPlayerData> players = PlayersOf(match);
    for (std::size_t index = 0; index < players.size(); ++index) {
        const WLNetPlayerData& player = players[index];
        summary.MemberInfo[index % 2].push_back(
            {player.Name, player.GuildName, player.GuildIcon, player.GuildIconBackground, player.AccID});
    }
    return summary;
}

// A set, so that a guild with several members in the match gets one entry and not one for each. It
// stays empty for a ProtectedNormalGame, which keeps both Announce and Report silent.
std::set<const Guild*> GuildsOfPlayers(GameServer& server, const GameRecord& match)
{
    std::set<const Guild*> guilds;
    if (match.GameType() == static_cast<int>(WLClient::MatchType::ProtectedNormalGame))
        return guilds;
    for (const WLNetPlayerData& data : PlayersOf(match)) {
        // IDs without an account and players without a guild add nothing.
        const ServerPlayer* const player = server.Accounts.Find(data.AccID);
        if (const Guild* const guild = player ? GuildOf(*player) : nullptr)
            guilds.insert(guild);
    }
    return guilds;
}

void RemoveLive(GameServer& server, const Guild& guild, std::int64_t match)
{
    // Entries of other kinds give null and are passed over. The match ID singles out this match
    // among other live ones.
    for (const GuildChat::Entry& entry : GuildChat::All(server, guild))
        if (const CGuildLive* const live = entry.As<CGuildLive>(); live && live->MatchID == match)
            GuildChat::Remove(server, guild, entry);
}

WLClient::NetGuildShareAck ServeGuildShare(ServerPlayer& player, const WLClient::NetGuildShare& request)
{
    GameServer& server = player.Server;
    const Guild* const guild = GuildOf(player);
    RefuseUnless(guild, ErrorCode::ERROR_GUILD_NOT_FOUND);
    std::optional<StoredMatch> match = server.State.Find<StoredMatch>(request.matchID);
    const auto* const record = server.Records.getCoreObject<GameRecord>(GameRecord::Category, request.matchID);
    // The game record supplies what is shown, and the stored match tells whether it is over and
    // who has it already. Both are needed.
    RefuseUnless(record && match && match->IsFinished, ErrorCode::ERROR_DATA_NOT_FOUND);
    RefuseUnless(std::ranges::count(match->SharedWith, guild->SerialNumber()) == 0,
                 ErrorCode::ERROR_GUILD_SHARE_ALREADY_EXIST);
    // This changes a copy, which has to be put back. Otherwise the guild would not be remembered,
    // and the next member could share the same match again.
    match->SharedWith.push_back(guild->SerialNumber());
    server.State.Put(request.matchID, *match);
    GuildChat::Say(player, *guild,
                   CGuildShare{Summary(*record), EGuildShareType::Review, static_cast<std::int32_t>(player.ID()),
                               player.Account.PlayerName()});
    return {};
}
SERVE(ServeGuildShare);

} // namespace

namespace MemberMatches {

void Announce(GameServer& server, const GameRecord& match)
{
    for (const Guild* const guild : GuildsOfPlayers(server, match))
        GuildChat::Post(server, *guild, Summary(match));
}

void Report(GameServer& server, const GameRecord& match)
{
    for (const Guild* const guild : GuildsOfPlayers(server, match)) {
        // The live entry goes before the result is posted, so the chat doesn't show the match as
        // running and finished at once.
        RemoveLive(server, *guild, match.SerialNumber());
        GuildChat::Post(server, *guild, CGuildShare{Summary(match)});
    }
}

} // namespace MemberMatches
