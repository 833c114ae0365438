// Translates SDL's window events into engine input.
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
    bool m_IsShortcut = false;                          // Ctrl or the like is held.
    std::vector<std::optional<SDL_FingerID>> m_Fingers; // The fingers that are down; the index is the pointer id.
};
