// Connecting, reconnecting and disconnecting: which server the client talks to.
#pragma once

#include "engine/core/event.h"
#include "net/client/request.h"
#include "net/protocol/messages/connection.h"
#include "net/protocol/messages/server_info.h"

namespace WLClient {

// The server type of the last connection. Persists when the server closes it and during a reconnect: each request
// reports whether the connection is alive.
ConnectionStatus CurrentServer();

// Connects to the server, unless the client is connected to it already. There is one connection at a time: asking for
// another one ends this with DISCONNECTED, asking for the same one again shares it.
NetAsyncOperation Reconnect(const WLNetGameServerInfo& server);

// Synchronous. Data already sent is still flushed to the server.
void Disconnect();

// Looks up the device's public address and country and stores them for the login. A service answers an HTTP request
// with a JSON object; without one, or without a usable answer, GameConfig's defaults are used.
Routine LookupIP(std::string service);

inline auto Ping() { return Ask(NetPing{}); }

// The server has logged the player out. Set for the rest of the run.
bool UserKicked();
Event<>& OnUserKicked();

void Receive(NetUserKickAck&&);

} // namespace WLClient
