// The entry points to the shop for lower layers.
#include "app/badges/special_offers.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"
#include "lobby/lobby.h"
#include "lobby/lobby_links.h"
#include "lobby/lobby_popups.h"
#include "shop/stalls/shop_page.h"

namespace {

void OpenCurrencyStall(CoreObjects::EResourcesType currency)
{
    UIWindowManager::PopAllWindows();
    if (currency == CoreObjects::EResourcesType::Stone)
        UIShop::Instance->Drag2Stone();
    else if (currency == CoreObjects::EResourcesType::ActionPoint)
        UIShop::Instance->Drag2AP();
    else
        UIShop::Instance->Drag2Gold();
}
FILL_LINK(LobbyLinks::OpenStall, OpenCurrencyStall);

// After a lost capture the player may have asked for the shop.
Routine GoToRequestedShop()
{
    using namespace KSGlobalDefine;
    if (StoredSettings::Text(SAVEKEY_GOTO_PAGE).empty() || !UIShop::Instance)
        co_return;
    if (StoredSettings::Int(SAVEKEY_AMMO_IS_ZERO) == 1)
        UIShop::Instance->Drag2AP();
    else
        UILobby::Instance->GotoPage(*UIShop::Instance);
    StoredSettings::SetText(SAVEKEY_GOTO_PAGE, "");
}
ADD_LOBBY_POPUP(GotoPage, GoToRequestedShop);

std::vector<WLNotification::SpecialOfferStall> ListSpecialOffers()
{
    std::vector<WLNotification::SpecialOfferStall> offers;
    if (UIShop::Instance)
        for (const UIShopStall* const stall : UIShop::Instance->GetSpecialOffer())
            offers.push_back({stall->Config()->SerialNumber(), *stall->RefreshTime()});
    return offers;
}
FILL_LINK(WLNotification::GetSpecialOffers, ListSpecialOffers);

} // namespace
