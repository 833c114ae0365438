// The lobby's shop page, template shop/page. It assigns its stalls, fetches new lists when the day's expire, opens the
// confirmations, and answers queries about the stalls.
#pragma once

#include "net/client/record_watch.h"
#include "shop/confirm/confirm_purchase.h"
#include "shop/stalls/shop_banner.h"
#include "shop/stalls/stall.h"
#include "ui/scroll_rect_animator.h"

class UIShop final : public Component, public IPagedHandler
{
public:
    using EShopType = CoreObjects::EShopType;

    static void Describe(auto& type)
    {
        type.Field("Scroll", &UIShop::m_ScrollAnimator);
        type.Field("MainBanner", &UIShop::m_MainBanner);
        type.Field("LoadScreen", &UIShop::m_LoadScreen);
        type.Field("SpecialPackBadge", &UIShop::m_SpecialPackBadge);
        type.Method("Refresh", &UIShop::OnGUIClickShopRefresh);
    }

    static inline Ref<UIShop> Instance;

    // With init, after new lists, it also orders the banners and restarts the countdown.
    void Assign(bool init);
    std::optional<std::int64_t> RefreshTime() const; // The card stall's.
    void OnGUIClickShopRefresh();

    // These switch to the page and scroll to a stall, if there is one of the type.
    void Drag2StallType(EShopType type);
    template <class Stall> void Drag2StallType() // By its class, for guides.
    {
        if (const auto stalls = Object().GetInChildren<Stall>(true); !stalls.empty())
            Drag2StallType(stalls.front()->ShopType());
    }
    void Drag2Stone() { Drag2StallType(EShopType::Stone); }
    void Drag2Gold() { Drag2StallType(EShopType::Resource); }
    void Drag2AP() { Drag2StallType(EShopType::AP); }
    void Drag2Banner1() { Drag2StallType(EShopType::Banner1); }

    UIShopStall* GetStore(EShopType type) const;
    std::string GetStoreCost(EShopType type) const; // Empty unless the stall has exactly one offer.
    bool IsStallAvailableForVendingByShopType(EShopType type) const;
    // The visible stalls with an end time, except the sources of slots.
    std::vector<UIShopStall*> GetSpecialOffer() const;

    void ShowConfirm(std::string_view window, const ShopOffer& offer);
    // Sends the purchase. A player who can't pay is told what is short, and led to its stall.
    void Buy(const ShopOffer& offer);
    static void PopHint(std::string_view text);

    void OnPageEnter() override;
    void OnPageLeave() override;
    void OnCreate() override;
    void OnLateUpdate() override;

private:
    void OrderSingleBanners();
    void UpdateSpecialPackNotification();
    void OnNetBuyShopItem(EShopType type, std::int64_t id, int num);
    bool IsSlotSource(EShopType type) const;
    void CloseConfirm();
    Routine Countdown();

    Ref<ScrollRectAnimator> m_ScrollAnimator;
    Ref<UIShopMainBanner> m_MainBanner;
    Ref<SceneObject> m_LoadScreen, m_SpecialPackBadge;
    std::vector<Ref<UIShopStall>> m_StallList;
    Ref<UIShopConfirm> m_Confirm; // The last one shown.
    RecordWatch m_Records;
    bool m_IsCurrentPage = false;
    KSObjectCoroutine m_Countdown{*this};
};
