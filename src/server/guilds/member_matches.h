// The members' matches in their guild's chat: live ones, their results, and records that a member shares.
#pragma once

#include "server/server_player.h"

namespace CoreObjects {
class GameRecord;
}

namespace MemberMatches {

// For the match of this record, inside the transaction that begins or settles it. Matches against the AI aren't shown.
void Announce(GameServer& server, const CoreObjects::GameRecord& match);
void Report(GameServer& server, const CoreObjects::GameRecord& match);

} // namespace MemberMatches
