// Switches objects on and others off, as content says: the looks of a state.
#pragma once

#include "engine/core/scene_object.h"

class UIActivate final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Activate", &UIActivate::activate);
        type.Field("Deactivate", &UIActivate::deactivate);
        type.Field("Invert", &UIActivate::invert);
        type.Method("Execute", &UIActivate::Execute);
    }

    void Execute();

    std::vector<Ref<SceneObject>> activate, deactivate;
    bool invert = false; // The other way round.
};
