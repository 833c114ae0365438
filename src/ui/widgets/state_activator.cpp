#include "ui/widgets/state_activator.h"

REGISTER_COMPONENT(KSStateActivator, "StateActivator");

void KSStateActivator::ChangeState(std::string stateName)
{
    for (const State& state : m_States)
        for (const Ref<SceneObject>& target : state.Targets)
            SetActive(target, state.StateName == stateName);
}
