// Stops game time for as long as it exists, such as while the player is asked something. Whatever else sets
// Time::Scale() meanwhile neither ends the pause nor is undone by its end.
#pragma once

#include "engine/core/world.h"

class TimePause
{
public:
    TimePause() { ++m_Times.Pauses; }
    ~TimePause() { --m_Times.Pauses; }
    TimePause(const TimePause&) = delete;

private:
    World::Times& m_Times = World::Current().Time();
};
