// Requests to join the guilds that approve their members by hand. Each stands in the guild's chat until it is answered,
// withdrawn by joining another guild, or too old.
#pragma once

#include "server/server_player.h"

#include <vector>

namespace JoinRequests {

// Throws Refusal when the player has asked this guild already, or too many others have.
void Make(const ServerPlayer& player, const CoreObjects::Guild& guild);

// Throws Refusal when there is no such request any more.
ServerPlayer& Take(GameServer& server, const CoreObjects::Guild& guild, std::int64_t applicant);

// The guilds that haven't answered the player for so many seconds.
std::vector<CoreObjects::Guild*> AskedLongAgo(const ServerPlayer& player, int seconds);

void RemoveAllOf(const ServerPlayer& player);
void RemoveAllTo(GameServer& server, const CoreObjects::Guild& guild);
void Remove(GameServer& server, const CoreObjects::Guild& guild, std::int64_t applicant);

// The player enters the guild. Both throw Refusal when it is full.
void Admit(ServerPlayer& player, CoreObjects::Guild& guild);
void Approve(ServerPlayer& applicant, CoreObjects::Guild& guild); // And is told so.

} // namespace JoinRequests
