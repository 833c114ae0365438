// A component for the tests: a lamp with a field of each kind that can be animated.
#pragma once

#include "engine/core/world.h"

class Lamp final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Glow", &Lamp::m_Glow);
        type.Field("Tint", &Lamp::m_Tint);
        type.Field("Text", &Lamp::m_Text);
        type.Method("Tell", &Lamp::Tell);
        type.Method("Go", &Lamp::Go);
    }
    void Tell(std::string word) { m_Recorded += word + " "; }
    void Go()
    {
        Tell("go");
        if (m_OnGo)
            m_OnGo();
    }
    void OnFieldChanged() override { ++m_Changes; }

    float m_Glow = 0;
    Color m_Tint{0, 0, 0, 1};
    std::string m_Text;
    std::string m_Recorded;
    std::function<void()> m_OnGo;
    int m_Changes = 0;
};
