// What the avatar can wear.
#pragma once

#include "coreobjects/record_class.h"

#include <string>

namespace CoreObjects {

enum class EOutfitType
{
    HairStyle = 0,
    EyeGlasses = 1,
    Apparel = 2,
    Transportation = 3,
    Body = 4
};

// One wearable item.
class OutfitItem : public CoreObject
{
    RECORD(OutfitItem)
    FIELD(EOutfitType, Type)               // where it is worn
    FIELD(std::string, Prefab)             // its icon; with the body's name appended, its model's package
    FIELD(CoreIDs, ShopItemID, "ShopItem") // sells it
    FIELD(int, NameID, "String")
    FIELD(std::string, ObtainConditions)
    FIELD(std::string, OpenConditions)
};

// A set of items. The client doesn't show them together.
class OutfitSuit : public CoreObject
{
    RECORD(OutfitSuit)
    FIELD(CoreIDs, Apparel, "OutfitItem")
    FIELD(CoreIDs, Body, "OutfitItem")
    FIELD(CoreIDs, EyeGlasses, "OutfitItem")
    FIELD(CoreIDs, HairStyle, "OutfitItem")
    FIELD(CoreIDs, Transportation, "OutfitItem")
    FIELD(CoreIDs, ShopItemID, "ShopItem")
    FIELD(int, NameID, "String")
    FIELD(std::string, ObtainConditions)
    FIELD(std::string, OpenConditions)
};

} // namespace CoreObjects
