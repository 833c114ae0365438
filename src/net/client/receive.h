// Where the server's messages arrive.
#pragma once

#include <string_view>

namespace WLClient {

// Takes a frame's content: its records go into the store, then it ends the request that it answers, or does what its
// own Receive() says. A frame that can't be read is logged and skipped; false when the connection is worthless without
// it, since the players' simulations would go different ways.
bool ReceiveFrame(std::string_view content);

} // namespace WLClient
