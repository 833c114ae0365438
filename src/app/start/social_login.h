// Chooses the account to log in: the device's guest account, or that of the player who is signed in with the games
// service.
#pragma once

#include "engine/core/routine.h"

// Settles it once the sign-in has ended. Asks the player where the device's account would be left for another one.
Routine Do_SocialLogin();

// For whoever is signed in with the games service.
void UseSocialIdentity();   // Requests carry it from now on.
void StoreSocialIdentity(); // The device's account belongs to it, so later starts don't ask.
