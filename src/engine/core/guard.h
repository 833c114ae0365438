// Runs a callback of game code. What it throws is logged and ends that callback, and nothing else.
#pragma once

#include "base/format.h"
#include "base/log.h"
#include "engine/core/scene_object.h"

std::string CaughtError(); // What was thrown, in words: for a `catch (...)`.

// For callbacks of no component: `what` tells in the log what has failed. False when it has.
template <class Callback> bool Guard(std::string_view what, Callback callback)
{
    try {
        callback();
        return true;
    } catch (...) {
        Log::Error(Format("{0}: {1}", what, CaughtError()));
        return false;
    }
}

template <class Callback> void Guard(const Component& component, Callback callback)
{
    try {
        callback();
    } catch (...) {
        Log::Error(Format("{0} on '{1}': {2}", component.Type().Name(), component.Object().Name(), CaughtError()));
    }
}
