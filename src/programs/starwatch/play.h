// The two ways to run the game. Both throw with a message for the user when they fail.
#pragma once

#include "programs/starwatch/options.h"

// Interactive from the start.
void Play(const Options& options);

// The driver plays up to the stop, by default against a server in this process. With a window and no screenshot to
// take, the player takes over from there.
void PlayUntilStop(const Options& options);
