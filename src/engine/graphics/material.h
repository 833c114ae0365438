// A material: a shader with its parameters.
#pragma once

#include "engine/core/reflection/fields.h"
#include "engine/graphics/texture.h"

// Lit takes light, shadows, gloss and glow into account. Matte is lit per vertex and has no shadows or gloss: far
// cheaper, for large surfaces. UI is what canvases use: like Unlit, but with clipping.
enum class Shader
{
    Lit,
    Matte,
    Unlit,
    UI
};
inline EnumNames Names(Shader) { return {"Lit", "Matte", "Unlit", "UI"}; }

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
        type.Field("Hit", &Material::Hit);
        type.Field("HitColor", &Material::HitColor);
        type.Field("Dissolve", &Material::Dissolve);
        type.Field("Fogged", &Material::Fogged);
        type.Field("Order", &Material::Order);
    }

    ::Shader Shader = ::Shader::Lit;
    ::Blend Blend = ::Blend::Opaque;
    Color Tint;
    Color Glow{0, 0, 0, 1}; // Emission, scaled by its alpha.
    float Gloss = 0;        // 0 is matte, 1 is polished.
    Asset<Texture> Picture;
    Vec2 PictureOffset{0, 0}; // UV offset and tiling.
    Vec2 PictureScale{1, 1};
    float Hit = 0; // How strongly it flashes in HitColor, from 0 to 1.
    Color HitColor;
    float Dissolve = 0; // How much has burnt away, from 0 to 1.
    bool Fogged = true;
    int Order = 0; // Transparent items are sorted by ascending order, then back to front.

    // Access by name, for animating a parameter chosen in content. An unknown name is ignored.
    static bool Has(std::string_view name);
    void Set(std::string_view name, const Vec4& value);
    void Set(std::string_view name, const Color& value) { Set(name, Vec4(value.R, value.G, value.B, value.A)); }
    void Set(std::string_view name, float value) { Set(name, Vec4(value)); }
    void Set(std::string_view name, Asset<Texture> texture);
    Asset<Texture> GetTexture(std::string_view name) const;
};

// A material in a file of its own under content/materials, to be swapped in: frozen, petrified, a ghost.
class SharedMaterial final : public AssetBase, public Material
{
public:
    static constexpr std::string_view Folder = "materials", Ending = ".yaml";
    static std::shared_ptr<SharedMaterial> Decode(const std::string& yaml, const std::string& name);
};
