// Describes a lure, and offers to buy it or to use one that the player owns.
#pragma once

#include "lobby/goods/goods_windows.h"
#include "shop/confirm/confirm_purchase.h"

class UIShopConfirmLure final : public UIShopConfirm, public IUseLureWindow
{
public:
    static void Describe(auto& type)
    {
        UIShopConfirm::Describe(type);
        type.Field("Image", &UIShopConfirmLure::m_Image);
        type.Field("Description", &UIShopConfirmLure::m_Description);
        type.Field("Duration", &UIShopConfirmLure::m_Duration);
        type.Field("Aliens", &UIShopConfirmLure::m_TotalAliens);
        type.Field("Rarities", &UIShopConfirmLure::m_AlienRarity);
        type.Field("Guaranteed", &UIShopConfirmLure::m_Guaranteed);
        type.Field("Types", &UIShopConfirmLure::m_TypeIcons);
        type.Field("BuyButton", &UIShopConfirmLure::m_BuyButton);
        type.Field("UseButton", &UIShopConfirmLure::m_UseButton);
        type.Method("Use", &UIShopConfirmLure::OnGUIClickUse);
    }

    void ShowOwned(std::int64_t lureEntity, std::int64_t lure, std::function<void()> use) override;
    void OnGUIClickUse() { StartTask(CoUse()); }
    void OnNetBuyShopItem(const ShopOffer& offer) override;

private:
    void Assign(const ShopOffer& offer) override;
    void ShowLure(std::int64_t serial, bool isOwned);
    Routine CoUse();

    Ref<Image> m_Image;
    Ref<Label> m_Description, m_Duration, m_TotalAliens, m_AlienRarity, m_Guaranteed;
    Ref<SceneObject> m_TypeIcons; // A child for each subtype, in their order.
    Ref<Button> m_BuyButton, m_UseButton;
    std::function<void()> m_Use;
};
