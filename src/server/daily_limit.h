// Limits what clients report and do to others in one UTC day. It is kept in the database, so a restart doesn't begin a
// new day. For pauses of seconds there is rate_limit.h.
#pragma once

#include "server/store/server_state.h"

class GameServer;

// Uses up the amount and returns it, or as much of it as is left today. A negative amount gives something back. The key
// names what is limited, and for whom:
//
//   const int gain = UseToday(server, {"trophies won", player.ID()}, stake, MaxTrophiesWon);
int UseToday(GameServer& server, const StateKey& key, int amount, int limit);
