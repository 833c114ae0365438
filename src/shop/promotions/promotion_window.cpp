#include "shop/promotions/promotion_window.h"

#include "app/module_manager.h"
#include "app/tools/unlocks.h"
#include "lobby/lobby.h"
#include "lobby/lobby_popups.h"
#include "net/client/login.h"
#include "shop/promotions/offer_popup.h"
#include "shop/stalls/shop_page.h"
#include "ui/scene_guide.h"

REGISTER_COMPONENT(UIInterstitial_AD_Window, "PromotionHost");

namespace {

// Null when the content lacks it.
template <class Window> RoutineOf<Ref<Window>> LoadPromotion(std::string name)
{
    const auto load = UIWindowManager::LoadWindowAsync<Window>(name, "shop/bundle/", false);
    co_await KESTOVA::Threadings::Async::WaitForCompletion(load);
    co_return load->result();
}

Routine WaitForTownInFront()
{
    while (UIWindowManager::Instance->TopWindow() || !UILobby::Instance->IsAtHome() || UIGuide::IsLeading())
        co_await RealSeconds(0.1);
}

Routine RunPromotionHost(std::optional<CoreObjects::EShopType> type)
{
    if (WLClient::IsInTutorial() || KSGameTools::IsTutorialAboutToUnlockCampaignMode())
        co_return;
    const std::string name = "INTERSTITIAL_AD_WINDOW";
    const Ref<UIInterstitial_AD_Window> host = co_await LoadPromotion<UIInterstitial_AD_Window>(name);
    if (host && type)
        co_await host->ShowForShopType(*type);
    else if (host)
        co_await host->ShowFirstAvailable();
}

Routine ShowPromotionsAfterLogin() { return RunPromotionHost(std::nullopt); }
ADD_LOBBY_POPUP(Promotions, ShowPromotionsAfterLogin);

} // namespace

Routine UIInterstitial_AD_Window::ShowFirstAvailable()
{
    for (const std::string& name : m_PopupNames) {
        const auto popup = co_await LoadPromotion<UIInterstitial_AD_Window_Base>(name);
        if (!popup)
            continue;
        co_await popup->CheckAvailability();
        if (!popup->IsAvailable())
            continue;
        co_await WaitForTownInFront();
        popup->Initial();
        co_await WaitWhileDisplayed(popup);
        co_return;
    }
}

Routine UIInterstitial_AD_Window::ShowForShopType(CoreObjects::EShopType type)
{
    std::vector<std::string> names = m_PopupNames;
    names.insert(names.end(), m_OnDemandNames.begin(), m_OnDemandNames.end());
    for (const std::string& name : names) {
        const auto popup = co_await LoadPromotion<UIInterstitial_AD_Window_Item>(name);
        if (popup && popup->ShopType() == type) {
            popup->Initial();
            co_await WaitWhileDisplayed(popup);
            co_return;
        }
    }
    UIShop::Instance->Drag2StallType(type);
}

void ShowInterstitial() { UILobby::Instance->StartTask(RunPromotionHost(std::nullopt)); }

void ShowInterstitial(CoreObjects::EShopType type) { UILobby::Instance->StartTask(RunPromotionHost(type)); }
