// The dialogs for a player who lacks gold or stones. Any feature opens them through lobby/goods/goods_windows.h.
#pragma once

#include "lobby/goods/goods_icon.h"
#include "lobby/goods/goods_windows.h"
#include "lobby/goods/price.h"
#include "ui/windows/animated_window.h"

// Sells the missing gold for stones.
class UIShopDialogGold final : public UIAnimatedWindow, public IBuyGoldWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Gold", &UIShopDialogGold::m_Gold);
        type.Field("Price", &UIShopDialogGold::m_Price);
        type.Method("Buy", &UIShopDialogGold::OnGUIClickBuy);
    }

    void Assign(int price, IGenericWindowHandler* handler) override;
    void OnGUIClickBuy();

private:
    Ref<UIGoodsIcon> m_Gold;
    Ref<UIPrice> m_Price;
    int m_Needs = 0;
};

// Leads to the stone stall.
class UIShopDialogStone final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Method("Buy", &UIShopDialogStone::OnGUIClickBuy);
    }

    void OnGUIClickBuy();
};
