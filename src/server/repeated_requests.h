// Requests that must take effect once carry a number (net/protocol/request_number.h). Their answers are stored in the
// same transaction as their effects. When a client repeats one after a lost connection, it gets that answer again.
#pragma once

#include <functional>

class ServerClient;

// Runs `serve` in a transaction, unless the player's request with this number has been served before.
void ServeOnce(ServerClient& client, const std::function<void()>& serve);
