// What the command line asks for.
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
    std::string Until; // The place to stop at; empty: go on until the window closes.
    Files::Path Shot;  // Takes the last picture.
    Vec2 Size{540, 960};
    Files::Path Data;
    std::string Server;       // Where its web part answers: "http://127.0.0.1:40001/".
    std::optional<LatLng> At; // Where the simulated walk begins.
    Files::Path Tiles;        // These two are for a server on this machine.
    std::string TileSource = TileStore::DefaultSource;

    static std::string Usage();

    // Throws when something isn't understood.
    static Options Parse(int count, char** arguments);
};
