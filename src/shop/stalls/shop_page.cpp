#include "shop/stalls/shop_page.h"

#include "app/badges/special_offers.h"
#include "app/web/deep_link.h"
#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "lobby/goods/shop_requests.h"
#include "lobby/lobby.h"
#include "shop/stalls/slot_stalls.h"
#include "shop/stalls/stall_kinds.h"
#include "ui/windows/message_box.h"

REGISTER_COMPONENT(UIShop, "Shop");

void UIShop::OnCreate()
{
    Instance = *this;
    for (UIShopStall* const stall : Object().GetInChildren<UIShopStall>(true))
        m_StallList.emplace_back(*stall);
    LobbyShop::OnShopLists.Add(*this, [this] { Assign(true); });
    LobbyShop::OnPurchasing.Add(*this, [this](bool isBusy) { SetActive(m_LoadScreen, isBusy); });
    LobbyShop::OnNetBuyShopItem.Add(
        *this, [this](EShopType type, std::int64_t id, int num) { OnNetBuyShopItem(type, id, num); });
    WLDeepLink::AddPage("page-shop", *this, [this] { UILobby::Instance->GotoPage(*this); });
    WLDeepLink::AddPage("page-shop-stone", *this, [this] { Drag2Stone(); });
    WLDeepLink::AddPage("page-shop-gold", *this, [this] { Drag2Gold(); });
}

// Assigning

void UIShop::Assign(bool init)
{
    for (const bool slotStalls : {false, true}) // Slots show the offers of other stalls.
        for (const auto& stall : m_StallList)
            if ((dynamic_cast<UIShopSlotStall*>(stall.Get()) != nullptr) == slotStalls)
                stall->Assign();
    UpdateSpecialPackNotification();
    if (!init)
        return;
    OrderSingleBanners();
    if (m_MainBanner)
        m_MainBanner->Assign();
    KESTOVA::Coroutines::CoroutineManager::Start(m_Countdown, Countdown());
}

void UIShop::OrderSingleBanners()
{
    std::vector<UIShopStall*> banners;
    for (UIShopStall* const banner : Object().GetInChildren<UIShopStallBannerOne>())
        if (banner->Config())
            banners.push_back(banner);
    if (banners.empty())
        return;
    std::size_t place = banners.front()->Object().SiblingIndex();
    std::ranges::stable_sort(banners, {}, [](const UIShopStall* banner) { return banner->Config()->Order(); });
    for (UIShopStall* const banner : banners)
        banner->Object().SiblingIndex(place++);
}

// Prices and stock refresh with the records, but only while they are visible.
void UIShop::OnLateUpdate()
{
    if (m_IsCurrentPage && m_Records.Changed())
        Assign(false);
}

void UIShop::OnPageEnter()
{
    m_IsCurrentPage = true;
    WLNotification::FixedDoStallCard(); // Offers that the periodic check hasn't noted yet count as seen, too.
    WLNotification::FixedCancelStallCardNotification();
    for (const auto& stall : m_StallList)
        stall->OnPageEnter();
    if (!m_Countdown) // The last refresh has failed.
        KESTOVA::Coroutines::CoroutineManager::Start(m_Countdown, Countdown());
}

void UIShop::OnPageLeave()
{
    m_IsCurrentPage = false;
    CloseConfirm(); // Elsewhere the same window may show a scanner that the player owns.
}

std::optional<std::int64_t> UIShop::RefreshTime() const
{
    const UIShopStall* const cards = GetStore(EShopType::Card);
    return cards ? cards->RefreshTime() : std::nullopt;
}

Routine UIShop::Countdown()
{
    do
        co_await RealSeconds(1);
    while (!RefreshTime() || DataCenter::Outside.UtcSeconds() < *RefreshTime());
    OnGUIClickShopRefresh();
}

void UIShop::OnGUIClickShopRefresh()
{
    CloseConfirm();
    LobbyShop::GetShops(EShopType::All);
}

// Buying

void UIShop::ShowConfirm(std::string_view window, const ShopOffer& offer)
{
    CloseConfirm();
    m_Confirm = UIWindowManager::LoadWindow<UIShopConfirm>(window);
    if (m_Confirm)
        m_Confirm->Show(offer);
}

void UIShop::Buy(const ShopOffer& offer)
{
    constexpr int NotReadyText = 1500600020;
    if (offer.Status() != EFreeChestStatus::CanBuy)
        return PopHint(WLLocalization::Get(NotReadyText));
    const std::optional<Price> price = offer.PriceOf();
    if (!price)
        return;
    if (price->IsAffordable())
        return LobbyShop::BuyShop(offer.Article.Stall, offer.Article.ID, 1);
    const bool isGold = price->Currency == Currency::Gold;
    PopHint(WLLocalization::Get(isGold ? KSGlobalString::SHOP_BUY_FAIL_3 : KSGlobalString::SHOP_BUY_FAIL_2));
    Drag2StallType(isGold ? EShopType::Resource : EShopType::Stone);
}

void UIShop::CloseConfirm()
{
    if (m_Confirm)
        m_Confirm->Close();
    m_Confirm = nullptr;
}

void UIShop::OnNetBuyShopItem(EShopType type, std::int64_t id, int num)
{
    UIShopStall* const stall = GetStore(type);
    if (!stall)
        return;
    Assign(false);
    const auto offer = std::ranges::find(stall->Offers(), id, [](const ShopOffer& each) { return each.Article.ID; });
    if (offer == stall->Offers().end())
        return CloseConfirm();
    if (m_Confirm && m_Confirm->isShown())
        m_Confirm->OnNetBuyShopItem(*offer);
    stall->OnNetBuyShopItem(*offer, num);
    if (IsSlotSource(type))
        LobbyShop::GetShops(type);
}

void UIShop::PopHint(std::string_view text) { UIMessage::Instance->PopHint(text, 2); }

void UIShop::Drag2StallType(EShopType type)
{
    constexpr float SmoothTime = 0.15f;
    const UIShopStall* stall = GetStore(type);
    if (!stall)
        return;
    for (const UIShopSlotStall* const slots : Object().GetInChildren<UIShopSlotStall>())
        if (slots->ShowsOffersOf(type))
            stall = slots;
    UILobby::Instance->GotoPage(*this);
    CloseConfirm();
    m_MainBanner->TurnTo(stall->Object());
    m_ScrollAnimator->AnimateVerticalTo(*RectTransform::Of(stall->Object()), SmoothTime);
}

// Queries

UIShopStall* UIShop::GetStore(EShopType type) const
{
    const auto found = std::ranges::find(m_StallList, type, [](const auto& stall) { return stall->ShopType(); });
    return found == m_StallList.end() ? nullptr : found->Get();
}

std::string UIShop::GetStoreCost(EShopType type) const
{
    const UIShopStall* const stall = GetStore(type);
    return stall && stall->Offers().size() == 1 ? stall->Offers().front().CostText() : "";
}

bool UIShop::IsStallAvailableForVendingByShopType(EShopType type) const
{
    const UIShopStall* const stall = GetStore(type);
    if (!stall || !stall->Object().Active() || stall->Offers().empty())
        return false;
    const bool hasEnded = stall->RefreshTime() && *stall->RefreshTime() <= DataCenter::Outside.UtcSeconds();
    return !ShopTypes::IsGrid(type) || (!stall->Offers().front().IsSoldOut() && !hasEnded);
}

bool UIShop::IsSlotSource(EShopType type) const
{
    return std::ranges::any_of(m_StallList, [type](const auto& stall) {
        const auto* const slots = dynamic_cast<const UIShopSlotStall*>(stall.Get());
        return slots && slots->ShowsOffersOf(type);
    });
}

std::vector<UIShopStall*> UIShop::GetSpecialOffer() const
{
    std::vector<UIShopStall*> offers;
    for (const auto& stall : m_StallList)
        if (stall->Object().Active() && stall->RefreshTime() && stall->Config() && !IsSlotSource(stall->ShopType()))
            offers.push_back(stall.Get());
    return offers;
}

void UIShop::UpdateSpecialPackNotification()
{
    SetActive(m_SpecialPackBadge, std::ranges::any_of(GetSpecialOffer(), ShopTypes::IsBanner, &UIShopStall::ShopType));
}
