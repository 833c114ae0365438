// Members who wait in their guild's chat for another one to play with. A room lasts until it is cancelled or taken, for
// two minutes, and while its host is in the lobby and in the guild.
#pragma once

#include "server/guilds/guild_chat_log.h"

namespace FriendlyRooms {

std::vector<GuildChat::Entry> In(GameServer& server, const CoreObjects::Guild& guild);
bool HasOne(const ServerPlayer& host);

} // namespace FriendlyRooms
