#include "net/client/social/friends.h"

#include "engine/core/clock.h"

namespace WLClient {

namespace {

struct FriendState
{
    NewFriends New;
    Event<std::string> OnInGameMsg;
};

FriendState& GetFriendState() { return Session::Current().Get<FriendState>(); }

} // namespace

const NewFriends& NewlyMadeFriends() { return GetFriendState().New; }

Event<std::string>& OnInGameMsg() { return GetFriendState().OnInGameMsg; }

NetAsyncOperation QueryFriendshipStatus(std::uint32_t epochSeconds)
{
    return Ask(NetQueryFriendshipStatus{epochSeconds ? epochSeconds : static_cast<std::uint32_t>(Time::UtcSeconds())});
}

void Receive(NetQueryFriendshipStatusAck&& answer)
{
    if (answer.errorCode == ErrorCode::SUCCEED)
        GetFriendState().New = {answer.newlyManuallyAddedFriendCnt, answer.newlyFacebookFriendCnt,
                                answer.newlyLINEFriendCnt, answer.newlyWeChatFriendCnt};
    Finish<NetQueryFriendshipStatus>(std::move(answer));
}

void Receive(NetInGameMsgAck&& message) { GetFriendState().OnInGameMsg(std::move(message.msg)); }

} // namespace WLClient
