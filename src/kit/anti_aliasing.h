// Anti-aliasing as a post-processing effect, for devices that can't afford multisampling. Put both components on a
// camera's object: the player's setting switches them.
//
//   Camera: {}
//   AntiAliasing: { Fxaa: true }
//   AntiAliasingSetting: {}
#pragma once

#include "engine/graphics/image_effect.h"

class FMAA final : public ImageEffect
{
public:
    static void Describe(auto& type)
    {
        type.Field("Temporal", &FMAA::m_Temporal);
        type.Field("EdgeBlur", &FMAA::m_EdgeBlur);
        type.Field("Fxaa", &FMAA::m_Fxaa);
    }

    std::vector<ImagePass> Passes() const override;

private:
    bool m_Temporal = false, m_EdgeBlur = false, m_Fxaa = false;
};

// Switches it as the player has set it.
class KSFMAA final : public Component
{
public:
    void OnFirstFrame() override;
};

namespace Extension {

void EnableFMAA(bool enable); // On every camera that has it, unless multisampling does its work.

} // namespace Extension
