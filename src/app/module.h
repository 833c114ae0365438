// A top-level state of the game; one is loaded at a time. It is a component of the root object of the template
// "resource/mod/NAME".
#pragma once

#include "engine/core/component.h"
#include "kit/audio/audio_manager.h"

class WLModule : public Component
{
public:
    virtual void PlaySFX(Asset<Sound> clip) { AudioManager::PlaySound(std::move(clip)); }

    // Both happen behind the loading screen.
    virtual Routine OnLoad() { co_return; }
    virtual Routine OnUnload() { co_return; }

    virtual void OnLoaded() {} // Called once the loading screen is hidden.
};
