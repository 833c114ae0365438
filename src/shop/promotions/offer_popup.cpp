#include "shop/promotions/offer_popup.h"

#include "base/dates.h"
#include "base/format.h"
#include "base/log.h"
#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "engine/services/device.h"
#include "kit/data_cache.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "kit/user_data.h"
#include "net/client/goods/shop.h"
#include "shop/stalls/shop_page.h"

#include <ctime>

REGISTER_COMPONENT(UIInterstitial_AD_Window_Item, "OfferPopup");

namespace {

// The day on which each popup was shown last.
struct ShownDays
{
    struct Entry
    {
        static void Describe(auto& type)
        {
            type.Field("LAST_SHOWN_DAY_Key", &Entry::Key);
            type.Field("LAST_SHOWN_DAY_Value", &Entry::Day);
        }
        std::string Key, Day;
        bool operator==(const Entry&) const = default;
    };
    static void Describe(auto& type) { type.Field("m_List_LAST_SHOWN_DAY", &ShownDays::Entries); }

    static constexpr std::string_view Setting = "INTERSTITIAL_AD_WINDOW";
    static ShownDays Stored() { return KSDataCache::ReadCache<ShownDays>(Setting).value_or(ShownDays()); }

    std::vector<Entry> Entries;
};

std::string ShownDayKey(CoreObjects::EShopType type) { return Device::ApplicationVersion() + ShopTypes::Name(type); }

std::string LocalDateToday()
{
    const std::time_t now = DataCenter::Outside.UtcSeconds();
    std::tm date{};
    localtime_r(&now, &date);
    return Format("{0}-{1:00}-{2:00}", date.tm_year + 1900, date.tm_mon + 1, date.tm_mday);
}

} // namespace

bool UIInterstitial_AD_Window_Item::WasShownToday(CoreObjects::EShopType type)
{
    return std::ranges::count(ShownDays::Stored().Entries, ShownDays::Entry{ShownDayKey(type), LocalDateToday()}) > 0;
}

bool UIInterstitial_AD_Window_Item::IsAvailable()
{
    using KSGlobalDefine::SAVEKEY_IS_SHOW_INTERSTITIAL_AD_BY_CACHE;
    if (std::ranges::count(WLClient::PromotionSettings().fullAdExcludedShopTypes, m_ShopType) > 0)
        return false;
    if (m_IsUseCacheForceShow && KSGameData.GetData<bool>(SAVEKEY_IS_SHOW_INTERSTITIAL_AD_BY_CACHE)) {
        KSGameData.SetData(SAVEKEY_IS_SHOW_INTERSTITIAL_AD_BY_CACHE, false);
        Log::Info("Use Cache force Show InterstitialAD");
    } else if (m_IsOnlyByCache || WasShownToday(m_ShopType)) {
        return false;
    }
    return UIShop::Instance->IsStallAvailableForVendingByShopType(m_ShopType);
}

void UIInterstitial_AD_Window_Item::Initial()
{
    constexpr int BuyForText = 1001306;
    const std::string logged = "UIInterstitial_AD_Window: " + ShopTypes::Name(m_ShopType);
    m_TargetTime.reset();
    if (!UIShop::Instance->IsStallAvailableForVendingByShopType(m_ShopType)) {
        Log::Warning(logged + " is not available.");
        return Close();
    }
    const UIShopStall& stall = *UIShop::Instance->GetStore(m_ShopType);
    if (stall.RefreshTime() > DataCenter::Outside.UtcSeconds())
        m_TargetTime = stall.RefreshTime();
    Log::Info(logged + " is available. RefreshTime: " + Dates::ToText(stall.RefreshTime().value_or(Dates::Latest)));

    ShownDays shown = ShownDays::Stored();
    std::erase_if(shown.Entries,
                  [key = ShownDayKey(m_ShopType)](const ShownDays::Entry& entry) { return entry.Key == key; });
    shown.Entries.push_back({ShownDayKey(m_ShopType), LocalDateToday()});
    KSDataCache::WriteCache(ShownDays::Setting, shown);

    Show();
    Object().Get<UIOfferView>()->Assign(stall.Offers().front());
    SetActive(m_ItemGroup, ShopTypes::IsGrid(m_ShopType));
    SetText(m_TitleText, stall.Title());
    const CoreIDs description = stall.Config() ? stall.Config()->DescriptionID() : CoreIDs();
    SetText(m_Description, description.empty() ? "" : WLLocalization::Get(description.First().ID));
    SetText(m_OkText, Format("{0} {1}", WLLocalization::Get(BuyForText), UIShop::Instance->GetStoreCost(m_ShopType)));
    SetActive(m_Countdown, m_TargetTime.has_value());
}

void UIInterstitial_AD_Window_Item::OnUpdate()
{
    if (!m_TargetTime || !isShown())
        return;
    const std::int64_t left = *m_TargetTime - DataCenter::Outside.UtcSeconds();
    if (left <= 0)
        return Initial();
    SetText(m_Countdown, Format(WLLocalization::Get(KSGlobalString::SHOP_BANNER_ONE_COUTNDOWN_ID), FormatTimer(left)));
}

std::string UIInterstitial_AD_Window_Item::FormatTimer(std::int64_t seconds)
{
    const std::string clock = Format("{0}:{1:00}:{2:00}", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
    const std::int64_t days = seconds / Dates::SecondsPerDay;
    return days > 0 ? Format(WLLocalization::Get(KSGlobalString::TIME_FORMAT6), days) + ' ' + clock : clock;
}

void UIInterstitial_AD_Window_Item::OnSubmitOK()
{
    Close();
    if (UIShop::Instance->GetStoreCost(m_ShopType).empty())
        UIShop::Instance->Drag2StallType(m_ShopType);
    else
        UIShop::Instance->Buy(Object().Get<UIOfferView>()->Offer());
}
