// How the values of effects and buffs scale with the level of their card.
#pragma once

#include "datacenters/fint32.h"

// Each level after the first multiplies the value by 1 + growth.
inline FInt32 GrowWithLevel(FInt32 base, FInt32 growth, int level)
{
    return base * FInt32::Pow(FInt32::One + growth, level - 1);
}

// Linear from the value at level 1 toward that at max level, in integer steps.
inline FInt32 StepWithLevel(FInt32 first, FInt32 last, FInt32 levelRatio)
{
    return first + ((last - first) * levelRatio + FInt32::Half).ToInt();
}
