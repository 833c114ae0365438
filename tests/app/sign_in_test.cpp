#include "tests/app/start_up.h"
#include "tests/app/test_games_service.h"
#include "tests/expected_errors.h"

using namespace WLClient;

namespace {

class SignIn : public StartUp
{
protected:
    SignIn() { KsSocialAuth::Service = m_Service; }

    static std::string Code() { return Credentials::Get(KSGlobalDefine::SAVEKEY_MEMBER_RCODE); }

    const std::shared_ptr<TestGamesService> m_Service = std::make_shared<TestGamesService>();
};

} // namespace

TEST_F(SignIn, RunsOnceUnlessItIsAskedForAgain)
{
    m_World.Create("Games").Add<KsSocialAuth>();
    EXPECT_TRUE(KsSocialAuth::Authenticate(false));
    EXPECT_FALSE(KsSocialAuth::Authenticate(true)); // One is in progress.
    m_Service->Answer(false);
    EXPECT_TRUE(KsSocialAuth::IsAuthFinish());
    EXPECT_FALSE(KsSocialAuth::GetAuthResult());
    EXPECT_FALSE(KsSocialAuth::Authenticate(false));
    EXPECT_TRUE(KsSocialAuth::Authenticate(true));
    m_Service->Answer(true);
    EXPECT_EQ(KsSocialAuth::GetSocialName(), "Vega");
    EXPECT_FALSE(KsSocialAuth::Authenticate(true)); // The player is signed in.
}

TEST_F(SignIn, UsesTheDevicesSignedInUser)
{
    m_World.Create("Games").Add<KsSocialAuth>();
    m_Service->SignedIn = true;
    EXPECT_FALSE(KsSocialAuth::Authenticate(false));
    EXPECT_TRUE(KsSocialAuth::IsAuthFinish());
    EXPECT_TRUE(KsSocialAuth::GetAuthResult());
    EXPECT_EQ(KsSocialAuth::GetSocialId(), "id");
}

TEST_F(SignIn, TimesOutAfterHalfAMinute)
{
    ExpectError("KsSocialAuth.Authenticate() should finish");
    Program::Main();
    Run(25);
    EXPECT_FALSE(WLClient::Account());
    EXPECT_EQ(Message(), "");
    EXPECT_EQ(OwnSocialAccount().Type, SocialIDType::None);
}

TEST_F(SignIn, DecidesWhoseAccountTheDevicePlaysWith)
{
    const auto begin = [this](const std::string& storedID) {
        StoredSettings::SetText(KSGlobalDefine::SAVEKEY_SOCIAL_ID, storedID);
        m_Service->SignedIn = KsSocialAuth::IsAuthFinish(); // From then on.
        if (WLModuleManager::Instance)
            WLModuleManager::Instance->Restart();
        else
            Program::Main();
        RunUntil([] { return !IsInLobby(); });
        if (!KsSocialAuth::IsAuthFinish()) {
            RunUntil([this] { return m_Service->Done != nullptr; });
            m_Service->Answer(true);
        }
        return Message();
    };
    // A new device gets an account for the identity, and remembers it from then on.
    EXPECT_EQ(begin(""), "");
    EXPECT_EQ(OwnSocialAccount().ID, "id");
    const std::string first = Code();
    EXPECT_EQ(begin("id"), "");
    EXPECT_EQ(Code(), first);

    // Somebody else has signed in since.
    EXPECT_EQ(begin("another"), "");
    const std::string second = Code();
    EXPECT_NE(second, first);

    // The device's account isn't linked to any identity: the player decides.
    EXPECT_EQ(begin(""), "Connect Vega?");
    m_Server->Refused[NetMemberLogin::Op] = ErrorCode::FAILED;
    Press(1);
    EXPECT_EQ(Message(), "Login failed. Please try again later. (1002)");
    m_Server->Refused.clear();
    Press(); // The player isn't asked again.
    EXPECT_EQ(Message(), "");
    EXPECT_EQ(Code(), second);
    EXPECT_EQ(OwnSocialAccount().Type, SocialIDType::None);
    EXPECT_EQ(begin(""), "Connect Vega?");
    Press(0);
    EXPECT_EQ(Message(), "Sure?");
    Press(0);
    EXPECT_EQ(Message(), "");
    EXPECT_NE(Code(), second);
    EXPECT_EQ(StoredSettings::Text(KSGlobalDefine::SAVEKEY_SOCIAL_ID), "id");
}
