// The chest that a guild's members fill together: see datacenters/chests/guild_chest.h. Its periods begin and end when
// the guild is next asked about.
#pragma once

#include "server/server_player.h"

namespace GuildChests {

void CatchUp(GameServer& server, CoreObjects::Guild& guild, std::int64_t now);

// Crowns from a battle of the player's. They count for the guild that he is in, while a period is running.
void AddCrowns(ServerPlayer& player, int crowns);
void Fill(const ServerPlayer& member, int crowns, std::int64_t now);

// A waiting reward goes along from guild to guild; the crowns stay where they were won.
void Enter(ServerPlayer& player, CoreObjects::Guild& guild);
void Leave(ServerPlayer& player, CoreObjects::Guild& guild);

} // namespace GuildChests
