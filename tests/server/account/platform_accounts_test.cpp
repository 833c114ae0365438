#include "server/account/platform_accounts.h"

#include "tests/server/served_test.h"

namespace {

using namespace WLClient;
using PlatformLinks = ServedTest;

TEST_F(PlatformLinks, OnlyAConfirmedDeviceGetsTheLinkedPlayer)
{
    constexpr SocialIDType Type = SocialIDType::GameCenter;
    Server->Service<PlatformAccounts>().Confirm = [](const auto&, std::string_view device) { return device == "own"; };
    const auto bind = [](TestClient& client, const char* device, const char* id) {
        return client.Ask(NetBindSocialId{client.Code, device, Type, id, "{}"}).errorCode;
    };
    TestClient other(Server);
    other.LogIn();
    EXPECT_EQ(bind(Client, "foreign", "vega"), ErrorCode::ERROR_UNAUTHORIZED);
    EXPECT_EQ(bind(Client, "own", "vega"), ErrorCode::SUCCEED);
    EXPECT_EQ(bind(Client, "own", "vega"), ErrorCode::SUCCEED); // As after a lost answer.
    EXPECT_EQ(bind(Client, "own", "lyra"), ErrorCode::ERROR_INVALID_PARAM);
    EXPECT_EQ(bind(other, "own", "vega"), ErrorCode::ERROR_INVALID_PARAM);

    for (const std::string device : {"foreign", "own"}) {
        other.Connect(Server->LoginAddress());
        EXPECT_EQ(other.Ask(NetGetSocialInfo{.socialType = Type, .socialID = "vega"}).accid, Client.ID);
        other.LogIn(other.Ask(NetGetRCode{device, "", Type, "vega"}).rcode);
        EXPECT_EQ(other.ID == Client.ID, device == "own");
    }
}

} // namespace
