// Lets higher layers observe the link, as analytics do, without the requests knowing them. Messages go by their Op.
#pragma once

#include "engine/core/event.h"
#include "net/client/session.h"
#include "net/protocol/error_code.h"

namespace WLClient {

struct Traffic
{
    static Traffic& Current() { return Session::Current().Get<Traffic>(); }

    Event<std::int16_t> OnSending;

    // The message's records are in the store; nothing else has been done about it yet.
    Event<std::int16_t, ErrorCode> OnReceived;
};

} // namespace WLClient
