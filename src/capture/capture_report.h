// Telling the server, and then the analytics, how an encounter has ended.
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

// Sends it again after a lost link, which is safe: the server settles a mission once. False, with a message on the
// screen, when the server refuses.
RoutineOf<bool> SendCaptureReport(CaptureReport report);
