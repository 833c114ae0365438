// The map's routes of the web server.
#pragma once

#include "server/map/tile_store.h"

#include <memory>

namespace httplib {
class Server;
}

// GET "/tiles/14/X/Y.pbf". The header "Generated" tells whether "all" its streets are made up, or "partly".
void ServeTiles(httplib::Server& server, std::shared_ptr<TileStore> tiles);

// POST "/place-reports": which places players have seen, used or reported as bad. Only the latter are kept, each as a
// line of JSON in the file, as the others would tell where somebody was. A full file is renamed to ".old", in place of
// the last.
void ServePlaceReports(httplib::Server& server, const Files::Path& file);
