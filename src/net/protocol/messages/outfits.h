// How the player's avatar looks.
#pragma once

#include "coreobjects/multi_core_object_sync.h"
#include "coreobjects/records/account.h"
#include "coreobjects/records/outfits.h"
#include "net/protocol/error_code.h"
#include "net/protocol/net_event_id.h"

// All that there is to wear, whether the player has it or not.
struct SOutfitItem
{
    std::int64_t ID;
    CoreObjects::EOutfitType Type;
    bool CanBeObtained;
    std::int64_t ShopItemID;
};
struct SOutfitSuit
{
    std::int64_t ID;
    std::vector<SOutfitItem> OutfitItems;
    bool CanBeObtained;
    std::int64_t ShopItemID;
};
struct SOutfitList
{
    std::vector<SOutfitItem> Items;
    std::vector<SOutfitSuit> Suits;
};

namespace WLClient {

struct NetPutOnOutfit
{
    static constexpr auto Op = WLNetEventID::EVTID_OUTFIT_PUT_ON;
    using Answer = struct NetPutOnOutfitAck;

    CoreID outfitCID;
    std::int64_t suitEntityID; // The suit that is changed.
};
struct NetPutOnOutfitAck
{
    static constexpr auto Op = WLNetEventID::EVTID_OUTFIT_PUT_ON_ACK;

    ErrorCode errorCode;
    MultiCoreObjectSync records;
};

struct NetGetAllOutfits
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_ALL_OUTFITS;
    using Answer = struct NetGetAllOutfitsAck;

    CoreObjects::EOutfitType type;
};
struct NetGetAllOutfitsAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_ALL_OUTFITS_ACK;

    ErrorCode errorCode;
    SOutfitList outfitList;
};

struct NetChangeBodyInfo
{
    static constexpr auto Op = WLNetEventID::EVTID_CHANGE_BODY_INFO;
    using Answer = struct NetChangeBodyInfoAck;

    CoreObjects::EGender gender;
    CoreObjects::EBodyType bodyType;
    CoreObjects::EColor skinColor;
};
struct NetChangeBodyInfoAck
{
    static constexpr auto Op = WLNetEventID::EVTID_CHANGE_BODY_INFO_ACK;

    ErrorCode errorCode;
    MultiCoreObjectSync records;
};

// Wears another suit that the player owns.
struct NetExchangeCurrentSuit
{
    static constexpr auto Op = WLNetEventID::EVTID_EXCHANGE_CURRENT_SUIT;
    using Answer = struct NetExchangeCurrentSuitAck;

    std::int64_t newSuitEntityID;
};
struct NetExchangeCurrentSuitAck
{
    static constexpr auto Op = WLNetEventID::EVTID_EXCHANGE_CURRENT_SUIT_ACK;

    ErrorCode errorCode;
    MultiCoreObjectSync records;
};

} // namespace WLClient
