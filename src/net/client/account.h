// Account transfer to another device, binding to a platform account, and other players' online status.
#pragma once

#include "net/client/requests_in_turn.h"
#include "net/protocol/messages/account.h"

namespace WLClient {

// On the old device: a code for the new one, and its lifetime in seconds.
NetAsyncOperationOf<NetApplyAccountTransferAck> applyAccountTransfer();

// On the new device: once this succeeds the device holds the other account's id and code, and the player has to log in
// again.
NetAsyncOperationOf<NetBindAccountTransferCodeAck> BindAccountTransferCode(const std::string& transcode);

// Fails immediately unless the player is signed in on the platform.
NetAsyncOperationOf<NetBindSocialIdAck> BindSocialId();

inline auto GetAccountStatus(std::vector<std::int64_t> accIDs)
{
    return AskInTurn(NetGetAccountStatus{std::move(accIDs)});
}

void Receive(NetBindAccountTransferCodeAck&& answer);

} // namespace WLClient
