#include "tests/app/start_up.h"

using namespace WLClient;

namespace {

constexpr const char* Maintenance = "Sorry, the servers are under maintenance. Please try again later.";
constexpr const char* NoServer = "Unable to connect to the server. Please check your network connection.(1004)";
constexpr const char* Error = "An error has occurred. Please try again.";

} // namespace

TEST_F(StartUp, LeadsANewPlayerIntoTheLobbyAndKnowsHimAgain)
{
    StoredSettings::Delete(KSGlobalDefine::SAVEKEY_POLICIES_ACCEPTED);
    Program::Main();
    ASSERT_TRUE(RunUntil([] {
        const Ref<UILoading> loading = WLModuleManager::Loading();
        return loading && loading->AcceptPolicies()->Object().ActiveInTree();
    }));
    WLModuleManager::Loading()->AcceptPolicies()->OnClick();
    ASSERT_EQ(Message(), "");
    const std::int64_t player = AccountSerial();
    EXPECT_TRUE(Account());
    EXPECT_EQ(StoredSettings::Text(KSGlobalDefine::SAVEKEY_PUBLIC_IP), "127.0.0.1");

    WLModuleManager::Instance->Restart();
    RunUntil([] { return !IsInLobby(); });
    EXPECT_EQ(Message(), "");
    EXPECT_EQ(AccountSerial(), player);
    EXPECT_TRUE(Account());
}

// In the order of the start: each failure is shown, and is over by the time that the player closes its message.
TEST_F(StartUp, TellsOfEveryFailureAndGoesOnWhenItIsOver)
{
    const struct
    {
        std::int16_t Request;
        ErrorCode Code;
        std::string Told;
    } refusals[] = {
        {NetCheckVersion::Op, ErrorCode::ERROR_SERVER_MAINTENANCE, Maintenance},
        {NetCheckVersion::Op, ErrorCode::ERROR_MEMBER_LOGIN_CLIENT_OUTDATED, "Update required."},
        {NetCheckVersion::Op, ErrorCode::ERROR_MEMBER_LOGIN_WAIT_FOR_STORE,
         "Awaiting the latest release. Please check back again soon!"},
        {NetCheckVersion::Op, ErrorCode::FAILED, std::string(Error) + "(1003)"},
        {NetGetRCode::Op, ErrorCode::ERROR_SERVER_MAINTENANCE, Maintenance},
        {NetGetRCode::Op, ErrorCode::FAILED, "Connection failed. Please try again later.(1001)"},
        {NetMemberLogin::Op, ErrorCode::ERROR_SERVER_MAINTENANCE, Maintenance},
        {NetMemberLogin::Op, ErrorCode::FAILED, "Login failed. Please try again later.(1002)"},
        {NetLogin::Op, ErrorCode::ERROR_ACCOUNT_SUSPENDED, "Suspended"},
        {NetLogin::Op, ErrorCode::FAILED, NoServer},
    };
    bool hasNetwork = false;
    const auto network = std::exchange(Platform::HasNetwork, [&](std::string_view) { return hasNetwork; });
    m_Web.Say("/server.json", 500, R"({"DeliveredIP":"10.0.0.1"})"); // Not meant for anybody.
    Program::Main();

    RunUntil([] { return UIMessage::Instance && UIMessage::Instance->isShown(); });
    EXPECT_EQ(UIMessage::Instance->Content(), "Connection failed. Please check your network connection status.");
    hasNetwork = true;
    Run(2);
    EXPECT_FALSE(UIMessage::Instance->isShown());
    m_Web.Say("/server.json", 200, R"({"ForceMaintenance":true})");
    EXPECT_EQ(Message(), Maintenance);
    m_Server->Refused[refusals[0].Request] = refusals[0].Code;
    m_Server->MaintenanceEnd = 0xffffffff;
    m_Web.SayAsUsual("/server.json");
    Press();

    for (std::size_t i = 0; i < std::size(refusals); ++i) {
        EXPECT_EQ(Message(), refusals[i].Told) << i;
        m_Server->Refused.clear();
        if (i + 1 < std::size(refusals))
            m_Server->Refused[refusals[i + 1].Request] = refusals[i + 1].Code;
        Press();
    }
    EXPECT_EQ(Message(), "");
    Platform::HasNetwork = network;
}
