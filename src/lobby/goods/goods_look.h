// Widgets for what a player can own or pay, shared by all features. Their templates are in lobby/goods; `shot
// sheets/goods` shows them. This file: the icon, name and held count of anything that has an id.
#pragma once

#include "coreobjects/core_id.h"
#include "coreobjects/global_define.h"
#include "datacenters/cards/held_card.h"
#include "engine/graphics/texture.h"

namespace Currency {

inline const CoreID Gold{"Resources", KSGlobalDefine::RESOURCE_GOLD_ID};
inline const CoreID Stones{"Resources", KSGlobalDefine::RESOURCE_STONE_ID};
inline const CoreID Tickets{"Resources", KSGlobalDefine::RESOURCE_FRIENDS_VOUCHER_ID};
inline const CoreID ActionPoints{"Resources", 140000004};

} // namespace Currency

// For a Card, Item, Resources, ChestConfig, Lure or OutfitItem; empty for anything else.
struct GoodsLook
{
    static GoodsLook Of(const CoreID& id);

    Asset<Texture> Picture = nullptr;
    std::string Name = {};
    int Rarity = 0; // CARD_RARITY
};

HeldCard OwnCard(std::int64_t card); // The card as the signed-in player holds it.

// How much the player has of a currency, an item or a lure; of a card, its copies.
std::int64_t CountHeld(const CoreID& id);

// The theme's colour for frames of that rarity.
Color RarityFrameColor(int rarity);
int RarityTagID(int rarity); // The text id of its tag; 0: it has none.
