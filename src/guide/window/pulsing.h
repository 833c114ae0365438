// Makes an object breathe: it grows and shrinks back, over and over, until this component is removed.
#pragma once

#include "engine/core/scene_object.h"

namespace Guides {

class UIPulsing final : public Component
{
public:
    // How a phase approaches its end: by this fraction of the rest in each thirtieth of a second, whatever the frame
    // rate is.
    struct Phase
    {
        float Period = 0; // In seconds of real time.
        float Interpolate = 0;
    };

    void ShowPulsing(float scaleMultiplier, Phase go, Phase back);

    void OnCreate() override { m_InitLocalScale = Object().Scale(); }
    void OnDestroy() override { Object().Scale(m_InitLocalScale); }

private:
    Routine DoPulsing(Vec3 peak, Phase go, Phase back);

    Vec3 m_InitLocalScale{1};
};

// The fraction of the rest that is covered in this frame.
float FractionOfFrame(float fractionOfThirtieth);

} // namespace Guides
