#include "net/client/friends.h"

#include "engine/core/clock.h"

namespace WLClient {

namespace {

struct FriendState
{
    NewFriends New;
    Event<std::string> OnInGameMsg;
};

FriendState& State() { return Session::Current().Get<FriendState>(); }

} // namespace

const NewFriends& NewlyMadeFriends() { return State().New; }

Event<std::string>& OnInGameMsg() { return State().OnInGameMsg; }

NetAsyncOperation QueryFriendshipStatus(std::uint32_t epochSeconds)
{
    return Ask(NetQueryFriendshipStatus{epochSeconds ? epochSeconds : static_cast<std::uint32_t>(Time::UtcSeconds())});
}

void Receive(NetQueryFriendshipStatusAck&& answer)
{
    if (answer.errorCode == ErrorCode::SUCCEED)
        State().New = {answer.newlyManuallyAddedFriendCnt, answer.newlyFacebookFriendCnt, answer.newlyLINEFriendCnt,
                       answer.newlyWeChatFriendCnt};
    Finish<NetQueryFriendshipStatus>(std::move(answer));
}

void Receive(NetInGameMsgAck&& message) { State().OnInGameMsg(std::move(message.msg)); }

} // namespace WLClient
