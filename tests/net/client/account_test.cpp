#include "tests/net/client/client.h"

using namespace WLClient;

namespace {

class AccountTransfer : public Client
{
protected:
    AccountTransfer()
    {
        Credentials::Set("MemberRCode", "old");
        StoredSettings::SetText("AccountID", "-5");
    }

    void ExpectStored(std::string_view accountID, std::string_view code)
    {
        EXPECT_EQ(StoredSettings::Text("AccountID"), accountID);
        EXPECT_EQ(Credentials::Get("MemberRCode"), code);
    }
};

} // namespace

TEST_F(AccountTransfer, OnlyAWholeAccountThatWasAskedForReplacesTheOldOne)
{
    const NetBindAccountTransferCodeAck account{ErrorCode::SUCCEED, {"-9"}, {"new"}};
    Answer(account);
    ExpectStored("-5", "old");

    for (const NetBindAccountTransferCodeAck& broken :
         {NetBindAccountTransferCodeAck{}, {ErrorCode::SUCCEED, {"-9"}, {}}, {ErrorCode::SUCCEED, {}, {"new"}}})
    {
        const auto bind = BindAccountTransferCode("AB12");
        Answer(broken);
        EXPECT_EQ(bind.error(), ErrorCode::FAILED);
        ExpectStored("-5", "old");
    }

    // The server has moved the account, even if nobody waits for the answer any more.
    auto late = BindAccountTransferCode("AB12");
    late.Discard();
    Answer(account);
    EXPECT_EQ(late.error(), ErrorCode::DISCARD);
    ExpectStored("-9", "new");

    Answer(NetBindAccountTransferCodeAck{ErrorCode::SUCCEED, {"-7"}, {"other"}});
    ExpectStored("-9", "new");
}

TEST_F(AccountTransfer, TheStoredPlatformAccountGoesAlongUnlessThatIsOff)
{
    StoredSettings::SetText("SocialID", "g1");
    StoredSettings::SetInt("FastLoginOff", 1);
    BindAccountTransferCode("AB12");
    EXPECT_EQ(Sent<NetBindAccountTransferCode>().socialID, "");
    EXPECT_EQ(BindSocialId().error(), ErrorCode::FAILED);
    EXPECT_TRUE(SentNothing());

    StoredSettings::SetInt("FastLoginOff", 0);
    BindAccountTransferCode("AB12");
    const auto sent = Sent<NetBindAccountTransferCode>();
    EXPECT_EQ(sent.socialID, "g1");
    EXPECT_EQ(sent.socialType, SocialIDType::GooglePlayService);

    OwnSocialAccount().Name = "Vega \"V\"";
    BindSocialId();
    EXPECT_EQ(Sent<NetBindSocialId>().jsondata, R"({"name":"Vega \"V\""})");
}
