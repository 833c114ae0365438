// Connecting, reconnecting and disconnecting: which server the client talks to.
#pragma once

#include "engine/core/event.h"
#include "net/client/request.h"
#include "net/protocol/messages/connection.h"
#include "net/protocol/messages/server_info.h"

namespace WLClient {

// What the last connection was made for. Stays when the server closes it, and while the client tries to come back:
// whether it is there shows in every request.
ConnectionStatus CurrentServer();

// Connects to the server, unless the client is connected to it already. There is one connection at a time: asking for
// another one ends this with DISCONNECTED, asking for the same one again shares it.
NetAsyncOperation Reconnect(const WLNetGameServerInfo& server);

// Done when it returns. What was sent before still reaches the server.
void Disconnect();

// Looks up the device's public address and country and stores them for the login. A service answers an HTTP request
// with a JSON object; without one, or without a usable answer, they are those of the game's rules.
Routine LookupIP(std::string service);

inline auto Ping() { return Ask(NetPing{}); }

// The server has logged the player out. Set for the rest of the run.
bool UserKicked();
Event<>& OnUserKicked();

void Receive(NetUserKickAck&&);

} // namespace WLClient
