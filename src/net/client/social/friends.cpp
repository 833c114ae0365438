#include "net/client/social/friends.h"

#include "engine/core/clock.h"

namespace WLClient {

namespace {

struct FriendState
{
    NewFriends New;
    Event<std::string> OnInGameMsg;
};

FriendState& TheFriend() { return Session::Current().Get<FriendState>(); }

} // namespace

const NewFriends& NewlyMadeFriends() { return TheFriend().New; }

Event<std::string>& OnInGameMsg() { return TheFriend().OnInGameMsg; }

NetAsyncOperation QueryFriendshipStatus(std::uint32_t epochSeconds)
{
    return Ask(NetQueryFriendshipStatus{epochSeconds ? epochSeconds : static_cast<std::uint32_t>(Time::UtcSeconds())});
}

void Receive(NetQueryFriendshipStatusAck&& answer)
{
    if (answer.errorCode == ErrorCode::SUCCEED)
        TheFriend().New = {answer.newlyManuallyAddedFriendCnt, answer.newlyFacebookFriendCnt, answer.newlyLINEFriendCnt,
                           answer.newlyWeChatFriendCnt};
    Finish<NetQueryFriendshipStatus>(std::move(answer));
}

void Receive(NetInGameMsgAck&& message) { TheFriend().OnInGameMsg(std::move(message.msg)); }

} // namespace WLClient
