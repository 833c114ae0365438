#include "engine/core/input.h"

REGISTER_SYSTEM(Input);

void Input::Frame()
{
    m_Pointers.clear();
    m_Keys.clear();
}
