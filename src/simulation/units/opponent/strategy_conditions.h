// Strategy conditions: the tests on a battle that decide whether a strategy may be used.
#pragma once

#include "coreobjects/records/battle/strategies.h"
#include "simulation/units/opponent/strategy_book.h"

// A row of an unknown type never holds.
WLStrategyCond CreateStrategyCond(const CoreObjects::StrategyCondition& row);
