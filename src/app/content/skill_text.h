// Skill descriptions as a player reads them.
#pragma once

#include <cstdint>
#include <string>

// The skill's description with its numbers at that card level: {0} to {2} in the text are those of its effects, {3} is
// that of the skill that it triggers, {4} what the first effect does to a core. Empty for a skill without a
// description.
std::string SkillText(std::int64_t skill, int level);
