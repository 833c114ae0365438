// What a card looks like wherever one is shown. All else is in its Card record.
#pragma once

#include "engine/core/fields.h"
#include "engine/graphics/texture.h"

struct WLCard
{
    static void Describe(auto& type)
    {
        type.Field("ID", &WLCard::ID);
        type.Field("LargeImage", &WLCard::largeImage);
        type.Field("Description", &WLCard::DescriptionID);
    }

    std::string name() const;
    std::string description() const;

    std::int64_t ID = 0; // The serial of the record.
    Asset<Texture> largeImage;
    std::int64_t DescriptionID = 0;
};
