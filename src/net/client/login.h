// Logging in: on the login server, then in the lobby.
#pragma once

#include "coreobjects/records/account.h"
#include "net/client/request.h"
#include "net/protocol/messages/login.h"

namespace WLClient {

// The player's record: none before the login, and none once the store was emptied. Look it up anew each time.
CoreObjects::Account* Account();

// Its serial, by which many requests name the player: 0 before the login.
std::int64_t AccountSerial();

inline auto GetServerTimestamp() { return Ask(NetGetServerTimestamp{}); }

void Receive(NetUniversalRequestAck&& answer);
void Receive(NetGetPlayerInfoAck&& answer);

} // namespace WLClient
