// What the player's avatar wears. The account's gender and the body of its suit always agree.
#include "coreobjects/records/outfits.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/data_center.h"
#include "datacenters/player_progress.h"
#include "net/protocol/messages/outfits.h"
#include "server/requests.h"

using CoreObjects::EOutfitType;
using CoreObjects::OutfitItem;
using CoreObjects::OutfitSuitEntity;
using WLClient::ErrorCode;

namespace {

// Searches only the suits listed in the player's account, so the serial of anyone else's suit is
// refused like an unknown one.
OutfitSuitEntity& OwnedSuit(ServerPlayer& player, std::int64_t serial)
{
    auto* const suit = player.Server.Records.FindIn<OutfitSuitEntity>(player.Account.OutfitSuits(), serial);
    RefuseUnless(suit, ErrorCode::ERROR_OUTFIT_SUIT_NOT_FOUND);
    return *suit;
}

// The answer depends on the requested type alone and is the same for every player. The third value
// of each entry tells whether the item is sold.
WLClient::NetGetAllOutfitsAck GetAllOutfits(ServerPlayer&, const WLClient::NetGetAllOutfits& request)
{
    WLClient::NetGetAllOutfitsAck answer{};
    for (const OutfitItem* const item : SheetRows<OutfitItem>())
        if (item->Type() == request.type)
            answer.outfitList.Items.push_back(
                {item->SerialNumber(), item->Type(), !item->ShopItemID().empty(), item->ShopItemID().First().ID});
    return answer;
}
SERVE(GetAllOutfits);

WLClient::NetPutOnOutfitAck PutOnOutfit(ServerPlayer& player, const WLClient::NetPutOnOutfit& request)
{
    const auto* const item = ResolveID<OutfitItem>(request.outfitCID);
    // What isn't sold belongs to everyone.
    RefuseUnless(item && (item->ShopItemID().empty() ||
                          std::ranges::count(player.Account.OutfitBackpack(), request.outfitCID) > 0),
                 ErrorCode::ERROR_OUTFIT_NOT_FOUND);
    // Both the item and the suit are checked before the first change, so a refused request leaves
    // the suit as it was.
    OutfitSuitEntity& suit = OwnedSuit(player, request.suitEntityID);
    // A list of one, which replaces whatever the suit had in that slot.
    const CoreIDs worn{item->ID()};
    switch (item->Type()) {
    case EOutfitType::HairStyle:
        suit.HairStyle(worn);
        break;
    case EOutfitType::EyeGlasses:
        suit.EyeGlasses(worn);
        break;
    case EOutfitType::Apparel:
        suit.Apparel(worn);
        break;
    case EOutfitType::Transportation:
        suit.Transportation(worn);
        break;
    case EOutfitType::Body:
        suit.Body(worn);
        // The gender is derived from the body here, which ChangeBodyInfo relies on.
        player.Account.Gender(KSGameTools::GetGenderByBody(item->SerialNumber()));
        break;
    }
    return {};
}
SERVE(PutOnOutfit);

WLClient::NetChangeBodyInfoAck ChangeBodyInfo(ServerPlayer& player, const WLClient::NetChangeBodyInfo& request)
{
    const auto isAtMost = [](auto value, auto last) {
        // As unsigned, a negative value becomes huge, -1 turning into 4294967295, so one
        // comparison refuses values below 0 as well as those above the last.
        return static_cast<unsigned>(value) <= static_cast<unsigned>(last);
    };
    // The bounds rely on these being the last values of their enums; one added behind them is
    // refused until its bound is moved.
    RefuseUnless(isAtMost(request.gender, CoreObjects::EGender::Female) &&
                     isAtMost(request.bodyType, CoreObjects::EBodyType::Thin) &&
                     isAtMost(request.skinColor, CoreObjects::EColor::Yellow),
                 ErrorCode::ERROR_DATA_NOT_FOUND);
    player.Account.BodyType(request.bodyType);
    player.Account.SkinColor(request.skinColor);
    const CoreID body{std::string(OutfitItem::Category), KSGameTools::GetBodyByGender(request.gender)};
    // The gender isn't written directly: the body that belongs to it is put on the current suit,
    // and PutOnOutfit sets the gender from that. The body passes the same ownership check as any
    // other item.
    PutOnOutfit(player, {body, player.Account.CurrentOutfitSuit().First().ID});
    return {};
}
SERVE(ChangeBodyInfo);

WLClient::NetExchangeCurrentSuitAck ExchangeCurrentSuit(ServerPlayer& player,
                                                        const WLClient::NetExchangeCurrentSuit& request)
{
    const OutfitSuitEntity& suit = OwnedSuit(player, request.newSuitEntityID);
    player.Account.CurrentOutfitSuit({suit.ID()});
    // Each suit has its own body, so changing suits can change the gender.
    player.Account.Gender(KSGameTools::GetGenderByBody(suit.Body().First().ID));
    return {};
}
SERVE(ExchangeCurrentSuit);

} // namespace
