/*
 * Puts a WebView into a window, which links into the game close; Show() starts loading before the
 * window appears.
 */
#include "app/web/web_view_window.h"

REGISTER_COMPONENT(WebViewWindow, "WebViewWindow");

void WebViewWindow::OnCreate()
{
    UIGenericWindow::OnCreate();
    WLWebViewMessageHandler::Register(*m_View, [this] { Close(); });
}

void WebViewWindow::Show(const std::string& address)
{
    m_View->Load(address);
    UIGenericWindow::Show();
}
