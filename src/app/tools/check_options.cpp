#include "engine/core/component.h"
#include "engine/graphics/quality.h"
#include "engine/services/stored_settings.h"

namespace {

// Applies the stored quality settings, each from 0 (low) to 2 (high), to a scene that carries it. None of the
// shipped scenes does.
class CheckOptions final : public Component
{
public:
    void OnFirstFrame() override
    {
        constexpr float ShadowDistances[] = {0, 75, 500};
        if (const auto shadows = StoredSettings::Int("Shadows"); shadows >= 0 && shadows <= 2)
            Quality::ShadowDistance = ShadowDistances[shadows];
        if (const auto textures = StoredSettings::Int("Textures"); textures >= 0 && textures <= 2)
            Quality::TextureLimit = 2 - static_cast<int>(textures);
    }
};

REGISTER_COMPONENT(CheckOptions, "CheckOptions");

} // namespace
