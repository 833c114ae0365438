// How a surface looks: a shader with its parameters by name.
#pragma once

#include "engine/core/fields.h"
#include "engine/graphics/texture.h"

#include <map>

// Lit and Unlit take "Tint" (a colour) and "Picture"; Lit also "Glow" (a colour) and "Gloss" (0 to 1). UI is what canvases
// use.
enum class Shader { Lit, Unlit, UI };
inline EnumNames Names(Shader) { return {"Lit", "Unlit", "UI"}; }

enum class Blend { Opaque, Alpha, Additive };
inline EnumNames Names(Blend) { return {"Opaque", "Alpha", "Additive"}; }

class Material
{
public:
    ::Shader Shader = ::Shader::Lit;
    ::Blend Blend = ::Blend::Opaque;

    // A parameter that the shader doesn't know has no effect.
    void Set(std::string_view name, const Vec4& value);
    void Set(std::string_view name, const Color& value) { Set(name, Vec4(value.R, value.G, value.B, value.A)); }
    void Set(std::string_view name, float value) { Set(name, Vec4(value)); }
    void Set(std::string_view name, Asset<Texture> texture);

    const std::map<std::string, Vec4, std::less<>>& Values() const { return m_Values; }
    const std::map<std::string, Asset<Texture>, std::less<>>& Textures() const { return m_Textures; }

private:
    std::map<std::string, Vec4, std::less<>> m_Values;
    std::map<std::string, Asset<Texture>, std::less<>> m_Textures;
};
