#include "lobby/goods/goods_look.h"

#include "app/content/content_collection.h"
#include "app/content/sprite_manager.h"
#include "app/tools/models.h"
#include "coreobjects/global_string.h"
#include "coreobjects/records/chests.h"
#include "coreobjects/records/outfits.h"
#include "coreobjects/records/small_tables.h"
#include "datacenters/action_points.h"
#include "datacenters/data_center.h"
#include "datacenters/items.h"
#include "datacenters/player_progress.h"
#include "engine/core/assets/templates.h"
#include "kit/localization.h"

using CoreObjects::EResourcesType;

static std::int64_t CurrencyNameID(EResourcesType type)
{
    constexpr int TicketsText = 1600008000;
    switch (type) {
    case EResourcesType::Resource:
        return KSGlobalString::GOLD;
    case EResourcesType::Stone:
        return KSGlobalString::STONE;
    case EResourcesType::Ticket:
        return TicketsText;
    case EResourcesType::ActionPoint:
        return KSGlobalString::AP;
    }
    return 0;
}

GoodsLook GoodsLook::Of(const CoreID& id)
{
    using KSSpriteManager::GetSprite;
    const auto text = [](std::int64_t textID) { return WLLocalization::Get(textID); };
    if (const auto* const card = ResolveID<CoreObjects::Card>(id))
        return {WLAssets::GetCard(id.ID).largeImage, text(card->Name().First().ID), card->Rarity()};
    if (const auto* const item = ResolveID<CoreObjects::Item>(id))
        return {WLAssets::GetMaterial(id.ID).LargeIcon, text(item->Name().First().ID), item->MaterialRarity()};
    if (const auto* const currency = ResolveID<CoreObjects::Resources>(id))
        return {GetSprite(currency->Icon()), text(CurrencyNameID(currency->Type()))};
    if (const auto* const chest = ResolveID<CoreObjects::ChestConfig>(id))
        return {KSGameTools::Chest2Sprite(chest->Type()), text(chest->NameID())};
    if (const auto* const lure = ResolveID<CoreObjects::Lure>(id))
        return {GetSprite(lure->Icon()), text(lure->Name().First().ID), lure->Rarity()};
    if (const auto* const outfit = ResolveID<CoreObjects::OutfitItem>(id))
        return {GetSprite(outfit->Prefab()), text(outfit->NameID())};
    return {};
}

HeldCard OwnCard(std::int64_t card) { return {DataCenter::Account(), card}; }

std::int64_t CountHeld(const CoreID& id)
{
    const CoreObjects::Account& account = DataCenter::Account();
    if (const auto* const currency = ResolveID<CoreObjects::Resources>(id)) {
        switch (currency->Type()) {
        case EResourcesType::Resource:
            return account.Gold();
        case EResourcesType::Stone:
            return account.Diamond();
        case EResourcesType::Ticket:
            return account.Tickets();
        case EResourcesType::ActionPoint:
            return ActionPoints::At(account, DataCenter::Outside.UtcSeconds());
        }
    }
    if (ResolveID<CoreObjects::Card>(id))
        return HeldCard(account, id.ID).Copies();
    if (ResolveID<CoreObjects::Lure>(id))
        return KSGameTools::NumberOfScannerObtained(account, id.ID);
    return ResolveID<CoreObjects::Item>(id) ? KSItemDataCenter::CountHeld(account, id.ID) : 0;
}

Color RarityFrameColor(int rarity)
{
    constexpr std::string_view Names[] = {"well", "common", "rare", "epic", "legendary", "constellation"};
    return Theme::Current()->FindColor(Names[rarity > 0 && rarity < std::ssize(Names) ? rarity : 0]).value_or(Color());
}

int RarityTagID(int rarity)
{
    using namespace KSGlobalString;
    constexpr int Texts[] = {0,
                             CARD_RARITY_COMMON,
                             CARD_RARITY_RARE,
                             CARD_RARITY_EPIC,
                             CARD_RARITY_LENGENDARY,
                             CARD_RARITY_CONSTELLATION_LENGENDS};
    return rarity > 0 && rarity < std::ssize(Texts) ? Texts[rarity] : 0;
}
