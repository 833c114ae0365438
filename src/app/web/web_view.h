// A minimal in-game browser: fetches a page that is written in the labels' markup and shows it. The template is
// widgets/web-view.
#pragma once

#include "engine/services/http.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/text/label.h"

#include <optional>

class WebView final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Page", &WebView::m_Page);
        type.Field("Scroll", &WebView::m_Scroll);
        type.Field("Busy", &WebView::m_Busy);
        type.Field("Failure", &WebView::m_Failure);
        type.Method("Follow", &WebView::Follow);
        type.Method("Reload", &WebView::Reload);
    }

    // A URL without a host is relative to the content source, so that tables can name the local server's pages.
    static std::string Absolute(const std::string& address);

    void Load(const std::string& address);
    void Reload();

    // A tapped link, unchecked: see WLWebViewMessageHandler.
    void Follow(std::string address) { OnMessageReceived(std::move(address)); }
    Event<std::string> OnMessageReceived;

private:
    Ref<Label> m_Page;
    Ref<ScrollView> m_Scroll;
    Ref<SceneObject> m_Busy, m_Failure;
    std::string m_Address;
    std::optional<HttpExchange> m_Exchange;
};

namespace WLWebViewMessageHandler {

// From now on a link into the game closes the view by the handler and opens the lobby's page; one to the web opens in
// the browser. Others are refused.
void Register(WebView& view, std::function<void()> close);
void MessageReceivedDelegate(const std::string& address, const std::function<void()>& close);

} // namespace WLWebViewMessageHandler
