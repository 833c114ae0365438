#include "net/client/mail.h"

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
