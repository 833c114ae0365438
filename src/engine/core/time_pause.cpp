#include "engine/core/time_pause.h"

#include "engine/core/world.h"

#include <algorithm>

static std::vector<const World*> s_PausedWorlds; // One entry for each pause.

TimePause::TimePause() : m_World(&World::Current()) { s_PausedWorlds.push_back(m_World); }

TimePause::~TimePause() { s_PausedWorlds.erase(std::ranges::find(s_PausedWorlds, m_World)); }

bool TimePause::IsIn(const World& world) { return std::ranges::find(s_PausedWorlds, &world) != s_PausedWorlds.end(); }
