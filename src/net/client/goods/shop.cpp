#include "net/client/goods/shop.h"

#include "net/client/goods/open_chest.h"
#include "net/client/login.h"

namespace WLClient {

namespace {

struct ShopState
{
    std::map<EShopType, WLShop> Stalls;
    NetShopGetPromotionSettingsAck Promotion;
};

ShopState& GetShopState() { return Session::Current().Get<ShopState>(); }

constexpr int CapturesForFirstBanner = 4;

// The first banner replaces the fourth, and shows only to players who have caught some aliens.
void ChooseBanner(std::map<EShopType, WLShop>& stalls)
{
    if (!stalls.contains(EShopType::Banner1))
        return;
    stalls.erase(EShopType::Banner4);
    const CoreObjects::Account* const account = Account();
    if (!account || account->CaptureSuccessCount() < CapturesForFirstBanner)
        stalls.erase(EShopType::Banner1);
}

} // namespace

std::map<EShopType, WLShop>& ShopType2Info() { return GetShopState().Stalls; }

const NetShopGetPromotionSettingsAck& PromotionSettings() { return GetShopState().Promotion; }

NetAsyncOperation BuyShopItem(EShopType shopType, std::int64_t id, std::int32_t num)
{
    mOpenChestInfo() = {
        .OpenChestType = EOpenChestType::ShopBuyItem, .ID = CoreID{"ShopItem", id}.CombinedID(), .ShopType = shopType};
    return Ask(NetBuyShopItem{shopType, id, num});
}

NetAsyncOperation ShopBuyResource(std::int32_t resource)
{
    mOpenChestInfo() = {.OpenChestType = EOpenChestType::ShopBuyResource};
    return Ask(NetShopBuyResource{resource});
}

void Receive(NetGetShopsAck&& answer)
{
    if (answer.errorCode == ErrorCode::SUCCEED) {
        std::map<EShopType, WLShop>& stalls = ShopType2Info();
        if (answer.shopType == EShopType::All) {
            stalls.clear();
            for (const WLShop& shop : answer.shops)
                stalls[shop.Type] = shop;
        } else if (answer.shops.empty()) {
            stalls.erase(answer.shopType);
        } else {
            stalls[answer.shopType] = answer.shops.front();
        }
        ChooseBanner(stalls);
    }
    Finish<NetGetShops>(std::move(answer));
}

void Receive(NetShopGetPromotionSettingsAck&& answer)
{
    GetShopState().Promotion = answer;
    Finish<NetShopGetPromotionSettings>(std::move(answer));
}

} // namespace WLClient
