// Named states, each a set of objects that are active in it and inactive in all others.
// The shipped game doesn't use it.
#pragma once

#include "engine/core/scene_object.h"

class KSStateActivator final : public Component
{
public:
    struct State
    {
        static void Describe(auto& type)
        {
            type.Field("Name", &State::StateName);
            type.Field("Targets", &State::Targets);
        }
        std::string StateName;
        std::vector<Ref<SceneObject>> Targets;
    };

    static void Describe(auto& type)
    {
        type.Field("States", &KSStateActivator::m_States);
        type.Method("ChangeState", &KSStateActivator::ChangeState);
    }

    // An unknown name deactivates all. For a target in several states, the last of them wins.
    void ChangeState(std::string stateName);

private:
    std::vector<State> m_States;
};
