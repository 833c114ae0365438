#include "shop/stalls/slot_stalls.h"

#include "base/format.h"
#include "base/log.h"
#include "coreobjects/global_string.h"
#include "engine/services/stored_settings.h"
#include "lobby/lobby.h"
#include "shop/stalls/shop_page.h"

REGISTER_COMPONENT(UIShopStallCombination, "StallCombination");
REGISTER_COMPONENT(UIShopStallLures, "StallLures");

UIShopSlotStall::UIShopSlotStall(int countdownText, std::string_view rememberedKey)
    : UIShopStall({.CountdownText = countdownText}), m_RememberedKey(rememberedKey)
{
}

UIShopStallCombination::UIShopStallCombination()
    : UIShopSlotStall(KSGlobalString::SHOP_COMBINATION_COUTNDOWN_ID, "COMBINATION_LAST_ITEM_ID_{0}")
{
}

UIShopStallLures::UIShopStallLures() : UIShopSlotStall(KSGlobalString::SHOP_LURES_COUTNDOWN_ID, "LURE_LAST_ITEM_ID_{0}")
{
}

void UIShopSlotStall::ReadOffers()
{
    UIShopStall::ReadOffers();
    m_RefreshTime = UIShop::Instance->RefreshTime();
    for (const Slot& slot : m_Slots)
        m_Offers.push_back(OfferOf(slot));
}

ShopOffer UIShopSlotStall::OfferOf(const Slot& slot) const
{
    const std::string key = Format(m_RememberedKey, ShopTypes::Name(slot.eShopType));
    const UIShopStall* const source = UIShop::Instance->GetStore(slot.eShopType);
    if (source && slot.BuyItemIndex < std::ssize(source->Offers())) {
        const ShopOffer& offer = source->Offers().at(slot.BuyItemIndex);
        StoredSettings::SetInt(key, offer.Article.ID);
        return offer;
    }
    std::int64_t last = StoredSettings::Int(key);
    if (!CoreObjects::ShopItem::Resolve(last)) {
        last = slot.DefaultItem;
        Log::Warning(Format("UIShopItem{0}::Assign()  Cant get lastItemID...use default ID=[{1}]",
                            ShopType() == EShopType::Lures ? "Lure" : "Combination", last));
    }
    return ShopOffer::FromList(slot.eShopType, WLShopItemGrid{last, 0});
}

void UIShopSlotStall::OnGUIClickItem(std::size_t index)
{
    const Slot& slot = m_Slots.at(index);
    if (UIShopStall* const source = UIShop::Instance->GetStore(slot.eShopType))
        source->OnGUIClickItem(slot.BuyItemIndex);
}

void UIShopStallLures::ShowLureInformation() { UILobby::Instance->DoWork(ShowWindow("ScannerSummaryWindow")); }
