// Rankings of players and guilds. Boards are cached until the server sends the same board again:
//
//   co_await WLClient::GetLeaderboard(type, location);
//   Show(WLClient::GetCachedLeaderboard(type, location));
#pragma once

#include "net/client/request.h"
#include "net/protocol/messages/leaderboards.h"

namespace WLClient {

NetAsyncOperation GetLeaderboard(ELeaderboardType type, ELeaderboardLocation location);

// Null when the server has never had such a board.
const KSLeaderboardInfo* GetCachedLeaderboard(ELeaderboardType type, ELeaderboardLocation location);

void Receive(NetLeaderboardGetAck&& answer);

} // namespace WLClient
