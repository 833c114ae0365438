// Which frames of the game are drawn. Where nothing happens, in a lobby that nobody touches, every second one is
// enough: each picture costs a phone's battery. Players who have chosen the high frame rate get all of them.
#pragma once

#include "engine/core/math.h"

class DrawingPace
{
public:
    bool DrawsNext(); // Asked once before each frame.

private:
    bool IsResting();

    double m_LastStir = 0; // When the player or the camera last did something.
    Mat4 m_View{0};
    bool m_Drew = false;
};
