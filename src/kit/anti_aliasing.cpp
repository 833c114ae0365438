/*
 * Builds a list of image passes from three switches, and turns the effect on or off across the
 * current world. On its first frame the setting component reads the stored choice and hands it to
 * Extension::EnableFMAA.
 */
#include "kit/anti_aliasing.h"

#include "engine/core/world.h"
#include "engine/graphics/screen.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"

REGISTER_COMPONENT(FMAA, "AntiAliasing");
REGISTER_COMPONENT(KSFMAA, "AntiAliasingSetting");

std::vector<ImagePass> FMAA::Passes() const
{
    constexpr float HistoryWeight = 0.5f, EdgeStrength = 2;
    std::vector<ImagePass> passes;
    if (m_Temporal)
        passes.push_back({ImagePass::Kind::Temporal, Vec4(HistoryWeight)});
    if (m_EdgeBlur)
        passes.push_back({ImagePass::Kind::EdgeBlur, Vec4(EdgeStrength)});
    if (m_Fxaa)
        passes.push_back({ImagePass::Kind::Fxaa});
    return passes;
}

void KSFMAA::OnFirstFrame()
{
    // Just the exact text "False" turns it off. Any other text counts as on.
    Extension::EnableFMAA(StoredSettings::Text(KSGlobalDefine::SAVEKEY_ENABLE_AA) != "False");
}

void Extension::EnableFMAA(bool enable)
{
    for (FMAA* const effect : World::Current().Root().GetInChildren<FMAA>(true))
        effect->Enabled(enable && !Screen::CanMultisample());
}
