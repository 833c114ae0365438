#include "battle/components/image_effects.h"

#include "engine/core/world.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"

#include <cmath>

REGISTER_COMPONENT(KSMobileBloom, "MobileBloom");
REGISTER_COMPONENT(KSBloom, "SceneBloom");
REGISTER_COMPONENT(KSBlur, "SceneBlur");
REGISTER_COMPONENT(FMAA, "AntiAliasing");
REGISTER_COMPONENT(KSFMAA, "AntiAliasingSetting");

std::vector<ImagePass> KSMobileBloom::Passes() const
{
    return {{ImagePass::Kind::Bloom, {Spread(), 0, m_Threshhold, m_Intensity}}};
}

std::vector<ImagePass> KSBlur::Passes() const
{
    return {{ImagePass::Kind::Blur, Vec4(m_BlurSize * std::ldexp(1.0f, -(m_DownSample & 31)), 0, 0)}};
}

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
    Extension::EnableFMAA(StoredSettings::Text(KSGlobalDefine::SAVEKEY_ENABLE_AA) != "False");
}

void Extension::EnableFMAA(bool enable)
{
    if (const auto stacks = World::Current().Root().GetInChildren<FMAA>(); !stacks.empty())
        stacks.front()->Enabled(enable);
}
