// Buying and selling for in-game currency.
#pragma once

#include "coreobjects/multi_core_object_sync.h"
#include "net/protocol/error_code.h"
#include "net/protocol/messages/records_answer.h"
#include "net/protocol/messages/shop_list.h"
#include "net/protocol/net_event_id.h"

#include <map>

namespace WLClient {

using CoreObjects::EShopType;

struct NetGetShops
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_SHOPS;
    using Answer = struct NetGetShopsAck;

    EShopType shopType;
};
struct NetGetShopsAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_SHOPS_ACK;

    ErrorCode errorCode;
    EShopType shopType; // The requested type.
    std::vector<WLShop> shops;
    MultiCoreObjectSync records;
};

struct NetBuyShopItem
{
    static constexpr auto Op = WLNetEventID::EVTID_BUY_SHOP_ITEM;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_BUT_SHOP_ITEM_ACK>;

    EShopType shopType;
    std::int64_t id; // A ShopItem serial.
    std::int32_t num;
};
using NetBuyShopItemAck = NetBuyShopItem::Answer;

// Buys gold for stones.
struct NetShopBuyResource
{
    static constexpr auto Op = WLNetEventID::EVTID_SHOP_BUY_RESOURCE;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_SHOP_BUY_RESOURCE_ACK>;

    std::int32_t resource; // How much gold.
};
using NetShopBuyResourceAck = NetShopBuyResource::Answer;

struct NetSale
{
    static constexpr auto Op = WLNetEventID::EVTID_SALE;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_SALE_ACK>;

    std::map<CoreID, std::int32_t> cid2Num; // Counts by ItemEntity.
};
using NetSaleAck = NetSale::Answer;

struct NetShopGetPromotionSettings
{
    static constexpr auto Op = WLNetEventID::EVTID_SHOP_GET_PROMOTION_SETTINGS;
    using Answer = struct NetShopGetPromotionSettingsAck;
};
struct NetShopGetPromotionSettingsAck
{
    static constexpr auto Op = WLNetEventID::EVTID_SHOP_GET_PROMOTION_SETTINGS_ACK;

    std::vector<EShopType> fullAdExcludedShopTypes; // No promotion pops up for these…
    std::vector<EShopType> iconAdExcludedShopTypes; // …and these are left out of the banners.
    std::vector<std::int64_t> promotionOnSaleItems; // Serials of ShopItem.
};

// The remaining stock of a limited item.
struct KSLimitInfo
{
    CoreID CID;
    std::int32_t remain;
    std::int32_t total;
};

struct NetGetLimitInfo
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_LIMIT_INFO;
    using Answer = struct NetGetLimitInfoAck;
};
struct NetGetLimitInfoAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_LIMIT_INFO_ACK;

    ErrorCode errorCode;
    std::vector<KSLimitInfo> limitInfo;
};

} // namespace WLClient
