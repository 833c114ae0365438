#include "progression/activities/activity_banner.h"

#include "app/module_manager.h"
#include "app/tools/placement.h"
#include "base/dates.h"
#include "base/format.h"
#include "base/log.h"
#include "datacenters/shop/shop_articles.h"
#include "engine/core/assets/templates.h"
#include "engine/core/clock.h"
#include "engine/core/input.h"
#include "kit/assetbundles/asset_bundle_loader.h"
#include "lobby/goods/shop_requests.h"
#include "map/view/zoom_in.h"
#include "net/client/goods/shop.h"
#include "net/client/login.h"
#include "shop/promotions/offer_popup.h"
#include "shop/promotions/promotion_window.h"
#include "shop/stalls/shop_page.h"
#include "ui/windows/window_manager.h"

using CoreObjects::EShopType;
using KESTOVA::AssetBundles::AssetBundleLoader;

REGISTER_COMPONENT(UIActivityBanner, "ActivityBanner");
REGISTER_COMPONENT(UIActivityBannerManager, "ActivityBanners");

namespace {

std::string ShopTypeName(EShopType type) { return std::string(Names(type).at(static_cast<std::size_t>(type))); }

// The first banner stall with the highest order, if that is positive. What is sold out, or was declined today, isn't
// offered again.
std::optional<EShopType> MostProminentOffer()
{
    const std::vector<EShopType>& excluded = WLClient::PromotionSettings().iconAdExcludedShopTypes;
    std::optional<EShopType> best;
    int bestOrder = 0;
    for (const UIShopStall* const stall : UIShop::Instance->GetSpecialOffer()) {
        const EShopType type = stall->ShopType();
        if (!ShopTypes::IsBanner(type) || std::ranges::count(excluded, type) > 0 ||
            !UIShop::Instance->IsStallAvailableForVendingByShopType(type) ||
            UIInterstitial_AD_Window_Item::WasShownToday(type))
            continue;
        const int order = stall->Config()->Order();
        Log::Info(Format("stall candidates: {0}, Order: {1}", stall->Config()->SerialNumber(), order));
        if (order > bestOrder) {
            bestOrder = order;
            best = type;
        }
    }
    return best;
}

} // namespace

void UIActivityBanner::OnCreate()
{
    if (KSZoomStatus::Instance)
        KSZoomStatus::Instance->OnZoomStatusChanged.Add(*this, [this](bool zoomedIn) {
            if (zoomedIn)
                Object().Active(false);
            else
                Initial(m_ShopType);
        });
    World::Current().Get<Input>().OnPause.Add(*this, [this](bool paused) {
        if (!paused)
            Initial(m_ShopType);
    });
}

void UIActivityBanner::Initial(EShopType shopType)
{
    m_ShopType = shopType;
    const std::string name = ShopTypeName(shopType);
    const bool isAvailable = UIShop::Instance && UIShop::Instance->IsStallAvailableForVendingByShopType(shopType);
    const UIShopStall* const stall = isAvailable ? UIShop::Instance->GetStore(shopType) : nullptr;
    m_TargetTime = stall ? stall->RefreshTime().value_or(0) : 0;
    Object().Active(m_TargetTime > Time::UtcSeconds());
    if (!Object().Active()) {
        Log::Info(Format("UIActivityBanner: {0} {1}.", name, isAvailable ? "has been expired" : "is not available"));
        return;
    }
    Log::Info(Format("UIActivityBanner: {0} is available. RefreshTime: {1}", name, Dates::ToText(m_TargetTime)));
    SetText(m_Title, stall->Title());
    const auto picture = AssetBundleLoader::LoadAsset<Picture>("shop/bundle", name + "_map_lure_image");
    if (!picture)
        Log::Warning(Format("Unable to load activity banner image as sprite: {0}_map_lure_image", name));
    SetSprite(m_BannerImage, picture);
    m_BannerImage->Object().Active(picture != nullptr);
}

void UIActivityBanner::OnUpdate()
{
    const std::int64_t left = m_TargetTime - Time::UtcSeconds();
    if (left <= 0)
        Initial(m_ShopType);
    else if (std::exchange(m_ShownSeconds, left) != left)
        SetText(m_TimerText, UIInterstitial_AD_Window_Item::FormatTimer(left));
}

void UIActivityBanner::Open() { ShowInterstitial(m_ShopType); }

void UIActivityBannerManager::OnCreate()
{
    LobbyShop::OnShopLists.Add(*this, [this] { m_IsDirty = true; }); // The shop page reads them first.
    LobbyShop::OnNetBuyShopItem.Add(*this, [this](EShopType type, std::int64_t, int) { m_IsDirty |= type == m_Offer; });
    UIWindowManager::Instance->onWindowClose.Add(*this, [this] { // It may have been the offer's popup.
        m_IsDirty |= UIInterstitial_AD_Window_Item::WasShownToday(m_Offer);
    });
}

void UIActivityBannerManager::OnLateUpdate()
{
    if (m_IsDirty && UIShop::Instance && WLModuleManager::Instance->IsIn(WLModuleManager::LOBBY))
        Initialize();
}

void UIActivityBannerManager::Initialize()
{
    m_IsDirty = false;
    while (Object().ChildCount() > 0)
        KSGameTools::DetachAndDestroy(&Object().Child(0));
    if (WLClient::IsInTutorial()) {
        Log::Info("UIActivityBannerManager: Hide activity banners during tutorial.");
        return;
    }
    const std::optional<EShopType> type = MostProminentOffer();
    m_Offer = type.value_or(EShopType::All);
    if (!type)
        return;
    const auto banner = AssetBundleLoader::LoadAsset<Template>("resource/mod", "ACTIVITY_BANNER");
    if (!banner) {
        Log::Warning("UIActivityBannerManager: there is no ACTIVITY_BANNER in resource/mod.");
        return;
    }
    Log::Info("Initialing UIActivityBanner for shopType: " + ShopTypeName(*type));
    Instantiate(*banner, &Object()).Get<UIActivityBanner>()->Initial(*type);
}
