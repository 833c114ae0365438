// What a player does with guilds: finding, founding, joining, running and leaving one. All of these run in the lobby's
// slot; what a tap starts is dropped while that is busy.
#pragma once

#include "engine/core/routine.h"
#include "net/client/request.h"
#include "net/protocol/messages/guilds.h"

#include <functional>

namespace Guilds {

using GuildViews = std::vector<WLClient::KSGuildView>;

// The callbacks run only on success; a search that finds nothing has none.
void QueryRecommendGuilds(std::function<void(const GuildViews&)> callBack);
void SearchGuild(std::string name, std::function<void(const GuildViews&)> callBack);

void CreateGuild(std::string name, std::string icon, std::string iconBack, std::string desc,
                 CoreObjects::EGuildAllowWay allowWay, int trophyMin, std::int64_t locationID);
void JoinGuild(std::int64_t guildID); // Or asks to be let in, as the guild wants it.
void AllowJoinAck();                  // The guild has let the player in.
void AllowJoinGuild(std::int64_t accID, bool isAccept);

void GuildChangeRole(std::int64_t targetAccID, CoreObjects::EGuildIdentity identity);
void DropGuild(std::int64_t targetAccID); // The player himself leaves; a member is removed.

void ShowGuildActivityWindow(std::int64_t guildID);

Routine RefreshChat();

// For the coroutines of guild requests: a refusal is shown and ends the task.
Routine EndIfRefused(WLClient::NetAsyncOperation answer, std::string_view context = {});

} // namespace Guilds
