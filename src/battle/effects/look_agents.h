// The effect agents that change how the acting object looks until they are stopped. Changes nest: the latest wins, and
// stopping an agent removes only its own.
#pragma once

#include "battle/effects/effect_agent_base.h"
#include "engine/graphics/renderer.h"

class LookAgent : public KSIPlayEffectAgent
{
public:
    static void Describe(auto& type)
    {
        KSIPlayEffectAgent::Describe(type);
        type.Field("Renderer", &LookAgent::m_Renderer);
        type.Field("ParticlesToo", &LookAgent::m_ApplyWithParticleSystem);
    }

    void Play(Component* acting, Vec3) final;
    void Stop(Component* acting) final;

protected:
    virtual void Change(Renderer& renderer) const = 0;
    virtual void Restore(Renderer& renderer) const = 0;

private:
    std::vector<Renderer*> Targets(Component* acting, bool inactiveToo) const;

    Ref<Renderer> m_Renderer; // Null: all renderers of the acting object.
    bool m_ApplyWithParticleSystem = false;
};

class KSPlayChangeMaterialEffectAgent final : public LookAgent
{
public:
    static void Describe(auto& type)
    {
        LookAgent::Describe(type);
        type.Field("Material", &KSPlayChangeMaterialEffectAgent::m_ChangeMat);
    }

private:
    void Change(Renderer& renderer) const override;
    void Restore(Renderer& renderer) const override;

    Asset<SharedMaterial> m_ChangeMat;
};

// The shipped game doesn't use it.
class KSPlayChangeShaderEffectAgent final : public LookAgent
{
public:
    static void Describe(auto& type)
    {
        LookAgent::Describe(type);
        type.Field("Shader", &KSPlayChangeShaderEffectAgent::m_ChangeShader);
        type.Field("Blend", &KSPlayChangeShaderEffectAgent::m_ChangeBlend);
    }

private:
    void Change(Renderer& renderer) const override;
    void Restore(Renderer& renderer) const override;

    Shader m_ChangeShader = Shader::Lit;
    Blend m_ChangeBlend = Blend::Opaque;
};

// Skips renderers that have no such texture. The shipped game doesn't use it.
class KSPlayChangeTextureEffectAgent final : public LookAgent
{
public:
    static void Describe(auto& type)
    {
        LookAgent::Describe(type);
        type.Field("Slot", &KSPlayChangeTextureEffectAgent::m_ShaderTexName);
        type.Field("Picture", &KSPlayChangeTextureEffectAgent::m_ChangeTexture);
    }

private:
    void Change(Renderer& renderer) const override;
    void Restore(Renderer& renderer) const override;

    std::string m_ShaderTexName = "_MainTex";
    Asset<Texture> m_ChangeTexture;
};
