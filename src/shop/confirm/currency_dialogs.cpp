#include "shop/confirm/currency_dialogs.h"

#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "lobby/goods/shop_requests.h"
#include "lobby/lobby_links.h"

REGISTER_COMPONENT(UIShopDialogGold, "ShopDialogGold");
REGISTER_COMPONENT(UIShopDialogStone, "ShopDialogStone");

void UIShopDialogGold::Assign(int price, IGenericWindowHandler* handler)
{
    m_Needs = price - DataCenter::Account().Gold();
    if (m_Needs <= 0)
        return Close();
    Show(handler);
    m_Gold->Show(Currency::Gold, m_Needs);
    m_Price->Show({Currency::Stones, KSGameConfigDataCenter::GConfig().DiamondsForGold(m_Needs)});
}

void UIShopDialogGold::OnGUIClickBuy()
{
    if (!m_Price->Shown().IsAffordable()) {
        Close();
        return ShowBuyStoneWindow();
    }
    LobbyShop::ShopBuyResource(m_Needs, [dialog = Ref(*this)](bool) {
        if (dialog)
            dialog->Close();
    });
}

void UIShopDialogStone::OnGUIClickBuy() { LobbyLinks::OpenStall(CoreObjects::EResourcesType::Stone); }
