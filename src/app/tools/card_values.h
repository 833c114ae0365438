// The numbers with which a card fights at a level, from the same rows that its info window shows.
#pragma once

#include "coreobjects/records/cards.h"

namespace KSGameTools {

struct CardValues
{
    int HP = 0;
    int Damage = 0;   // A weapon's is that in captures.
    int HitSpeed = 0; // Higher is faster.
    double Defence = 0, Critical = 0;
};

CardValues GetHPMax(const CoreObjects::Card& card, int level);

} // namespace KSGameTools
