#include "shop/confirm/confirm_purchase.h"

#include "app/analytics/analytics.h"
#include "app/content/sprite_manager.h"
#include "app/tools/card_labels.h"
#include "app/tools/number_text.h"
#include "base/format.h"
#include "coreobjects/global_string.h"
#include "kit/localization.h"
#include "lobby/goods/goods_windows.h"
#include "lobby/goods/shop_requests.h"
#include "lobby/lobby_links.h"
#include "shop/rewards/flying_icon.h"
#include "shop/stalls/shop_page.h"

REGISTER_COMPONENT(UIShopConfirm, "ShopConfirm");
REGISTER_COMPONENT(UIShopConfirmCard, "ShopConfirmCard");

void UIShopConfirm::Show(const ShopOffer& offer)
{
    UIGenericWindow::Show();
    Assign(offer);
}

void UIShopConfirm::Assign(const ShopOffer& offer)
{
    Object().Get<UIOfferView>()->Assign(offer);
    SetText(m_TitleText, offer.Name());
    SetText(m_Question, Format(WLLocalization::Get(KSGlobalString::SHOP_COMMON_1), offer.Name()));
}

void UIShopConfirm::OnGUIClickBuy() { UIShop::Instance->Buy(Offer()); }

// Copies

void UIShopConfirmCard::Assign(const ShopOffer& offer)
{
    constexpr int BuyText = 1600012016, BuyAllText = 1001342;
    UIShopConfirm::Assign(offer);
    const int inStock = offer.Article.Left().value_or(0);
    const auto caption = [](int text, int count) {
        return WLLocalization::Get(text) + ' ' + KSGameTools::AmountText(count);
    };
    SetText(m_Buy1Label, caption(BuyText, 1));
    SetText(m_Buy50Label, caption(BuyAllText, inStock));
    offer.ShowPrice(*m_Price50, inStock);
    if (const auto* const card = CoreObjects::Card::Resolve(offer.Packs.Card.value_or(0))) {
        SetSprite(m_ClassIcon, KSSpriteManager::GetSprite(card->Icon()));
        SetText(m_ClassLabel, WLLocalization::Get(KSGameTools::GetCardClassStringID(card->SerialNumber())));
    }
}

void UIShopConfirmCard::Buy(int count)
{
    const std::optional<Price> price = Offer().PriceOf(count);
    if (!price)
        return;
    if (price->Currency == Currency::Stones && !price->IsAffordable())
        LobbyLinks::OpenStall(CoreObjects::EResourcesType::Stone);
    else if (price->AffordOrOffer())
        LobbyShop::BuyShop(Offer().Article.Stall, Offer().Article.ID, count);
}

void UIShopConfirmCard::OnGUIShowCardInfo()
{
    if (Offer().Packs.Card)
        ShowCardInfo({.Card = *Offer().Packs.Card, .Swipe = false});
}

void UIShopConfirmCard::OnNetBuyShopItem(const ShopOffer& offer)
{
    if (const auto* const card = CoreObjects::Card::Resolve(offer.Packs.Card.value_or(0))) {
        KSDeltaDNAHelper::Log_collect(*card, eKS_Log_ConsumableFlowSource::shopItem);
        DoFlyingIconVFX(offer.Picture(), eFlyingIconVFX::Card);
    } else if (const auto* const item = CoreObjects::Item::Resolve(offer.Packs.Material.value_or(0))) {
        KSDeltaDNAHelper::Log_collect(*item, eKS_Log_ConsumableFlowSource::shopItem);
    }
    if (offer.IsSoldOut())
        Close();
    else
        Assign(offer);
}
