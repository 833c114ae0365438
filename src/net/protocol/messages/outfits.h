// Avatar outfit messages.
#pragma once

#include "coreobjects/records/outfits.h"
#include "coreobjects/records/player/account.h"
#include "net/protocol/error_code.h"
#include "net/protocol/messages/records_answer.h"
#include "net/protocol/net_event_id.h"

// Any wearable item, owned or not.
struct SOutfitItem
{
    std::int64_t ID;
    CoreObjects::EOutfitType Type;
    bool CanBeObtained;
    std::int64_t ShopItemID;
};
// Holds its items whole, not as IDs, so a suit can be read without looking anything up in
// SOutfitList::Items.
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

// The answer has no field for the changed suit: what has changed comes with the records.
struct NetPutOnOutfit
{
    static constexpr auto Op = WLNetEventID::EVTID_OUTFIT_PUT_ON;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_OUTFIT_PUT_ON_ACK>;

    CoreID outfitCID;
    std::int64_t suitEntityID; // The suit that is changed.
};
using NetPutOnOutfitAck = NetPutOnOutfit::Answer;

struct NetGetAllOutfits
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_ALL_OUTFITS;
    using Answer = struct NetGetAllOutfitsAck;

    // The answer doesn't repeat it, so the caller has to remember which type it asked for.
    CoreObjects::EOutfitType type;
};
// Has a list of its own instead of RecordsAnswer, as a delta of the player's records couldn't
// describe items that the player doesn't own.
struct NetGetAllOutfitsAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_ALL_OUTFITS_ACK;

    ErrorCode errorCode;
    SOutfitList outfitList;
};

// Carries all three values at once. None has a default or a mark for "unchanged", so to change
// only the skin color, fill in the current gender and body type too.
struct NetChangeBodyInfo
{
    static constexpr auto Op = WLNetEventID::EVTID_CHANGE_BODY_INFO;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_CHANGE_BODY_INFO_ACK>;

    CoreObjects::EGender gender;
    CoreObjects::EBodyType bodyType;
    CoreObjects::EColor skinColor;
};
using NetChangeBodyInfoAck = NetChangeBodyInfo::Answer;

// Wears another suit that the player owns.
struct NetExchangeCurrentSuit
{
    static constexpr auto Op = WLNetEventID::EVTID_EXCHANGE_CURRENT_SUIT;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_EXCHANGE_CURRENT_SUIT_ACK>;

    std::int64_t newSuitEntityID;
};
using NetExchangeCurrentSuitAck = NetExchangeCurrentSuit::Answer;

} // namespace WLClient
