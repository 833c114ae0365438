// Reports an encounter's result to the server, and then to the analytics.
#pragma once

#include "coreobjects/records/battle/battles.h"
#include "engine/core/routine.h"
#include "map/capture_alien.h"

struct CaptureReport
{
    CaptureAlien Alien;
    CoreObjects::EBattleResult Result;
    int Ammo;                       // Spent.
    int DamageDone, DamageReceived; // Changes of health, so negative.
    bool InARMode;
};

// Retries after a lost connection, which is safe: the server settles a mission once. False, with a message on the
// screen, when the server refuses.
RoutineOf<bool> SendCaptureReport(CaptureReport report);
