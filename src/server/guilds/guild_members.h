// Who is in which guild, and with which rank. The guild's lists and its members' accounts always agree, as only this
// file writes them.
#pragma once

#include "server/server_player.h"

#include <vector>

// Null: the player has none.
CoreObjects::Guild* GuildOf(const ServerPlayer& player);

namespace GuildMembers {

// Throws Refusal for a player without a guild, and for a rank that lacks the right: see
// datacenters/guilds/guild_ranks.h.
CoreObjects::Guild& GuildOrRefuse(const ServerPlayer& player);
CoreObjects::Guild& GuildOrRefuse(const ServerPlayer& player, bool (*hasRight)(CoreObjects::EGuildIdentity));

// The highest rank first; within a rank, the longest in the guild.
std::vector<ServerPlayer*> Of(GameServer& server, const CoreObjects::Guild& guild);

// The player mustn't be in a guild.
void Enter(ServerPlayer& player, CoreObjects::Guild& guild, CoreObjects::EGuildIdentity rank);

// A leader hands over to the first of the others. Without members the guild is dissolved.
void Leave(ServerPlayer& player);

void ChangeRank(ServerPlayer& player, CoreObjects::EGuildIdentity rank);

// Brings the guild's sum up to date after a member's trophies have changed.
void CountTrophies(const ServerPlayer& member);

// Raises the guild's level with enough of it. Higher levels have room for more members and ranks.
void AddExperience(CoreObjects::Guild& guild, int experience);
const CoreObjects::GuildEvolution& LevelOf(const CoreObjects::Guild& guild);

} // namespace GuildMembers
