// Finds what doesn't fit together between the tables, before anybody plays with them.
#pragma once

#include "coreobjects/core_object_manager.h"

#include <string>
#include <vector>

// A line for each fault: "Skill:12 TriggeredSkill: there is no Skill:99". Looks at every field that declares whose
// records it names, and at records whose links come back to them.
std::vector<std::string> CheckTables(CoreObjectManager& store);
