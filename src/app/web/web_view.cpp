/*
 * Fetches a page as text into a label and sends its tapped links on. Load() fixes the address and
 * Reload() fetches it, so a retry needs no argument. A tapped link travels through
 * OnMessageReceived to MessageReceivedDelegate(), which gives links with the game's scheme to
 * WLDeepLink and the others to the browser.
 */
#include "app/web/web_view.h"

#include "app/content_source.h"
#include "app/platform.h"
#include "app/web/deep_link.h"
#include "base/format.h"
#include "base/log.h"
#include "base/strings.h"
#include "engine/core/scene_object.h"

REGISTER_COMPONENT(WebView, "WebView");

std::string WebView::Absolute(const std::string& address)
{
    // A plain concatenation: no slash is put between the two parts.
    return Platform::IsWebAddress(address) ? address : KSAssetBundleSettings::SourceURL() + address;
}

void WebView::Load(const std::string& address)
{
    m_Address = Absolute(address);
    Reload();
}

void WebView::Reload()
{
    constexpr double timeOut = 15;
    // Drops a request still under way, whose late answer would overwrite the newer page.
    if (m_Exchange)
        m_Exchange->Abort();
    SetText(m_Page, "");
    SetActive(m_Failure, false);
    SetActive(m_Busy, true);
    m_Exchange = Http::Send({.Url = m_Address, .TimeOut = timeOut}, this, [this](const HttpExchange& page) {
        SetActive(m_Busy, false);
        SetActive(m_Failure, !page.Succeeded());
        SetText(m_Page, page.Succeeded() ? Strings::ValidUtf8(page.Text()) : "");
        m_Scroll->Position({0, 1});
    });
}

namespace WLWebViewMessageHandler {

void Register(WebView& view, std::function<void()> close)
{
    view.OnMessageReceived.Add(
        view, [close = std::move(close)](const std::string& address) { MessageReceivedDelegate(address, close); });
}

// A page may prefix a URL with a custom scheme, to have it opened outside the game.
static void OpenInBrowser(std::string address)
{
    if (const std::size_t end = address.find("://"); !Platform::IsWebAddress(address) && end != address.npos)
        address = Strings::Replace(address, address.substr(0, end + 3), "");
    if (Platform::IsWebAddress(address))
        Platform::OpenPage(address);
    else
        Log::Warning("A page's link is no web address: " + address);
}

void MessageReceivedDelegate(const std::string& address, const std::function<void()>& close)
{
    const WLDeepLinkData link = WLDeepLinkData::Parse(address);
    Log::Info(Format("[WLWebViewMessageHandler] message path:{0}, scheme:{1}, raw:{2}", link.host + link.path,
                     link.scheme, address));
    if (link.scheme != WLDeepLink::Scheme)
        return OpenInBrowser(address);
    // The link has to be pending before Execute() reads it, and the view closes in between, so the
    // lobby's page opens after the view was told to close.
    WLDeepLink::linkBehaviour().Next(link);
    if (close)
        close();
    WLDeepLink::Execute();
}

} // namespace WLWebViewMessageHandler
