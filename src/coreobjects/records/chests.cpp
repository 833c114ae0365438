/*
 * Registers the chest records and gathers one fortune wheel slot's four numbered columns into a
 * Place.
 */
#include "coreobjects/records/chests.h"

namespace CoreObjects {

REGISTER_RECORDS(ChestActivity, ChestConfig, ChestCycle, ChestEntity, ChestExtendsActivity, FortuneWheel);

FortuneWheel::Place FortuneWheel::PlaceAt(int number) const
{
    return {Icon(number), Type(number), Reward(number).First(), Probability(number)};
}

} // namespace CoreObjects
