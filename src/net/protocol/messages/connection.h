// Ping and kick.
#pragma once

#include "net/protocol/net_event_id.h"

namespace WLClient {

struct NetPing
{
    static constexpr auto Op = WLNetEventID::EVTID_PING;
    using Answer = struct NetPong;
};
struct NetPong
{
    static constexpr auto Op = WLNetEventID::EVTID_PONG;
};

// The server has logged the player out and accepts nothing more from this device.
struct NetUserKickAck
{
    static constexpr auto Op = WLNetEventID::EVTID_USER_KICK_ACK;
};

} // namespace WLClient
