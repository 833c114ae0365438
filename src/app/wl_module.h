// One of the large parts of the game, of which one is there at a time. It stands on the topmost object of the template
// "resource/mod/NAME".
#pragma once

#include "engine/core/component.h"

class WLModule : public Component
{
public:
    // Both happen behind the loading screen.
    virtual Routine OnLoad() { co_return; }
    virtual Routine OnUnload() { co_return; }

    virtual void OnLoaded() {} // The loading screen has gone.
};
