// What a step is about, as soon as it is there.
#pragma once

#include "guide/machine/finders.h"
#include "ui/windows/window_manager.h"

namespace Guides {

enum class WindowSource
{
    Load,
    Find // Waits until something else has created it.
};
inline EnumNames Names(WindowSource) { return {"Load", "Find"}; }

Routine WaitForObject(ObjectFinder finder);
RoutineOf<Ref<UIGenericWindow>> FindWindow(std::string name, WindowSource source); // Null when there is none to load.

} // namespace Guides
