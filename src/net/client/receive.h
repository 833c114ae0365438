// Dispatch of the server's messages.
#pragma once

#include <string_view>

namespace WLClient {

// Dispatches a frame: merges its records into the store, then completes the request that it answers, or calls its own
// Receive(). A malformed frame is logged and skipped; false when the connection must end without it, since the
// simulations would desync.
bool ReceiveFrame(std::string_view content);

} // namespace WLClient
