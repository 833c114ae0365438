// Advertises the offer of one stall, once a day at most, and sells it. An OfferView on the same object draws the goods.
#pragma once

#include "datacenters/shop/shop_articles.h"
#include "shop/promotions/promotion_window.h"

class UIInterstitial_AD_Window_Item final : public UIInterstitial_AD_Window_Base
{
public:
    static void Describe(auto& type)
    {
        UIInterstitial_AD_Window_Base::Describe(type);
        type.Field("Type", &UIInterstitial_AD_Window_Item::m_ShopType);
        type.Field("ForceShowByCache", &UIInterstitial_AD_Window_Item::m_IsUseCacheForceShow);
        type.Field("OnlyByCache", &UIInterstitial_AD_Window_Item::m_IsOnlyByCache);
        type.Field("Description", &UIInterstitial_AD_Window_Item::m_Description);
        type.Field("Countdown", &UIInterstitial_AD_Window_Item::m_Countdown);
        type.Field("Goods", &UIInterstitial_AD_Window_Item::m_ItemGroup);
        type.Field("Caption", &UIInterstitial_AD_Window_Item::m_OkText);
        type.Method("Submit", &UIInterstitial_AD_Window_Item::OnSubmitOK);
    }

    CoreObjects::EShopType ShopType() const { return m_ShopType; }
    bool IsAvailable() override;
    void Initial() override; // Shows it, or closes it when the stall has nothing to sell.
    void OnSubmitOK();

    static std::string FormatTimer(std::int64_t seconds); // "1 d 2:03:04"

    // Whether the stall's popup has been shown today. Nobody is reminded at once of an offer that he has just closed.
    static bool WasShownToday(CoreObjects::EShopType type);

    void OnUpdate() override;

private:
    CoreObjects::EShopType m_ShopType = CoreObjects::EShopType::All;
    bool m_IsUseCacheForceShow = false; // The flag "ShowInterstitialADByCache" lifts its daily limit once.
    bool m_IsOnlyByCache = false;       // Without that flag it comes up only from the banner.
    Ref<Label> m_Description, m_Countdown, m_OkText;
    Ref<SceneObject> m_ItemGroup;
    std::optional<std::int64_t> m_TargetTime; // The offer's end.
};
