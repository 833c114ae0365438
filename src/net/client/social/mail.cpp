#include "net/client/social/mail.h"

namespace WLClient {

Event<>& OnMailReceived()
{
    struct MailState
    {
        Event<> OnReceived;
    };
    return Session::Current().Get<MailState>().OnReceived;
}

void Receive(NetMailReceiveAck&& answer)
{
    if (Finish<NetMailReceive>(std::move(answer)))
        OnMailReceived()();
}

} // namespace WLClient
