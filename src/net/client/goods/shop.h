// The shop. What the player buys there arrives by itself, see open_chest.h.
#pragma once

#include "net/client/request.h"
#include "net/protocol/messages/shop.h"

namespace WLClient {

// The stalls that the server fills, as it last told them. Who wants them anew empties the map first.
std::map<EShopType, WLShop>& ShopType2Info();

// What the server says about advertising in the game.
const NetShopGetPromotionSettingsAck& PromotionSettings();

// With All it asks for every stall.
inline auto GetShops(EShopType shopType) { return Ask(NetGetShops{shopType}); }
NetAsyncOperation BuyShopItem(EShopType shopType, std::int64_t id, std::int32_t num);
NetAsyncOperation ShopBuyResource(std::int32_t resource);
inline NetAsyncOperation Sale(std::map<CoreID, std::int32_t> cid2Num) { return Ask(NetSale{std::move(cid2Num)}); }
inline NetAsyncOperation ShopGetPromotionSettings() { return Ask(NetShopGetPromotionSettings{}); }
inline auto GetLimitInfo() { return Ask(NetGetLimitInfo{}); }

void Receive(NetGetShopsAck&& answer);
void Receive(NetShopGetPromotionSettingsAck&& answer);

} // namespace WLClient
