// The dialogs that confirm a purchase. Most differ only in their templates, whose OfferView draws the offer.
#pragma once

#include "shop/stalls/offer_view.h"
#include "ui/windows/animated_window.h"

// The windows' names.
namespace ShopConfirm {

constexpr std::string_view Ok = "SHOP_CONFIRM_OK";                  // An icon for each of the goods.
constexpr std::string_view Common = "SHOP_CONFIRM_COMMON";          // An icon and an amount.
constexpr std::string_view Chest = "SHOP_CONFIRM_CHEST";            // All that a chest may hold.
constexpr std::string_view ChestOffer = "SHOP_CONFIRM_CHEST_OFFER"; // A chest's guaranteed contents.
constexpr std::string_view Card = "SHOP_CONFIRM_CARD";
constexpr std::string_view Material = "SHOP_CONFIRM_MATERIAL";
constexpr std::string_view Lure = "SHOP_CONFIRM_LURE";

} // namespace ShopConfirm

class UIShopConfirm : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Question", &UIShopConfirm::m_Question);
        type.Method("Buy", &UIShopConfirm::OnGUIClickBuy);
    }

    void Show(const ShopOffer& offer);
    virtual void OnGUIClickBuy();
    virtual void OnNetBuyShopItem(const ShopOffer&) { Close(); } // Gets the offer's state after the purchase.

protected:
    virtual void Assign(const ShopOffer& offer);
    const ShopOffer& Offer() const { return Object().Get<UIOfferView>()->Offer(); }

private:
    Ref<Label> m_Question; // "Buy …?"
};

// Copies of a card or a material: one, or all that are left. It stays open while there are more.
class UIShopConfirmCard final : public UIShopConfirm
{
public:
    static void Describe(auto& type)
    {
        UIShopConfirm::Describe(type);
        type.Field("OneCaption", &UIShopConfirmCard::m_Buy1Label);
        type.Field("AllCaption", &UIShopConfirmCard::m_Buy50Label);
        type.Field("AllPrice", &UIShopConfirmCard::m_Price50);
        type.Field("ClassIcon", &UIShopConfirmCard::m_ClassIcon);
        type.Field("ClassName", &UIShopConfirmCard::m_ClassLabel);
        type.Method("BuyAll", &UIShopConfirmCard::OnGUIClickBuy50);
        type.Method("ShowCardInfo", &UIShopConfirmCard::OnGUIShowCardInfo);
    }

    void OnGUIClickBuy() override { Buy(1); }
    void OnGUIClickBuy50() { Buy(Offer().Article.Left().value_or(0)); }
    void OnGUIShowCardInfo();
    void OnNetBuyShopItem(const ShopOffer& offer) override;

private:
    void Assign(const ShopOffer& offer) override;
    void Buy(int count);

    Ref<Label> m_Buy1Label, m_Buy50Label, m_ClassLabel;
    Ref<UIPrice> m_Price50;
    Ref<Image> m_ClassIcon;
};
