// A card's combat stats at a level, from the same rows that its info window shows.
#pragma once

#include "datacenters/cards/card_stats.h"

namespace KSGameTools {

struct CardValues
{
    int HP = 0;
    int Damage = 0;   // For a weapon, its damage in captures.
    int HitSpeed = 0; // Higher is faster.
    double Defence = 0, Critical = 0;
};

CardValues GetHPMax(const CoreObjects::Card& card, int level);

// A stat's value as a player reads it, without its label: "1,438".
std::string StatValueText(const CardStat& stat, const CardStat::Value& value);

} // namespace KSGameTools
