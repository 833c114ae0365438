#include "net/client/social/guilds.h"

namespace WLClient {

void Receive(NetGuildJoinAck&& answer)
{
    if (answer.errorCode == ErrorCode::ERROR_GULID_SENDREQUESTSUCCEED)
        answer.errorCode = ErrorCode::SUCCEED;
    Finish<NetGuildJoin>(std::move(answer));
}

} // namespace WLClient
