// The agent's side of an encounter: health, damage and ammunition, all from the chosen weapon card.
#pragma once

#include "coreobjects/records/battle/units.h"
#include "coreobjects/records/cards.h"
#include "engine/core/event.h"

struct CaptureAvatar
{
    // Stops at a missing entity, card or unit, and leaves the rest as it is.
    void Assign(std::int64_t weaponEID, int ammoTotal);

    void ResetHP(int maximum) { HPMax = HPCurrent = maximum; }
    void AddHP(int change);
    bool IsAlive() const { return HPCurrent > 0; }

    std::int64_t WeaponEID = 0;
    const CoreObjects::Card* WeaponCardData = nullptr;
    int WeaponMapCall = 0; // The unit whose model the gun has.
    const CoreObjects::Unit* UnitData = nullptr;
    int Level = 1;

    int AmmonTotal = 0;
    int HPMax = 0, HPCurrent = 0;
    int Damage = 0;
    int TotalDamgeReceived = 0; // Sum of the changes, so negative.

    Event<int, int, int> EventAddHP; // Before, change, after.
};
