// The cells of the stalls. Their templates (shop/cells) have an OfferView on the same object, which draws the offer.
#pragma once

#include "lobby/goods/countdown.h"
#include "shop/stalls/offer_view.h"

class UIShopItem : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Buy", &UIShopItem::m_Buy);
        type.Method("Click", &UIShopItem::Click);
    }

    virtual void Assign(const ShopOffer& offer, std::function<void()> onClick);
    void Click();

private:
    Ref<Button> m_Buy; // Disabled once the offer is sold out.
    std::function<void()> m_OnClick;
};

// Its states: waiting, counting down, claimable, claimed.
class UIShopItemFreeChest final : public UIShopItem
{
public:
    static void Describe(auto& type)
    {
        UIShopItem::Describe(type);
        type.Field("Standby", &UIShopItemFreeChest::m_StandbyObj);
        type.Field("CanBuy", &UIShopItemFreeChest::m_CanBuyObj);
        type.Field("Finish", &UIShopItemFreeChest::m_FinishObj);
        type.Field("Countdown", &UIShopItemFreeChest::m_Countdown);
        type.Method("BecomeReady", &UIShopItemFreeChest::BecomeReady);
    }

    void Assign(const ShopOffer& offer, std::function<void()> onClick) override;
    EFreeChestStatus Status() const { return m_Status; }
    void BecomeReady() { Show(EFreeChestStatus::CanBuy); }

private:
    void Show(EFreeChestStatus status);

    Ref<SceneObject> m_StandbyObj, m_CanBuyObj, m_FinishObj;
    Ref<UICountdown> m_Countdown;
    EFreeChestStatus m_Status = EFreeChestStatus::Standby;
};
