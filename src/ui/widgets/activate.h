// Activates some objects and deactivates others, as set in content, to show a state.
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
    bool invert = false; // Swaps the two sets.
};
