// A card's presentation data. Everything else is in its Card record.
#pragma once

#include "datacenters/cards/card_stats.h"
#include "engine/core/reflection/fields.h"
#include "engine/graphics/texture.h"

// Such a list is indexed by the enumerator's value, as OfElement in cast.cpp does, so its order
// must follow the enum. A name inserted in the wrong place would shift all those after it.
inline EnumNames Names(CardStat::Formula)
{
    return {"FixedValue",     "FieldNumber",     "StringID",          "LevelInterpreted",  "UnitHP",
            "EffectDamage",   "EffectDamageAvg", "EffectTowerDamage", "CustomInterpreted", "LeveledCustomInterpreted",
            "CapEffectDamage"};
}
inline EnumNames Names(CardStat::Present) { return {"Detail", "Brief", "All"}; }

struct WLCard
{
    // Adds only the description for loading, no data. infoList() relies on that, as it copies the
    // entries as plain CardStat and would cut off a field added here.
    struct Info : CardStat
    {
        // The quoted names are the keys and needn't match the members: "Formula" fills valueType,
        // for instance.
        static void Describe(auto& type)
        {
            type.Field("Icon", &Info::icon);
            type.Field("Description", &Info::descriptionId);
            type.Field("Formula", &Info::valueType);
            type.Field("Parameter", &Info::parameter);
            type.Field("Link", &Info::linkId);
            type.Field("Present", &Info::present);
        }
    };

    // Another card that goes well with this one, and why.
    struct Combination
    {
        static void Describe(auto& type)
        {
            type.Field("Card", &Combination::AssetID);
            type.Field("Description", &Combination::DescriptionID);
        }

        int AssetID = 0;
        int DescriptionID = 0;
    };

    static void Describe(auto& type)
    {
        type.Field("ID", &WLCard::ID);
        type.Field("LargeImage", &WLCard::largeImage);
        type.Field("Description", &WLCard::DescriptionID);
        type.Field("EvoImage", &WLCard::evoImage);
        type.Field("Info", &WLCard::ownInfoList);
        type.Field("Combinations", &WLCard::combinationList);
        type.Field("Tags", &WLCard::tagList);
    }

    // Empty if ID has no Card record.
    std::string name() const;
    std::string description() const;
    // Built anew on each call, so keep the result instead of calling it inside a loop.
    std::vector<CardStat> infoList() const; // In display order.

    // WLContentCollection sorts its cards by this and finds them by binary search, so it must not
    // change after loading.
    std::int64_t ID = 0; // The serial of the record.
    Asset<Texture> largeImage;
    Asset<Texture> evoImage; // for the level-up screens
    std::int64_t DescriptionID = 0;
    std::vector<Info> ownInfoList; // Empty: StandardStats().
    std::vector<Combination> combinationList;
    std::vector<int> tagList;
};
