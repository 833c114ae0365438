// The damage rules of an encounter. All amounts are positive.
#pragma once

#include "capture/actors/weak_spot.h"
#include "coreobjects/records/cards.h"

namespace CaptureDamage {

// Before the weak spot is taken into account.
int ToAlien(const CoreObjects::Card& weapon, const CoreObjects::Card& alien, int damage, int alienHPMax);
int ToAgent(const CoreObjects::Card& weapon, const CoreObjects::Card& alien, int damage);

int AtWeakSpot(int amount, KSWeakness::EType type); // Also for a negative amount.

} // namespace CaptureDamage
