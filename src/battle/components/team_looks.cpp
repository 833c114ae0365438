/*
 * Gives a renderer the look of its team. ApplyTeam stores the side and whether a phantom may show,
 * then calls the subclass's Apply, which picks one of four looks through Choose and puts it on the
 * renderer as a material or a texture.
 */
#include "battle/components/team_looks.h"

#include "base/format.h"
#include "base/log.h"
#include "engine/core/clock.h"

REGISTER_COMPONENT(KSTeamMaterial, "TeamMaterial");
REGISTER_COMPONENT(KSTeamTexture, "TeamTexture");

void TeamLook::ApplyTeam(bool isOfViewingSide, bool isPhantom, bool isReplay)
{
    if (!m_Renderer)
        return Log::Error(Format("{0} AI or renderer is null [{1}]", Type().Name(), Object().Name()));
    m_IsBlue = isOfViewingSide;
    m_IsPhantom = isPhantom && (isOfViewingSide || isReplay);
    Apply();
}

void KSTeamMaterial::Apply()
{
    // An empty slot leaves the renderer's present material in place.
    if (const Asset<SharedMaterial>& material = Choose(m_Materials))
        static_cast<Material&>(*m_Renderer) = *material; // A copy, which it may fade.
    if (m_NeedFad)
        StartTask(CoFade());
}

Routine KSTeamMaterial::CoFade()
{
    // Fading in takes half a second, so the default duration of 1 leaves another half at full
    // alpha.
    constexpr float AlphaPerSecond = 2;
    const float origin = m_Renderer->Tint.A;
    for (float time = 0; time < m_Duration; time += Time::Delta()) {
        m_Renderer->Tint.A = std::min(1.0f, time * AlphaPerSecond);
        co_await NextFrame();
    }
    for (float alpha = origin; alpha > 0; alpha -= AlphaPerSecond * Time::Delta()) {
        m_Renderer->Tint.A = alpha;
        co_await NextFrame();
    }
    // The last step rarely lands on zero exactly.
    m_Renderer->Tint.A = 0;
}

void KSTeamTexture::Apply()
{
    if (const Asset<Texture>& texture = Choose(m_Textures))
        m_Renderer->Set(m_ShaderTexName, texture);
}
