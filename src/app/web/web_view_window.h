// The window that shows a web page: "WEBNEWS_WINDOW".
#pragma once

#include "app/web/web_view.h"
#include "ui/windows/generic_window.h"

class WebViewWindow final : public UIGenericWindow
{
public:
    static void Describe(auto& type)
    {
        UIGenericWindow::Describe(type);
        type.Field("View", &WebViewWindow::m_View);
    }

    void Show(const std::string& address);

    void OnCreate() override;

private:
    Ref<WebView> m_View;
};
