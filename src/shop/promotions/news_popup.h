// Shows the news page once for each version of the news that asks for a popup.
#pragma once

#include "app/web/web_view.h"
#include "shop/promotions/promotion_window.h"

class UIInterstitial_AD_Window_PopupNews final : public UIInterstitial_AD_Window_Base
{
public:
    static void Describe(auto& type)
    {
        UIInterstitial_AD_Window_Base::Describe(type);
        type.Field("View", &UIInterstitial_AD_Window_PopupNews::m_View);
        type.Method("MoreInfo", &UIInterstitial_AD_Window_PopupNews::OnGUIMoreInfo);
    }

    Routine CheckAvailability() override;
    bool IsAvailable() override;
    void OnGUIMoreInfo();

    void OnAssignForeground() override;
    void OnEnterBackground() override;
    void OnCreate() override;

private:
    Routine CoShowWebView();

    Ref<WebView> m_View;
    int m_Version = 0; // The latest one that asks for a popup.
    KSObjectCoroutine m_ShowWebView{*this};
};
