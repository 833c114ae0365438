// A step's window, by its name.
#pragma once

#include "ui/windows/window_manager.h"

namespace Guides {

enum class WindowSource
{
    Load,
    Find // Waits until something else has created it.
};
inline EnumNames Names(WindowSource) { return {"Load", "Find"}; }

RoutineOf<Ref<UIGenericWindow>> FindWindow(std::string name, WindowSource source); // Null when there is none to load.

} // namespace Guides
