// The local server's HTTP routes for the start-up configuration and the content packages.
#pragma once

#include "base/files.h"
#include "net/transport/frame_connection.h"

class Package;
namespace httplib {
class Server;
}

// Serves "/server.json", the start-up configuration with the addresses of the other servers (port 0: the client knows
// it), and "/ip", which returns the caller's public address and country.
void ServeStartUp(httplib::Server& server, const IPEndPoint& login, const IPEndPoint& lobby,
                  const std::string& id = {});

std::string ReadPackageList(const Files::Path& folder);

// Serves "/PLATFORM/PLATFORM" for the package manifest, and "/PLATFORM/NAME" for each of them. The list of packages is
// read from the folder on each request, unless one is given whose packages are all there. "/pages/NAME/LOCALE" is the
// text content/pages/NAME/LOCALE.txt.
void ServeContent(httplib::Server& server, const Files::Path& folder, const std::string& fixedList = {});

// A package from the same folder; null when it isn't there.
std::shared_ptr<Package> OpenPackage(const Files::Path& folder, const std::string& name);

// The game's tables from the same folder. Throws when they aren't there.
std::string ReadDataSheet(const Files::Path& folder);
