// Stops game time for as long as it exists, such as while the player is asked something. Whatever else sets
// Time::Scale() meanwhile neither ends the pause nor is undone by its end.
#pragma once

class World;

class TimePause
{
public:
    TimePause();
    ~TimePause();
    TimePause(const TimePause&) = delete;

    static bool IsIn(const World& world);

private:
    const World* m_World;
};
