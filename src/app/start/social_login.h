// Chooses the account to log in: the device's guest account, or that of the player who is signed in with the games
// service.
#pragma once

#include "engine/core/routine.h"

// Settles it once the sign-in has ended. Asks the player where the device's account would be left for another one.
Routine Do_SocialLogin();
