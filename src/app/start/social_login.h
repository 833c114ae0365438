// Chooses the account to log in: the device's guest account, or that of the player who is signed in with the games
// service.
#pragma once

#include "engine/core/routine.h"

// Decides once the sign-in has finished. Asks the player before switching the device to another account.
Routine Do_SocialLogin();

// For the user signed in with the games service.
void UseSocialIdentity();   // Requests carry it from now on.
void StoreSocialIdentity(); // The device's account belongs to it, so later starts don't ask.
