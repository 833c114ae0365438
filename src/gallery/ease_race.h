// Compares easings: runners cross the same distance in the same time, each with its own easing.
#pragma once

#include "engine/animation/ease.h"
#include "engine/core/scene_object.h"

class EaseRace final : public Component
{
public:
    struct Runner
    {
        static void Describe(auto& type)
        {
            type.Field("Marker", &Runner::Marker);
            type.Field("Ease", &Runner::With);
        }
        Ref<SceneObject> Marker;
        Ease With = Ease::Linear;
    };

    static void Describe(auto& type)
    {
        type.Field("Runners", &EaseRace::m_Runners);
        type.Field("Seconds", &EaseRace::m_Seconds);
    }

    void OnEnable() override;

private:
    std::vector<Runner> m_Runners;
    float m_Seconds = 1.6f;
};
