// Tints a part of a unit in its team colour: blue for the viewing side, red for the other.
#pragma once

#include "engine/graphics/renderer.h"

class TeamLook : public Component
{
public:
    template <class Look> struct Looks
    {
        static void Describe(auto& type)
        {
            type.Field("Blue", &Looks::Blue);
            type.Field("Red", &Looks::Red);
            type.Field("BluePhantom", &Looks::BluePhantom);
            type.Field("RedPhantom", &Looks::RedPhantom);
        }
        Look Blue, Red, BluePhantom, RedPhantom;
    };

    static void Describe(auto& type) { type.Field("Renderer", &TeamLook::m_Renderer); }

    // An opponent's phantom is revealed only in a replay.
    void ApplyTeam(bool isOfViewingSide, bool isPhantom, bool isReplay);

protected:
    template <class Look> const Look& Choose(const Looks<Look>& looks) const
    {
        return m_IsBlue ? (m_IsPhantom ? looks.BluePhantom : looks.Blue) : (m_IsPhantom ? looks.RedPhantom : looks.Red);
    }
    virtual void Apply() = 0;

    Ref<Renderer> m_Renderer;

private:
    bool m_IsBlue = true, m_IsPhantom = false;
};

class KSTeamMaterial final : public TeamLook
{
public:
    static void Describe(auto& type)
    {
        TeamLook::Describe(type);
        type.Field("Materials", &KSTeamMaterial::m_Materials);
        type.Field("Fades", &KSTeamMaterial::m_NeedFad);
        type.Field("Duration", &KSTeamMaterial::m_Duration);
    }

private:
    void Apply() override;
    Routine CoFade();

    Looks<Asset<SharedMaterial>> m_Materials;
    bool m_NeedFad = false; // It fades in, and out again after the duration.
    float m_Duration = 1;
};

// The shipped game doesn't use it.
class KSTeamTexture final : public TeamLook
{
public:
    static void Describe(auto& type)
    {
        TeamLook::Describe(type);
        type.Field("Slot", &KSTeamTexture::m_ShaderTexName);
        type.Field("Pictures", &KSTeamTexture::m_Textures);
    }

private:
    void Apply() override;

    std::string m_ShaderTexName = "_MainTex";
    Looks<Asset<Texture>> m_Textures;
};
