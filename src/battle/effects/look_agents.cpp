/*
 * Changes the material, shader or texture of renderers and gives the old look back later.
 * LookAgent picks the renderers and calls Change() or Restore() on each. The subclasses pass the
 * look through a LookStack, a component on the renderer's object, so that overlapping changes from
 * several agents can end in any order. Each kind of look has its own stack, and the agent's own
 * change is the key for removing it.
 */
#include "battle/effects/look_agents.h"

#include "battle/scene/unit_view.h"
#include "engine/effects/particle_system.h"
#include "kit/tools/scene_tools.h"

REGISTER_COMPONENT(KSPlayChangeMaterialEffectAgent, "MaterialAgent");
REGISTER_COMPONENT(KSPlayChangeShaderEffectAgent, "ShaderAgent");
REGISTER_COMPONENT(KSPlayChangeTextureEffectAgent, "TextureAgent");

namespace {

// On a renderer's object: its original look, and the stack of overrides.
template <class Look> class LookStack final : public Component
{
public:
    // Both return the look to show.
    static Look Push(Renderer& renderer, const Look& current, const Look& change)
    {
        std::vector<Look>& looks = KSCoreTools::GetAddComponent<LookStack>(renderer.Object()).m_Looks;
        // Only the first change records the original. Later ones would record another agent's
        // override instead.
        if (looks.empty())
            looks.push_back(current);
        return looks.emplace_back(change);
    }
    static Look Remove(Renderer& renderer, const Look& current, const Look& change)
    {
        LookStack* const stack = renderer.Object().Get<LookStack>();
        // No stack means nothing was changed, so a Stop() without a Play() keeps the current look.
        if (!stack)
            return current;
        std::vector<Look>& looks = stack->m_Looks;
        // The last element in reverse order is the original, which the search leaves out, so the
        // stack doesn't become empty and back() is valid.
        const auto first = std::prev(looks.rend());
        // Removes the newest equal entry, wherever it lies. With original A and changes B and C,
        // removing B leaves A and C, and C stays visible; removing C then brings back A. A change
        // pushed twice must be removed twice.
        if (const auto found = std::find(looks.rbegin(), first, change); found != first)
            looks.erase(std::prev(found.base()));
        return looks.back();
    }

private:
    // Bottom first: the original, then the changes in order of their arrival. The last one is
    // shown.
    std::vector<Look> m_Looks;
};

using MaterialStack = LookStack<Asset<SharedMaterial>>;
using ShaderStack = LookStack<std::pair<Shader, Blend>>;
using TextureStack = LookStack<Asset<Texture>>;

} // namespace

std::vector<Renderer*> LookAgent::Targets(Component* acting, bool inactiveToo) const
{
    std::vector<Renderer*> targets;
    // A renderer set on the agent wins over the acting object. With neither, the list is empty and
    // nothing changes.
    if (m_Renderer) {
        targets.push_back(m_Renderer.Get());
    } else if (acting) {
        const auto* const unit = dynamic_cast<UnitView*>(acting); // Its shadow and ring stay as they are.
        targets = (unit ? unit->Model() : acting->Object()).GetInChildren<Renderer>(inactiveToo);
    }
    // Applies to the agent's own renderer as well, not only to those found on the model.
    if (!m_ApplyWithParticleSystem)
        std::erase_if(targets, [](const Renderer* renderer) { return renderer->Object().Get<ParticleSystem>(); });
    return targets;
}

void LookAgent::Play(Component* acting, Vec3)
{
    for (Renderer* const renderer : Targets(acting, false))
        Change(*renderer);
}

void LookAgent::Stop(Component* acting)
{
    // Includes inactive renderers, unlike Play(), as one may have been hidden since its look was
    // changed and would otherwise come back with the override.
    for (Renderer* const renderer : Targets(acting, true))
        Restore(*renderer);
}

void KSPlayChangeMaterialEffectAgent::Change(Renderer& renderer) const
{
    if (m_ChangeMat)
        renderer.Override = MaterialStack::Push(renderer, renderer.Override, m_ChangeMat);
}

void KSPlayChangeMaterialEffectAgent::Restore(Renderer& renderer) const
{
    renderer.Override = MaterialStack::Remove(renderer, renderer.Override, m_ChangeMat);
}

void KSPlayChangeShaderEffectAgent::Change(Renderer& renderer) const
{
    // Shader and blend mode travel as a pair, so removing a change can't leave the shader of one
    // agent with the blend mode of another.
    std::tie(renderer.Shader, renderer.Blend) =
        ShaderStack::Push(renderer, {renderer.Shader, renderer.Blend}, {m_ChangeShader, m_ChangeBlend});
}

void KSPlayChangeShaderEffectAgent::Restore(Renderer& renderer) const
{
    std::tie(renderer.Shader, renderer.Blend) =
        ShaderStack::Remove(renderer, {renderer.Shader, renderer.Blend}, {m_ChangeShader, m_ChangeBlend});
}

void KSPlayChangeTextureEffectAgent::Change(Renderer& renderer) const
{
    // A renderer that has no texture under this name is left alone, so no stack is created for it
    // and Restore() finds nothing to remove.
    if (const Asset<Texture> current = renderer.GetTexture(m_ShaderTexName); current && m_ChangeTexture)
        renderer.Set(m_ShaderTexName, TextureStack::Push(renderer, current, m_ChangeTexture));
}

void KSPlayChangeTextureEffectAgent::Restore(Renderer& renderer) const
{
    renderer.Set(m_ShaderTexName,
                 TextureStack::Remove(renderer, renderer.GetTexture(m_ShaderTexName), m_ChangeTexture));
}
