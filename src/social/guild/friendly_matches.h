// Friendly matches among the members of a guild, and the matches that stand in its chat. All of these run in the
// lobby's slot, and are dropped while it is busy.
#pragma once

#include "coreobjects/records/player/matches.h"

#include <cstdint>

namespace Guilds {

void ShowGuildFriendlyWindow();

// NonMatchGame: against another member. NormalGame2v2: as partners. Closing the window withdraws the invitation.
void GuildMatchInvite(CoreObjects::EGameType gameType);
void GuildMatchInviteCancel();
void GuildMatchInviteJoin(std::int32_t roomID); // The account that has invited.

// A match's id; 0 does nothing.
void GuildReplay(std::int32_t matchID);
void GuildWatch(std::int32_t matchID);
void ShowGuildGameRecordWindow(std::int32_t matchID);

} // namespace Guilds
