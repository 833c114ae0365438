// Deactivates its object after every activation: when its time is up or, without a time, when its Animator has played.
#pragma once

#include "engine/core/scene_object.h"

class KSTimedDisable final : public Component
{
public:
    static void Describe(auto& type) { type.Field("LifeSeconds", &KSTimedDisable::m_LifeSeconds); }

    void OnEnable() override { StartTask(CoDisable()); }

private:
    Routine CoDisable();

    float m_LifeSeconds = 0; // Game time.
};
