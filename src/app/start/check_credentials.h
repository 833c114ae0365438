// Before the login: makes sure that a player whose stored login can't be read doesn't silently get a new account.
#pragma once

#include "engine/core/routine.h"

// Explains the problem, and returns once the credentials can be read or the player has agreed to start with a new
// account.
Routine CheckCredentials();
