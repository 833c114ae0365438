// Position rules: where the AI plays a card. A rule picks a point, which is then moved to the nearest cell that the
// card may be played on.
#pragma once

#include "coreobjects/records/battle/strategies.h"
#include "simulation/units/opponent/strategy_book.h"

// A row of an unknown type plays at the centre of the field.
WLStrategyPos CreateStrategyPos(const CoreObjects::StrategyPosition& row, std::vector<std::string>& faults);
