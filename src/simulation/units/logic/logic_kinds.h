// The logic classes that the UnitLogic table can name.
#pragma once

#include "simulation/units/logic/unit_state.h"

#include <string_view>

struct LogicKind
{
    std::string_view Name;
    std::unique_ptr<KSWLBaseLogic> (*Make)();
    std::vector<StateID> LeadsTo{}; // the states that it enters, unless its row redirects them
    bool Strikes = false;           // Its clip needs a length and a hit time.
};

// Null for an unknown name.
const LogicKind* FindLogicKind(std::string_view name);
