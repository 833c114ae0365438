#include "tests/net/client/client.h"

#include "coreobjects/records/game_config.h"
#include "kit/data_cache.h"
#include "tests/expected_errors.h"

#include <ctime>
#include <nlohmann/json.hpp>

using namespace WLClient;
using nlohmann::json;

namespace {

class LoginTest : public Client
{
protected:
    void LogIn(std::int64_t serial)
    {
        NetGetPlayerInfoAck answer{serial, {}};
        answer.records.UpdateList.push_back({{"Account", serial}, 0, {}});
        Answer(answer);
    }
};

} // namespace

TEST_F(LoginTest, ACodeIsStoredAndLogsTheDeviceIn)
{
    std::string log;
    const Log::Listening listening([&log](Log::Level, std::string_view line) { log += line; });

    EXPECT_EQ(MemberLogin().error(), ErrorCode::FAILED);
    EXPECT_TRUE(SentNothing());

    const auto empty = GetRCode();
    EXPECT_EQ(Sent<NetGetRCode>().publicIP, "10.0.0.7");
    Answer(NetGetRCodeAck{"", ErrorCode::SUCCEED, 0});
    EXPECT_EQ(empty.error(), ErrorCode::ERROR_GET_RCODE_FAILED);

    const auto code = GetRCode();
    const std::string device = Sent<NetGetRCode>().deviceID;
    Answer(NetGetRCodeAck{"secret", ErrorCode::SUCCEED, 0});
    EXPECT_EQ(code.error(), ErrorCode::SUCCEED);

    StoredSettings::SetText("PublicIP", "1.2.3.4");
    MemberLogin();
    const json sent = json::parse(Sent<NetMemberLogin>().loginData);
    EXPECT_EQ(sent["uid"], device);
    EXPECT_EQ(sent["rcode"], "secret");
    EXPECT_EQ(sent["ip"], "1.2.3.4");
    EXPECT_FALSE(sent.contains("appsflyer_id"));
    AttributionID() = "installation";
    MemberLogin();
    EXPECT_EQ(json::parse(Sent<NetMemberLogin>().loginData)["appsflyer_id"], "installation");
    EXPECT_EQ(log.find("secret"), std::string::npos);
}

// What is stored as empty is sent as empty.
TEST_F(LoginTest, SendsTheDefaultAddressUntilOneWasFound)
{
    Load({{"GameConfig", {}}});
    auto& rules = *m_Store.getDefaultCoreObject<CoreObjects::GameConfig>("GameConfig");
    rules.ABVersion(7);
    rules.DefaultIPAddressException("0.0.0.1");
    rules.DefaultCountryCode("SG");

    Login();
    const auto first = Sent<NetLogin>();
    EXPECT_EQ(first.dataVersion, 7);
    EXPECT_EQ(json::parse(first.loginData)["ip"], "0.0.0.1");
    EXPECT_EQ(json::parse(first.loginData)["countryCode"], "SG");

    StoredSettings::SetText("PublicIP", "");
    StoredSettings::SetText("CountryCode", "DE");
    Login();
    const json second = json::parse(Sent<NetLogin>().loginData);
    EXPECT_EQ(second["ip"], "");
    EXPECT_EQ(second["countryCode"], "DE");
}

TEST_F(LoginTest, OneMessageAnswersTheLoginAndOtherRequests)
{
    const auto login = Login();
    Answer(NetUniversalRequestAck{static_cast<RequestID>(7), ErrorCode::SUCCEED});
    Answer(NetUniversalRequestAck{RequestID::MatchRequest, ErrorCode::SUCCEED});
    EXPECT_EQ(login.error(), ErrorCode::WAITING);
    Answer(NetUniversalRequestAck{RequestID::Login, ErrorCode::ERROR_ACCOUNT_SUSPENDED});
    EXPECT_EQ(login.error(), ErrorCode::ERROR_ACCOUNT_SUSPENDED);
}

TEST_F(LoginTest, ThePlayerIsKnownUntilTheStoreIsEmptiedOrTheAccountChanges)
{
    ExpectError("but doesn't send it");
    Load({{"Account", {}}});
    EXPECT_FALSE(Account());
    EXPECT_EQ(GetPlayerUpdateInfo().error(), ErrorCode::FAILED);

    const auto nowhere = GetPlayerInfo();
    Answer(NetGetPlayerInfoAck{-5, {}});
    EXPECT_EQ(nowhere.error(), ErrorCode::FAILED);
    EXPECT_EQ(AccountSerial(), 0);
    EXPECT_FALSE(StoredSettings::Has("AccountID"));

    const auto player = GetPlayerInfo();
    LogIn(-5);
    EXPECT_EQ(player.error(), ErrorCode::SUCCEED);
    ASSERT_TRUE(Account());
    EXPECT_EQ(Account()->SerialNumber(), -5);
    EXPECT_TRUE(IsInTutorial());
    EXPECT_EQ(StoredSettings::Text("AccountID"), "-5");

    m_Store.unload();
    Load({{"Account", {}}});
    EXPECT_FALSE(Account());

    LogIn(-5);
    EXPECT_TRUE(Account());
    KSDataCache::Clear();
    EXPECT_FALSE(Account());
}

TEST_F(LoginTest, TimesAreShownInLocalTime)
{
    const auto inZone = [](const char* zone) {
        setenv("TZ", zone, 1);
        tzset();
        return GetCurrentTimezoneOffset();
    };
    EXPECT_EQ(inZone("AAA-05:45"), "5"); // East of Greenwich: POSIX counts the other way.
    EXPECT_EQ(inZone("AAA+09:30"), "-9");

    EXPECT_EQ(GetServerOnlineTimeString(), "");
    const auto check = CheckVersion();
    Answer(NetCheckVersionAck{ErrorCode::ERROR_SERVER_MAINTENANCE, 86400});
    EXPECT_EQ(check.error(), ErrorCode::ERROR_SERVER_MAINTENANCE);
    EXPECT_EQ(GetServerOnlineTimeString(), " Maintenance time ends at : 1970/01/01 14:30");
    unsetenv("TZ");
    tzset();
}
