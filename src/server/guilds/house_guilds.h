// Guilds of house accounts with room for players, so that somebody who plays alone finds company: first three, and
// another open one whenever the last is full. What their members have done meanwhile is worked out from the clock
// whenever a player asks about the guild.
#pragma once

#include "server/guilds/guild_chat_log.h"

namespace HouseGuilds {

// Inside the caller's transaction.
void CreateIfMissing(GameServer& server);

// These do nothing for a guild that players have founded. See CatchUpGuild().
void TakeTurns(GameServer& server, CoreObjects::Guild& guild);
void AnswerCardRequest(GameServer& server, CoreObjects::Guild& guild, const GuildChat::Entry& request);

// The member who accepts the player's friendly match, and is taken until it is over. Null: there is none left.
ServerPlayer* PartnerFor(const ServerPlayer& player);

} // namespace HouseGuilds
