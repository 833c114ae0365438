/*
 * Brings a guild up to the present in one pass. House guilds take their turns and the chests catch
 * up first; the chat is read after that, so it shows what those steps have left there. Then join
 * requests that are too old and matches that can't be found are removed, and card requests that
 * still lack copies are passed on to be answered.
 */
#include "server/guilds/catch_up.h"

#include "base/dates.h"
#include "base/format.h"
#include "base/log.h"
#include "coreobjects/records/cards.h"
#include "server/game_server.h"
#include "server/guilds/guild_chat_log.h"
#include "server/guilds/guild_chests.h"
#include "server/guilds/house_guilds.h"
#include "server/guilds/join_requests.h"

using namespace KSGuildChatCenter;

void CatchUpGuild(GameServer& server, CoreObjects::Guild& guild)
{
    constexpr std::int64_t RequestLifetime = 3 * Dates::SecondsPerDay;
    const std::int64_t now = server.UtcSeconds();
    HouseGuilds::TakeTurns(server, guild);
    GuildChests::CatchUp(server, guild, now);
    for (const GuildChat::Entry& entry : GuildChat::All(server, guild)) {
        if (const auto* const request = entry.As<CGuildRequest>()) {
            // A request goes as soon as it is exactly three days old.
            if (now >= entry.Date + RequestLifetime)
                JoinRequests::Remove(server, guild, request->AccID);
        } else if (const auto* const match = entry.As<CGuildLive>()) {
            if (!server.Matches.Find(match->MatchID)) // It was called off, and so has no result.
                GuildChat::Remove(server, guild, entry);
        } else if (const auto* const cards = entry.As<CGuildChatDonate>(); cards && cards->Number < cards->NumberMax) {
            // A request for an unknown card could never be filled. Removing it also keeps the
            // error from being logged at every later catch-up.
            if (CoreObjects::Card::Resolve(cards->CardID)) {
                HouseGuilds::AnswerCardRequest(server, guild, entry);
            } else {
                Log::Error(Format("A guild's request is removed, as card {0} doesn't exist.", cards->CardID));
                GuildChat::Remove(server, guild, entry);
            }
        }
    }
}
