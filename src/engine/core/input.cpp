/*
 * Tracks held letters and clears the queued events each frame; held letters outlast it.
 */
#include "engine/core/input.h"

REGISTER_SYSTEM(Input);

void Input::Hold(char letter, bool held)
{
    // Erased first, so that a repeated press is stored once.
    std::erase(m_Held, letter);
    if (held)
        m_Held += letter;
}

void Input::Frame()
{
    m_Pointers.clear();
    m_Keys.clear();
}
