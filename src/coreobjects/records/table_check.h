// Validates the references between tables.
#pragma once

#include "coreobjects/core_object_manager.h"

#include <string>
#include <vector>

// One line per error: "Skill:12 TriggeredSkill: there is no Skill:99". Checks every field that declares a target
// category, and detects link cycles and player levels without rows.
std::vector<std::string> CheckTables(CoreObjectManager& store);
