// The lobby's requests to the shop, for the shop page and for whatever else sells, such as the outfits. They run in the
// lobby's slot and show their own errors. A purchase is sent once.
#pragma once

#include "coreobjects/records/shop.h"
#include "engine/core/event.h"

namespace LobbyShop {

using CoreObjects::EShopType;

// A chest among the goods is revealed by the lobby.
void BuyShop(EShopType shopType, std::int64_t id, int num);

// Buys that much gold for stones. The callback isn't called when the slot is busy.
void ShopBuyResource(int resource, std::function<void(bool bought)> onEnd);

// Waits for the slot. All: every list, and the promotions.
void GetShops(EShopType shopType);

// Raised after a purchase. WLClient::ShopType2Info() has the new stock by then.
inline Event<EShopType, std::int64_t, int> OnNetBuyShopItem;
inline Event<> OnNetShopBuyResource;

inline Event<> OnShopLists;      // New lists have arrived, at login too.
inline Event<bool> OnPurchasing; // Raised when a purchase starts or ends.

} // namespace LobbyShop
