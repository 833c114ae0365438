// Turns what the window reports into the program's own input.
#pragma once

#include "engine/core/input.h"

#include <SDL.h>

#include <optional>

class WindowEvents
{
public:
    bool Read(SDL_Window& window, Input& input); // False once the window was closed.

private:
    int FingerNumber(SDL_FingerID finger, bool lifted);

    bool m_Open = true;
    std::vector<std::optional<SDL_FingerID>> m_Fingers; // Those on the screen; their place here is their number.
};
