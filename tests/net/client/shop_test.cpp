#include "tests/net/client/client.h"

#include "coreobjects/records/player/account.h"

using namespace WLClient;

namespace {

class Shop : public Client
{
protected:
    Shop()
    {
        Load({{"Account", {}}});
        Get<CoreObjects::Account>(-9).CaptureSuccessCount(3);
        Answer(NetGetPlayerInfoAck{-9, {}});
    }

    void ReceiveShops(EShopType asked, const std::vector<std::pair<EShopType, std::int64_t>>& shops,
                      ErrorCode code = ErrorCode::SUCCEED)
    {
        NetGetShopsAck answer{code, asked, {}, {}};
        for (const auto& [type, id] : shops)
            answer.shops.push_back({id, type, {}, 0});
        Answer(answer);
    }

    using Stalls = std::map<EShopType, std::int64_t>;
    static Stalls Known()
    {
        Stalls stalls;
        for (const auto& [type, shop] : ShopType2Info())
            stalls[type] = shop.ID;
        return stalls;
    }
};

} // namespace

TEST_F(Shop, KeepsOneStallOfEachType)
{
    using enum EShopType;
    const std::vector<std::pair<EShopType, std::int64_t>> all = {{Chest, 1}, {Banner1, 2}, {Banner4, 3}};
    ReceiveShops(All, all);
    EXPECT_EQ(Known(), (Stalls{{Chest, 1}}));
    Get<CoreObjects::Account>(-9).CaptureSuccessCount(4);
    ReceiveShops(All, all);
    EXPECT_EQ(Known(), (Stalls{{Chest, 1}, {Banner1, 2}}));

    ReceiveShops(Card, {{Card, 5}, {Card, 6}});
    EXPECT_EQ(Known(), (Stalls{{Chest, 1}, {Card, 5}, {Banner1, 2}}));
    const auto refused = GetShops(All);
    ReceiveShops(All, {}, ErrorCode::ERROR_SHOP_FAILED_TO_OPEN);
    EXPECT_EQ(refused.error(), ErrorCode::ERROR_SHOP_FAILED_TO_OPEN);
    EXPECT_EQ(Known(), (Stalls{{Chest, 1}, {Card, 5}, {Banner1, 2}}));
    ReceiveShops(Card, {});
    EXPECT_EQ(Known(), (Stalls{{Chest, 1}, {Banner1, 2}}));
}
