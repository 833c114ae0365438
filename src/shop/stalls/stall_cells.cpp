#include "shop/stalls/stall_cells.h"

REGISTER_COMPONENT(UIShopItem, "ShopItem");
REGISTER_COMPONENT(UIShopItemFreeChest, "ShopItemFreeChest");

void UIShopItem::Assign(const ShopOffer& offer, std::function<void()> onClick)
{
    m_OnClick = std::move(onClick);
    Object().Get<UIOfferView>()->Assign(offer);
    if (m_Buy)
        m_Buy->Interactable(!offer.IsSoldOut());
}

void UIShopItem::Click()
{
    // A copy, since the click may reassign this cell.
    if (const std::function<void()> onClick = m_OnClick)
        onClick();
}

void UIShopItemFreeChest::Assign(const ShopOffer& offer, std::function<void()> onClick)
{
    UIShopItem::Assign(offer, std::move(onClick));
    Show(offer.Status());
    if (m_Status == EFreeChestStatus::Countdown && offer.FinishTimeStamp > 0) {
        SetActive(m_Countdown, true);
        m_Countdown->RunUntil(offer.FinishTimeStamp);
    }
}

void UIShopItemFreeChest::Show(EFreeChestStatus status)
{
    m_Status = status;
    SetActive(m_StandbyObj, status == EFreeChestStatus::Standby || status == EFreeChestStatus::Countdown);
    SetActive(m_CanBuyObj, status == EFreeChestStatus::CanBuy);
    SetActive(m_FinishObj, status == EFreeChestStatus::Finish);
    SetActive(m_Countdown, false);
}
