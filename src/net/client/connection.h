// Which server the client is connected to, and how it gets there and stays there.
#pragma once

#include "net/client/request.h"
#include "net/protocol/messages/connection.h"

namespace WLClient {

inline auto Ping() { return Ask(NetPing{}); }

// The server has logged the player out. Set for the rest of the run.
inline bool& UserKicked()
{
    struct Kick
    {
        bool Happened = false;
    };
    return Session::Current().Get<Kick>().Happened;
}

inline void Receive(NetUserKickAck&&) { UserKicked() = true; }

} // namespace WLClient
