/*
 * Gives access to material parameters by name, whether the caller uses a field name or a shader
 * property name. FieldOfParameter first maps either form to a field; numbers then go through the
 * reflected description, while textures are matched against Picture directly. Decode fills the
 * same described fields from YAML.
 */
#include "engine/graphics/material.h"

#include "engine/core/reflection/tree_context.h"

namespace {

// Game code and content also know parameters by their shader property names.
std::string_view FieldOfParameter(std::string_view name)
{
    constexpr std::pair<std::string_view, std::string_view> Aliases[] = {
        {"_MainTex", "Picture"},        {"_Color", "Tint"},           {"_Tint", "Tint"},
        {"_Sky_Color", "Tint"},         {"_ChangeColor", "HitColor"}, {"_Hit", "Hit"},
        {"_DissloveAmount", "Dissolve"}};
    for (const auto& [alias, field] : Aliases)
        if (name == alias)
            return field;
    // An unlisted name passes through unchanged, so "Gloss" finds its own field while "_Color"
    // arrives as "Tint".
    return name;
}

} // namespace

bool Material::Has(std::string_view name) { return DescriptionFor<Material>().FindField(FieldOfParameter(name)); }

void Material::Set(std::string_view name, const Vec4& value)
{
    // The float overload ends up here too, as four equal numbers.
    if (const ::Field* field = DescriptionFor<Material>().FindField(FieldOfParameter(name)))
        field->SetNumbers(this, {value.x, value.y, value.z, value.w});
}

void Material::Set(std::string_view name, Asset<Texture> texture)
{
    if (FieldOfParameter(name) == "Picture")
        Picture = std::move(texture);
}

Asset<Texture> Material::GetTexture(std::string_view name) const
{
    return FieldOfParameter(name) == "Picture" ? Picture : nullptr;
}

std::shared_ptr<SharedMaterial> SharedMaterial::Decode(const std::string& yaml, const std::string& name)
{
    const TreeContext colors;
    auto material = std::make_shared<SharedMaterial>();
    ReadValue<Material>(*material, DataNode::FromYaml(yaml, std::string(Folder) + "/" + name + std::string(Ending)),
                        &colors);
    return material;
}
