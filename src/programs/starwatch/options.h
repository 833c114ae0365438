// What the command line asks for.
#pragma once

#include "base/files.h"
#include "engine/core/math.h"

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
    std::string Server; // Where its web part answers: "http://127.0.0.1:40001/".

    static std::string Usage();

    // Throws when something isn't understood.
    static Options Parse(int count, char** arguments);
};
