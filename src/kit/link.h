// A link is a function pointer through which a lower feature calls a higher one, which it can't include:
//
//   inline void (*ShowMailWindow)() = [] {}; // In the lower one's header, with what to do until it is filled.
//   FILL_LINK(LobbyLinks::ShowMailWindow, [] { ... }); // In the higher one, which fills it at start-up.
//
// To tell any number of listeners that something has happened, use the event bus (event_bus.h).
#pragma once

#include "base/unique_name.h"

#define FILL_LINK(LINK, ...) static const bool UNIQUE_NAME(s_Link) = (LINK = __VA_ARGS__, true)
