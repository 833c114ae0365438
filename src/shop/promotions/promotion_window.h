// The promotions that pop up on the town page: offers of the shop, and news. Their host shows at most one at a time.
// All are windows of the package "shop/bundle".
#pragma once

#include "coreobjects/records/shop.h"
#include "ui/windows/animated_window.h"

class UIInterstitial_AD_Window_Base : public UIAnimatedWindow
{
public:
    virtual Routine CheckAvailability() { co_return; }
    virtual bool IsAvailable() = 0;
    virtual void Initial() { Show(); }
};

// It has no visuals, and stays out of the window stack.
class UIInterstitial_AD_Window final : public UIGenericWindow
{
public:
    static void Describe(auto& type)
    {
        UIGenericWindow::Describe(type);
        type.Field("Popups", &UIInterstitial_AD_Window::m_PopupNames);
        type.Field("OnDemand", &UIInterstitial_AD_Window::m_OnDemandNames);
    }

    // Both complete when the popup has closed. The first waits until the town page is in front.
    Routine ShowFirstAvailable();
    // Ignores the daily limit. Without a popup for that stall the shop scrolls to it.
    Routine ShowForShopType(CoreObjects::EShopType type);

private:
    std::vector<std::string> m_PopupNames;    // In the order of precedence.
    std::vector<std::string> m_OnDemandNames; // Shown only for their stalls.
};

// The same from anywhere in the lobby. They do nothing during the tutorial.
void ShowInterstitial();
void ShowInterstitial(CoreObjects::EShopType type);
