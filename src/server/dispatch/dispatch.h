// Dispatches a client's frame to its handler. A folder of its own, as it is the only code that needs every message of
// the protocol, which is slow to compile.
#pragma once

#include <string_view>

class ServerClient;

// Never throws: failures are answered by an error, or else close the connection.
void DispatchFrame(ServerClient& client, std::string_view content);
