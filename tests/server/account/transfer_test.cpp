#include "tests/server/served_test.h"

namespace {

using namespace WLClient;

struct AccountTransfer : ServedTest
{
    std::string AskForCode()
    {
        return Client.Ask(NetApplyAccountTransfer{{""}, {Client.Code}, {""}}).transferCode.Text;
    }
    static NetBindAccountTransferCodeAck Enter(TestClient& device, const std::string& code)
    {
        return device.Ask(NetBindAccountTransferCode{code, PlatformType::ANDROID, "device", SocialIDType::None, ""});
    }
};

TEST_F(AccountTransfer, ACodeMovesTheAccountToOneDevice)
{
    const std::string code = AskForCode();
    TestClient newDevice(Server), thief(Server);
    newDevice.LogIn();
    thief.LogIn();
    EXPECT_NE(Enter(newDevice, code + "0").errorCode, ErrorCode::SUCCEED);
    EXPECT_EQ(Enter(newDevice, code).errorCode, ErrorCode::SUCCEED);
    EXPECT_NE(Enter(thief, code).errorCode, ErrorCode::SUCCEED);
    EXPECT_FALSE(Server->Accounts.FindByCode(Client.Code));
    Client.Receive<NetUserKickAck>();

    // As after a lost answer.
    newDevice.LogIn(Enter(newDevice, code).RCodeData.Text);
    EXPECT_EQ(newDevice.ID, Client.ID);
}

TEST_F(AccountTransfer, ACodeEndsWithItsTimeOrWithTheNextOne)
{
    TestClient newDevice(Server);
    newDevice.LogIn();
    const std::string replaced = AskForCode(), code = AskForCode();
    EXPECT_EQ(Enter(newDevice, replaced).errorCode, ErrorCode::ERROR_DATA_NOT_FOUND);
    Server.Time.Advance(600);
    newDevice.LogIn(newDevice.Code);
    EXPECT_EQ(Enter(newDevice, code).errorCode, ErrorCode::ERROR_TOKEN_TIMEOUT);
}

} // namespace
