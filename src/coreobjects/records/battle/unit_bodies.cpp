/*
 * Registers the record classes for model dimensions, unit state machines and battlefields.
 */
#include "coreobjects/records/battle/unit_bodies.h"

namespace CoreObjects {

REGISTER_RECORDS(UnitBody, UnitLogic, BattleField);

} // namespace CoreObjects
