#include "shop/promotions/news_popup.h"

#include "app/web/web_view_window.h"
#include "base/format.h"
#include "base/log.h"
#include "datacenters/game_config.h"
#include "datacenters/json_text.h"
#include "engine/services/stored_settings.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "lobby/lobby_links.h"

using KSGameConfigDataCenter::GConfig;
using KSGlobalDefine::SAVEKEY_POPUPNEWS_LAST_SHOWN_VERSION;

REGISTER_COMPONENT(UIInterstitial_AD_Window_PopupNews, "NewsPopup");

void UIInterstitial_AD_Window_PopupNews::OnCreate()
{
    UIInterstitial_AD_Window_Base::OnCreate();
    WLWebViewMessageHandler::Register(*m_View, [this] { Close(); });
}

Routine UIInterstitial_AD_Window_PopupNews::CheckAvailability()
{
    constexpr double TimeOut = 5;
    if (GConfig().NewsVersionCheckURL().empty())
        co_return;
    HttpExchange check = Http::Send({.Url = WebView::Absolute(GConfig().NewsVersionCheckURL()), .TimeOut = TimeOut});
    co_await check;
    const JsonText document(check.Text());
    const std::optional<int> version = document["version"].AsInt();
    if (!check.Succeeded() || !version) {
        const char* const reason = check.Failed() ? "Network" : !check.Succeeded() ? "HTTP" : "JSON parsing";
        Log::Warning(Format("Failed on checking News version: {0} error.", reason));
        co_return;
    }
    const bool showPopup = document["show_popup"].AsBool().value_or(false);
    Log::Info(Format("PopupNews data: version: {0}, show_popup: {1}, last shown ver: {2}", *version,
                     showPopup ? "True" : "False", StoredSettings::Int(SAVEKEY_POPUPNEWS_LAST_SHOWN_VERSION)));
    if (showPopup)
        m_Version = *version;
}

bool UIInterstitial_AD_Window_PopupNews::IsAvailable()
{
    return StoredSettings::Int(SAVEKEY_POPUPNEWS_LAST_SHOWN_VERSION) < m_Version;
}

void UIInterstitial_AD_Window_PopupNews::OnAssignForeground()
{
    UIInterstitial_AD_Window_Base::OnAssignForeground();
    if (IsAvailable())
        KESTOVA::Coroutines::CoroutineManager::Start(m_ShowWebView, CoShowWebView());
}

void UIInterstitial_AD_Window_PopupNews::OnEnterBackground()
{
    UIInterstitial_AD_Window_Base::OnEnterBackground();
    m_ShowWebView.Reset();
}

Routine UIInterstitial_AD_Window_PopupNews::CoShowWebView()
{
    while (isAnimating())
        co_await NextFrame();
    const std::string address = Format(GConfig().NewsPopupURL(), WLLocalization::LocaleOfTexts());
    Log::Info("Showing popup news from URL: " + address);
    m_View->Load(address);
    StoredSettings::SetInt(SAVEKEY_POPUPNEWS_LAST_SHOWN_VERSION, m_Version);
    StoredSettings::Save();
}

void UIInterstitial_AD_Window_PopupNews::OnGUIMoreInfo()
{
    Close();
    LobbyLinks::ShowNews();
}
