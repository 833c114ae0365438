// Friends, other players' profiles, and in-game push messages.
#pragma once

#include "engine/core/event.h"
#include "net/client/requests_in_turn.h"
#include "net/protocol/messages/friends.h"

namespace WLClient {

inline auto QueryFriends(FriendsQueryFilter filter, std::uint32_t offset, std::uint32_t count)
{
    return AskInTurn(NetQueryFriends{filter, offset, count});
}

// Friends made since the time given in the last successful query, by how they were made.
struct NewFriends
{
    int newlyManuallyAddedFriendCount = 0;
    int newlyFacebookFriendCount = 0;
    int newlyLINEFriendCount = 0;
    int newlyWeChatFriendCount = 0;
};
const NewFriends& NewlyMadeFriends();

// 0 means now.
NetAsyncOperation QueryFriendshipStatus(std::uint32_t epochSeconds);

inline auto GetPlayerDetail(std::int64_t accID) { return Ask(NetGetPlayerDetail{accID}); }

// An in-game message pushed by the server, as JSON.
Event<std::string>& OnInGameMsg();

void Receive(NetQueryFriendshipStatusAck&& answer);
void Receive(NetInGameMsgAck&& message);

} // namespace WLClient
