// Logging in: on the login server, then in the lobby.
#pragma once

#include "net/client/request.h"
#include "net/protocol/messages/login.h"

namespace WLClient {

inline auto GetServerTimestamp() { return Ask(NetGetServerTimestamp{}); }

void Receive(NetUniversalRequestAck&& answer);

} // namespace WLClient
