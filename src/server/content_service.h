// The local server: what the game finds behind the network, on this machine. Here, its web part: the start-up
// configuration and the content packages.
#pragma once

#include "base/files.h"

namespace httplib {
class Server;
}

// Serves "/server.json", "/PLATFORM/PLATFORM" for the list of packages, and "/PLATFORM/NAME" for each of them, as the
// packer has left them in the folder by the time of the request.
void ServeContent(httplib::Server& server, const Files::Path& folder);
