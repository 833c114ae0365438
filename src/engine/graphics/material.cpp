#include "engine/graphics/material.h"

void Material::Set(std::string_view name, const Vec4& value)
{
    if (const ::Field* field = DescriptionFor<Material>().FindField(name))
        field->SetNumbers(this, {value.x, value.y, value.z, value.w});
}

void Material::Set(std::string_view name, Asset<Texture> texture)
{
    if (name == "Picture")
        Picture = std::move(texture);
}
