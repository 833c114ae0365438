// How a surface looks: a shader with its parameters.
#pragma once

#include "engine/core/fields.h"
#include "engine/graphics/texture.h"

// Lit takes light, gloss and glow into account. UI is what canvases use: like Unlit, but drawn over what is there.
enum class Shader
{
    Lit,
    Unlit,
    UI
};
inline EnumNames Names(Shader) { return {"Lit", "Unlit", "UI"}; }

enum class Blend
{
    Opaque,
    Alpha,
    Additive
};
inline EnumNames Names(Blend) { return {"Opaque", "Alpha", "Additive"}; }

class Material
{
public:
    static void Describe(auto& type)
    {
        type.Field("Shader", &Material::Shader);
        type.Field("Blend", &Material::Blend);
        type.Field("Tint", &Material::Tint);
        type.Field("Glow", &Material::Glow);
        type.Field("Gloss", &Material::Gloss);
        type.Field("Picture", &Material::Picture);
        type.Field("PictureOffset", &Material::PictureOffset);
        type.Field("PictureScale", &Material::PictureScale);
    }

    ::Shader Shader = ::Shader::Lit;
    ::Blend Blend = ::Blend::Opaque;
    Color Tint;
    Color Glow{0, 0, 0, 1}; // Light of its own, as strong as its alpha says.
    float Gloss = 0;        // 0 is chalk, 1 is polished.
    Asset<Texture> Picture;
    Vec2 PictureOffset{0, 0}; // Moves and repeats the picture on the surface.
    Vec2 PictureScale{1, 1};

    // By name, for what animates a parameter that content chose. One that isn't there has no effect.
    void Set(std::string_view name, const Vec4& value);
    void Set(std::string_view name, const Color& value) { Set(name, Vec4(value.R, value.G, value.B, value.A)); }
    void Set(std::string_view name, float value) { Set(name, Vec4(value)); }
    void Set(std::string_view name, Asset<Texture> texture);
};
