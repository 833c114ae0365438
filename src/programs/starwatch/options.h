// The command-line options.
#pragma once

#include "base/files.h"
#include "engine/core/math.h"
#include "geo/lat_lng.h"
#include "server/map/tile_store.h"

#include <string>

struct Options
{
    bool Help = false; // The rest isn't checked then.
    bool Verbose = false;
    bool Headless = false;
    std::string Until; // The stop to play to; empty: run until the window closes.
    Files::Path Shot;  // Receives the final screenshot.
    std::optional<Vec2> Size;
    Files::Path Data;
    std::string Server;       // The server's base URL: "http://127.0.0.1:40001/".
    std::string Link;         // An invitation link to follow.
    std::optional<LatLng> At; // Where the simulated walk begins.
    Files::Path Tiles;        // These two are for a server on this machine.
    std::string TileSource = TileStore::DefaultSource;

    static std::string Usage();

    // Throws on an invalid argument.
    static Options Parse(int count, char** arguments);
};
