#include "engine/core/input.h"

static const RegisterSystem<Input> registered;

void Input::Frame()
{
    m_Pointers.clear();
    m_Keys.clear();
}
