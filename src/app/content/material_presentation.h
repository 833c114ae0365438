// A material's presentation data. Everything else is in its Item record.
#pragma once

#include "engine/core/reflection/fields.h"
#include "engine/graphics/texture.h"

struct WLMaterial
{
    static void Describe(auto& type)
    {
        type.Field("ID", &WLMaterial::ID);
        type.Field("LargeIcon", &WLMaterial::LargeIcon);
        type.Field("Description", &WLMaterial::DescriptionID);
        type.Field("Tags", &WLMaterial::TagList);
    }

    std::string name() const;

    std::int64_t ID = 0; // The serial of the record.
    Asset<Texture> LargeIcon;
    std::int64_t DescriptionID = 0;
    std::vector<int> TagList; // Texts.
};
