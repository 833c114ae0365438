// Lets higher layers observe the traffic, as analytics do, without the requests knowing them. Messages are identified
// by their Op.
#pragma once

#include "engine/core/event.h"
#include "net/client/session.h"
#include "net/protocol/error_code.h"

namespace WLClient {

struct Traffic
{
    static Traffic& Current() { return Session::Current().Get<Traffic>(); }

    Event<std::int16_t> OnSending;

    // The message's records are in the store; it hasn't been dispatched yet.
    Event<std::int16_t, ErrorCode> OnReceived;
};

} // namespace WLClient
