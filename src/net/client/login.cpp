#include "net/client/login.h"

namespace WLClient {

void Receive(NetUniversalRequestAck&& answer)
{
    switch (answer.requestID) {
    case RequestID::Login:
    case RequestID::LoginAI:
        Finish<NetLogin>(std::move(answer));
        break;
    default:
        break;
    }
}

} // namespace WLClient
