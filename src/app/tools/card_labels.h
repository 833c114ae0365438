// Names, colours and icons of rarities, subtypes, classes and guild ranks. Unknown ones have no name and are white.
#pragma once

#include "coreobjects/records/battle/units.h"
#include "coreobjects/records/player/guilds.h"
#include "engine/core/scene_object.h"
#include "engine/graphics/texture.h"

namespace KSGameTools {

// Rarities are the numbers of KSGlobalEnum::CARD_RARITY, as records hold them.
std::string Rarity2String(int rarity);
Color Rarity2Color(int rarity);
std::string RarityWithColor(int rarity);

// Shows as many of the children as the rarity has stars.
void Rarity2Star(int rarity, SceneObject& parent);

std::string SubTypeName(CoreObjects::ESubType subType); // the enumerator's name: "Armored"
Color PropertyToColor(CoreObjects::ESubType subType, bool dark);
Asset<Picture> Property2Sprite(CoreObjects::ESubType subType);

// 0: the card has none.
int GetCardSubTypeStringID(std::int64_t card);
int GetCardClassStringID(std::int64_t card);

std::string GuildIdentity2String(CoreObjects::EGuildIdentity rank);

} // namespace KSGameTools
