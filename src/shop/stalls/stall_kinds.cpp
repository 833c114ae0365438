#include "shop/stalls/stall_kinds.h"

#include "app/analytics/analytics.h"
#include "app/badges/badge_counts.h"
#include "app/content/sprite_manager.h"
#include "app/tools/chest_texts.h"
#include "base/format.h"
#include "base/numbers.h"
#include "cards/card_requests.h"
#include "coreobjects/global_string.h"
#include "datacenters/activities.h"
#include "datacenters/data_center.h"
#include "datacenters/items.h"
#include "datacenters/json_text.h"
#include "engine/animation/tween.h"
#include "engine/services/stored_settings.h"
#include "kit/event_bus.h"
#include "kit/guide_flags.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "kit/user_data.h"
#include "lobby/lobby.h"
#include "shop/confirm/confirm_purchase.h"

REGISTER_COMPONENT(UIShopStallGold, "StallGold");
REGISTER_COMPONENT(UIShopStallStone, "StallStone");
REGISTER_COMPONENT(UIShopStallAP, "StallAP");
REGISTER_COMPONENT(UIShopStallChest, "StallChest");
REGISTER_COMPONENT(UIShopStallCommon, "StallCommon");
REGISTER_COMPONENT(UIShopStallPack3, "StallPack3");
REGISTER_COMPONENT(UIShopStallCard, "StallCard");
REGISTER_COMPONENT(UIShopStallAlien, "StallAlien");
REGISTER_COMPONENT(UIShopStallMaterial, "StallMaterial");
REGISTER_COMPONENT(UIShopStallChestOffer, "StallChestOffer");
REGISTER_COMPONENT(UIShopStallArenaPack, "StallArenaPack");
REGISTER_COMPONENT(UIShopStallFreeChest, "StallFreeChest");
REGISTER_COMPONENT(UIShopStallZodiac, "StallZodiac");
REGISTER_COMPONENT(UIShopStallOneGrid, "StallOneGrid");
REGISTER_COMPONENT(UIShopStallTwoGrid, "StallTwoGrid");
REGISTER_COMPONENT(UIShopStallThreeGrid, "StallThreeGrid");
REGISTER_COMPONENT(UIShopStallBanner, "StallBanner");
REGISTER_COMPONENT(UIShopStallBannerOne, "StallBannerOne");
REGISTER_COMPONENT(UIShopStallBannerOne_Combination, "StallCombinationSource");
REGISTER_COMPONENT(UIShopStallBannerOne_LureCombination, "StallLureSource");

namespace {

namespace StallText = KSGlobalString;
using SoldOutLook = StallKind::SoldOutLook;

constexpr int FreeChestCountdownText = 1400052;
constexpr std::string_view LureTutorial = "ScannerTutorialPurchase";

std::string ZodiacSetting(std::string_view key)
{
    const auto zodiac = KSZodiacActivityDataCenter::GetZodiacData(DataCenter::Outside.UtcSeconds());
    return zodiac ? JsonText(zodiac->ShopPrefab)[key].Text() : "";
}

bool ZodiacFromChest(const ShopOffer& offer)
{
    return !offer.Packs.Material && offer.Packs.Chest && KSGameTools::IsZodiacChip(*offer.Packs.Chest);
}

} // namespace

// The kinds

UIShopStallGold::UIShopStallGold()
    : UIShopStall({.Confirm = ShopConfirm::Common, .BoughtText = StallText::SHOP_COMMON_3})
{
}

UIShopStallStone::UIShopStallStone()
    : UIShopStall({.Confirm = ShopConfirm::Common, .BoughtText = StallText::SHOP_COMMON_2})
{
}

UIShopStallAP::UIShopStallAP() : UIShopStall({.Confirm = ShopConfirm::Common, .BoughtText = StallText::SHOP_COMMON_5})
{
}

UIShopStallChest::UIShopStallChest() : UIShopStall({.Confirm = ShopConfirm::Chest}) {}

UIShopStallPack3::UIShopStallPack3() : UIShopStall({.Confirm = ShopConfirm::Ok}) {}

UIShopStallCopies::UIShopStallCopies(int countdownText, std::string_view confirm, int badge)
    : UIShopStall({.CountdownText = countdownText,
                   .Confirm = confirm,
                   .BoughtText = StallText::SHOP_GOT_ITEM_2,
                   .BoughtBadges = badge | WLNotification::Achievement | WLNotification::Newbie})
{
}

UIShopStallCard::UIShopStallCard()
    : UIShopStallCopies(StallText::SHOP_CARD_COUTNDOWN_ID, ShopConfirm::Card, WLNotification::LeveUpCard)
{
}

UIShopStallMaterial::UIShopStallMaterial()
    : UIShopStallCopies(StallText::SHOP_MATERIAL_COUTNDOWN_ID, ShopConfirm::Material, WLNotification::Material)
{
}

UIShopStallChestOffer::UIShopStallChestOffer()
    : UIShopStall({.CountdownText = StallText::SHOP_CHEST_OFFER_COUTNDOWN_ID,
                   .Confirm = ShopConfirm::ChestOffer,
                   .FirstOnly = true,
                   .ArtDelay = 0})
{
}

UIShopStallArenaPack::UIShopStallArenaPack()
    : UIShopStall({.CountdownText = StallText::SHOP_ARENA_PACK_COUTNDOWN_ID,
                   .Confirm = ShopConfirm::Ok,
                   .FirstOnly = true,
                   .ArtDelay = 0})
{
}

UIShopStallFreeChest::UIShopStallFreeChest() : UIShopStall({.CountdownText = FreeChestCountdownText}) {}

UIShopStallZodiac::UIShopStallZodiac()
    : UIShopStall({.CountdownText = StallText::SHOP_ZODIAC_COUTNDOWN_ID, .FirstOnly = true, .ArtDelay = 3})
{
}

UIShopStallOneGrid::UIShopStallOneGrid()
    : UIShopStall({.CountdownText = StallText::SHOP_ONE_GRID_COUTNDOWN_ID,
                   .Confirm = ShopConfirm::ChestOffer,
                   .FirstOnly = true,
                   .ArtDelay = 0})
{
}

UIShopStallTwoGrid::UIShopStallTwoGrid()
    : UIShopStall({.CountdownText = StallText::SHOP_TWO_GRID_COUTNDOWN_ID,
                   .Confirm = ShopConfirm::Common,
                   .SoldOut = SoldOutLook::HideCells,
                   .BoughtText = StallText::SHOP_GOT_ITEM_2,
                   .ArtDelay = 0})
{
}

UIShopStallThreeGrid::UIShopStallThreeGrid()
    : UIShopStall(
          {.CountdownText = StallText::SHOP_THREE_GRID_COUTNDOWN_ID, .SoldOut = SoldOutLook::HideCells, .ArtDelay = 0})
{
}

UIShopStallBanner::UIShopStallBanner()
    : UIShopStall({.CountdownText = StallText::SHOP_BANNER_ONE_COUTNDOWN_ID,
                   .Confirm = ShopConfirm::Ok,
                   .FirstOnly = true,
                   .BoughtText = StallText::SHOP_GOT_ITEM_2,
                   .ArtDelay = 3})
{
}

UIShopStallBannerOne::UIShopStallBannerOne()
    : UIShopStall({.CountdownText = StallText::SHOP_BANNER_ONE_COUTNDOWN_ID,
                   .FirstOnly = true,
                   .SoldOut = SoldOutLook::HideStall,
                   .BoughtText = StallText::SHOP_GOT_ITEM_2,
                   .ArtDelay = 2})
{
}

UIShopStallBannerOne_Combination::UIShopStallBannerOne_Combination()
    : UIShopStall({.Confirm = ShopConfirm::Chest, .FirstOnly = true, .SoldOut = SoldOutLook::HideStall})
{
}

UIShopStallBannerOne_LureCombination::UIShopStallBannerOne_LureCombination()
    : UIShopStall({.Confirm = ShopConfirm::Lure,
                   .FirstOnly = true,
                   .SoldOut = SoldOutLook::HideStall,
                   .BoughtText = StallText::SHOP_GOT_ITEM_2})
{
}

// Per-kind behaviour

bool UIShopStallStone::Assign()
{
    SetActive(m_DescKR, WLLocalization::Locale() == "ko_kr");
    return UIShopStall::Assign();
}

void UIShopStallAP::OnNetBuyShopItem(const ShopOffer& offer, int num)
{
    UILobby::Instance->UserPanel()->PlaySupply();
    UIShopStall::OnNetBuyShopItem(offer, num);
}

void UIShopStallCommon::OnGUIClickItem(std::size_t index)
{
    KSDeltaDNAHelper::Log_viewShopItem(m_Offers.at(index).Article.ID);
}

void UIShopStallCopies::ReadOffers()
{
    UIShopStall::ReadOffers();
    std::ranges::stable_sort(m_Offers, {},
                             [](const ShopOffer& offer) { return GoodsLook::Of(offer.Parts().front().ID).Rarity; });
}

void UIShopStallCard::OnPageEnter()
{
    if (std::exchange(m_WasEntered, true))
        return;
    float seconds = 0.4f;
    for (UIShopItem* const cell : Object().GetInChildren<UIShopItem>()) {
        cell->Object().Scale({0, 1, 1});
        Tween(cell->Object()).To("scale.x", 1, seconds += 0.15f, Ease::OutBack);
    }
}

Routine UIShopStallFreeChest::CoUpdateFreeTag()
{
    while (true) {
        co_await Seconds(1);
        const auto cells = Object().GetInChildren<UIShopItemFreeChest>();
        SetActive(m_FreeTag, std::ranges::count(cells, EFreeChestStatus::CanBuy, &UIShopItemFreeChest::Status) > 0);
    }
}

void UIShopStallZodiac::ReadOffers()
{
    UIShopStall::ReadOffers();
    SetActive(m_ZodiacIcon, !ArtName().empty());
    if (!ArtName().empty())
        SetSprite(m_ZodiacIcon, KSSpriteManager::GetSprite(ArtName() + "_ICON"));
}

std::string UIShopStallZodiac::Title() const
{
    const auto text = Numbers::ParseInt64(ZodiacSetting("Title"));
    return text ? WLLocalization::Get(*text) : "";
}

std::string UIShopStallZodiac::ArtName() const { return ZodiacSetting("Zodiac"); }

std::string_view UIShopStallZodiac::ConfirmFor(const ShopOffer& offer) const
{
    return ZodiacFromChest(offer) ? ShopConfirm::ChestOffer : ShopConfirm::Common;
}

void UIShopStallZodiac::OnNetBuyShopItem(const ShopOffer& offer, int num)
{
    UIShopStall::OnNetBuyShopItem(offer, num);
    const auto* const held = KSItemDataCenter::GetHoldItem(DataCenter::Account(), offer.Packs.Material.value_or(0));
    if (held)
        ShowZodiacScrapWindow(*held);
}

std::string_view UIShopStallThreeGrid::ConfirmFor(const ShopOffer& offer) const
{
    return offer.IsFree() ? "" : ShopConfirm::Ok;
}

// The guide takes over the first purchase of a lure.
void UIShopStallBannerOne_LureCombination::OnGUIClickItem(std::size_t index)
{
    const bool isGuided =
        !GuideFlags::IsClosed(LureTutorial) && KSGameData.GetData<int>(KSGlobalDefine::SAVEKEY_FIRST_LURE_BUY) == 0;
    if (isGuided && !m_Offers.empty() && !SoldOut())
        KSEventManager::SendEvent(EGameEvent::LURE_BUY);
    else
        UIShopStall::OnGUIClickItem(index);
}

void UIShopStallBannerOne_LureCombination::OnNetBuyShopItem(const ShopOffer& offer, int num)
{
    UIShopStall::OnNetBuyShopItem(offer, num);
    const auto* const lure = CoreObjects::Lure::Resolve(offer.Packs.Lure.value_or(0));
    if (!lure)
        return;
    if (!GuideFlags::IsClosed(LureTutorial)) {
        StoredSettings::SetText(GuideFlags::SettingOf(KSGlobalDefine::SAVEKEY_FIRST_LURE_BUY_BACKPACK_PATH),
                                Format("LURE_BACKPACK_UI/List/{0}", lure->SerialNumber()));
        StoredSettings::SetInt(GuideFlags::SettingOf(KSGlobalDefine::SAVEKEY_FIRST_LURE_ID), lure->SerialNumber());
    }
    KSDeltaDNAHelper::Log_collect(*lure, eKS_Log_ConsumableFlowSource::shopItem);
}
