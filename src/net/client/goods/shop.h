// Shop requests. Purchased goods arrive in their own message, see open_chest.h.
#pragma once

#include "net/client/request.h"
#include "net/protocol/messages/shop.h"

namespace WLClient {

// The cached stalls that the server fills. Clear the map to refetch.
std::map<EShopType, WLShop>& ShopType2Info();

// The server's promotion settings.
const NetShopGetPromotionSettingsAck& PromotionSettings();

// With All it requests every stall.
inline auto GetShops(EShopType shopType) { return Ask(NetGetShops{shopType}); }
NetAsyncOperation BuyShopItem(EShopType shopType, std::int64_t id, std::int32_t num);
NetAsyncOperation ShopBuyResource(std::int32_t resource);
inline NetAsyncOperation Sale(std::map<CoreID, std::int32_t> cid2Num) { return Ask(NetSale{std::move(cid2Num)}); }
inline NetAsyncOperation ShopGetPromotionSettings() { return Ask(NetShopGetPromotionSettings{}); }
inline auto GetLimitInfo() { return Ask(NetGetLimitInfo{}); }

void Receive(NetGetShopsAck&& answer);
void Receive(NetShopGetPromotionSettingsAck&& answer);

} // namespace WLClient
