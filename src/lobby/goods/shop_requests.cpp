#include "lobby/goods/shop_requests.h"

#include "app/analytics/currency_flow.h"
#include "app/badges/badge_counts.h"
#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "lobby/chest_reveal.h"
#include "lobby/lobby.h"
#include "net/client/all_requests.h"
#include "ui/windows/message_box.h"

namespace LobbyShop {

namespace {

using WLClient::ErrorCode;

// Shows a refusal.
template <class Operation, class... Params>
RoutineOf<bool> SendPurchase(Operation (*request)(Params...), std::type_identity_t<Params>... with)
{
    const Operation answer = co_await RequestAnswerOnce(request, with...);
    if (answer.isError()) {
        using namespace KSGlobalString;
        const bool isSoldOut = answer.error() == ErrorCode::ERROR_SHOP_ITEM_NOT_ENOUGH;
        UIMessage::Instance->Show(WLLocalization::Get(isSoldOut ? SHOP_BUY_FAIL_5 : SHOP_BUY_FAIL_4),
                                  WLLocalization::Get(CONFIRM));
    }
    co_return !answer.isError();
}

// Keeps the cached list in sync with the server's.
void TakeFromStock(EShopType shopType, std::int64_t id, int num)
{
    const auto list = WLClient::ShopType2Info().find(shopType);
    if (list == WLClient::ShopType2Info().end())
        return;
    const auto take = [id, num]<class Entry>(Entry& entry) {
        if (entry.ID != id)
            return;
        if constexpr (std::is_same_v<Entry, WLShopFreeChest>)
            entry.Buy_flag = EFreeChestStatus::Finish;
        else if constexpr (std::is_same_v<Entry, WLShopItemGrid>)
            entry.Num -= num;
        else if constexpr (requires { entry.Flag; })
            entry.Flag = true;
        else
            entry.Num += num;
    };
    for (WLShopItem& entry : list->second.Items)
        std::visit(take, entry);
}

Routine Do_GetShops(EShopType shopType)
{
    if (shopType == EShopType::All)
        co_await Request(ClientErrors::PromotionSettings, WLClient::ShopGetPromotionSettings);
    co_await Request(ClientErrors::GetShops, WLClient::GetShops, shopType);
    OnShopLists();
    WLNotification::Refresh(WLNotification::StallCard);
}

Routine Do_BuyShop(EShopType shopType, std::int64_t id, int num)
{
    OnPurchasing(true);
    const bool bought = co_await SendPurchase(WLClient::BuyShopItem, shopType, id, num);
    OnPurchasing(false);
    if (!bought)
        co_return;
    TakeFromStock(shopType, id, num);
    OnNetBuyShopItem(shopType, id, num);
    KSDeltaDNAHelper::Log_consumablesFlowResources(eKS_Log_ConsumableFlowSource::shopItem,
                                                   eKS_Log_ConsumableFlow::bought);
    if (shopType == EShopType::FreeChest) // Only the server knows when the next one is due.
        co_await Do_GetShops(shopType);
}

Routine Do_ShopBuyResource(int resource, std::function<void(bool)> onEnd)
{
    constexpr int PleaseWaitText = 1091030;
    std::optional<WaitNotice> notice(std::in_place, WLLocalization::Get(PleaseWaitText));
    const bool bought = co_await SendPurchase(WLClient::ShopBuyResource, resource);
    notice.reset();
    if (bought) {
        OnNetShopBuyResource();
    }
    onEnd(bought);
}

} // namespace

void BuyShop(EShopType shopType, std::int64_t id, int num) { UILobby::Instance->DoWork(Do_BuyShop(shopType, id, num)); }

void ShopBuyResource(int resource, std::function<void(bool)> onEnd)
{
    UILobby::Instance->DoWork(Do_ShopBuyResource(resource, std::move(onEnd)));
}

void GetShops(EShopType shopType) { UILobby::Instance->PostWork(Do_GetShops(shopType)); }

} // namespace LobbyShop
