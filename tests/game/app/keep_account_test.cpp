// The client never throws an account away.
#include "app/start/server_configuration.h"
#include "engine/services/credentials.h"
#include "lobby/lobby.h"
#include "lobby/lobby_work.h"
#include "net/client/all_requests.h"
#include "server/economy/goods.h"
#include "server/requests.h"
#include "tests/game/game_test.h"

namespace {

using WLClient::ErrorCode;

// Reaches the lobby once and notes the account and the folder of its login, which the tests
// compare with what is there after the trouble.
struct KeepAccount : GameTest
{
    KeepAccount()
    {
        unsetenv("DBUS_SESSION_BUS_ADDRESS"); // Never the key ring of the user running the tests.
        // Without an address, D-Bus clients can still find the session bus in this folder, so both
        // variables have to go.
        unsetenv("XDG_RUNTIME_DIR");
        m_Game.Reach("lobby");
        m_Account = WLClient::AccountSerial();
        m_Folder = Credentials::Folder();
    }
    void WaitForLobby()
    {
        // The lobby's object alone isn't enough, as it can exist while something is still loading.
        m_Game.WaitUntil("the lobby", [] { return UILobby::Instance && !WLModuleManager::Instance->isLoading(); });
    }

    std::int64_t m_Account;
    Files::Path m_Folder;
};

// Takes the place of the server's handler for the tutorial chest in the last test. The chestID
// carries the amount of gold to pay.
WLClient::NetTutorialChestAck SpendGold(ServerPlayer& player, const WLClient::NetTutorialChest& request)
{
    Pay(player, {.Gold = request.chestID}, ErrorCode::ERROR_SHORT_OF_RESOURCE);
    return {};
}

auto AskToSpend(int gold) { return WLClient::Ask(WLClient::NetTutorialChest{gold}); }

// The result stays empty until the answer is there. It is written through the pointer, so its
// owner must wait for it.
Routine CoSpendOnce(int gold, std::optional<ErrorCode>* result)
{
    const auto answer = co_await RequestAnswerOnce(AskToSpend, gold);
    *result = answer.error();
}

} // namespace

TEST_F(KeepAccount, WhenTheLobbyRefusesItsCodeDuringARecovery)
{
    // Set before the link is cut, so that the login of the reconnect already runs into it.
    m_Server->Refused[WLClient::NetMemberLogin::Op] = ErrorCode::ERROR_MEMBER_LOGIN_RCODE_FAIL;
    CutLink();
    WLClient::Session::Start(WLClientAssistant::Reconnect(ErrorCode::DISCONNECTED));
    m_Game.WaitForMessage();
    // Lifted before the message is answered, or the login after it would be refused as well.
    m_Server->Refused.clear();
    m_Game.Answer();
    // The old lobby has to go first, otherwise WaitForLobby would be content with it and return at
    // once.
    m_Game.WaitUntil("the start", [] { return !UILobby::Instance; });
    WaitForLobby();
    EXPECT_EQ(WLClient::AccountSerial(), m_Account);
    // The client must not have made a second account on the way.
    EXPECT_EQ(m_Server->Accounts.All().size(), 1u);
}

TEST_F(KeepAccount, WhenAnotherServerIsTriedInBetween)
{
    const std::string code = Credentials::Get("MemberRCode");
    // Switches the credentials to the given server and returns the code kept for it, which is
    // empty for a server with another identity.
    const auto codeFor = [](const std::string& url, const std::string& id) {
        ServerConfiguration configuration;
        configuration.ServerID = id;
        Credentials::UseServer(configuration.Identity(url));
        return Credentials::Get("MemberRCode");
    };
    ASSERT_NE(code, "");
    EXPECT_EQ(codeFor("http://127.0.0.1:1/", m_Server->ID()), code); // Its ports change.
    EXPECT_EQ(codeFor("http://127.0.0.1:1/", "another server on this machine"), "");
    // What stands before the @ is a user name and password; the host comes after it. So this isn't
    // the local machine.
    EXPECT_EQ(codeFor("http://127.0.0.1:1@elsewhere.example/", m_Server->ID()), "");
    EXPECT_EQ(codeFor("https://elsewhere.example/", m_Server->ID()), ""); // It can't impersonate ours.
    // Goes to the server chosen last, the foreign one. After the restart our own code must still
    // be there.
    Credentials::Set("MemberRCode", "from elsewhere");
    RestartBoth();
    EXPECT_EQ(WLClient::AccountSerial(), m_Account);
}

TEST_F(KeepAccount, WhenItsFilesAreLostUntilThePlayerAgreesToANewOne)
{
    const struct
    {
        std::string File;
        bool Removed;
        std::string Message;
    } losses[] = {{"credentials", true, "Your saved login is missing."},
                  {"credentials.key", true, "The key to your saved login is missing."},
                  {"credentials", false, "Your saved login or its key is damaged."},
                  {"credentials.key", false, "Your saved login or its key is damaged."}};
    const auto lose = [&](const auto& loss) {
        m_Game.Close();
        // The .previous copy is lost too, so that nothing intact is left to fall back on.
        for (const std::string& name : {loss.File, loss.File + ".previous"})
            loss.Removed ? std::filesystem::remove(m_Folder / name) : Files::Write(m_Folder / name, "damaged");
        m_Game.Close(); // Reads the folder again.
        // The message holds up the start, so the launch fails, but the game keeps running and can
        // be answered.
        EXPECT_THROW(m_Game.Launch(), Driver::Failure);
        EXPECT_TRUE(m_Game.WaitForMessage().starts_with(loss.Message)) << m_Game.Message();
    };
    for (const auto& loss : losses) {
        // Taken before the loss. It is put back before the last answer of the round, which tries
        // again and must find the old account.
        const std::string backup = Files::Read(m_Folder / loss.File).value();
        lose(loss);
        m_Game.Answer(2);
        m_Game.Answer(1); // The player backs out.
        m_Game.Wait(1);
        m_Game.Shot("credentials");
        Files::Write(m_Folder / loss.File, backup);
        m_Game.Answer(1);
        WaitForLobby();
        EXPECT_EQ(WLClient::AccountSerial(), m_Account);
    }

    // This time nothing is put back and the player agrees twice, which is what it takes to get a
    // new account.
    lose(losses[3]);
    m_Game.Answer(2);
    m_Game.Answer(2);
    WaitForLobby();
    const std::int64_t second = WLClient::AccountSerial();
    EXPECT_NE(second, m_Account);
    // The old files are moved aside, not deleted.
    EXPECT_TRUE(Files::Read(m_Folder / "old-credentials-1/credentials"));
    RestartBoth();
    EXPECT_EQ(WLClient::AccountSerial(), second);
}

// Until the login is through, the server refuses everything on the new connection.
TEST_F(KeepAccount, ARequestWaitsForTheLoginOfARunningOrCancelledReconnect)
{
    const ReplacedRequest<SpendGold, WLClient::NetTutorialChest> replaced;
    for (const bool isCancelled : {false, true}) {
        // Starts the request 0 to 7 frames after the reconnect, to meet it at different stages.
        // The 16 rounds spend 16 gold in all.
        for (int frames = 0; frames < 8; ++frames) {
            // Shared with the routine, which may still ask for it after this round. Each round has
            // its own, so cancelling one doesn't touch another.
            const auto keepsRunning = std::make_shared<bool>(true);
            CutLink();
            WLClient::Session::Start(WLClientAssistant::Reconnect(ErrorCode::DISCONNECTED),
                                     [=] { return *keepsRunning; });
            for (int frame = 0; frame < frames; ++frame)
                m_Game.Frame();
            *keepsRunning = !isCancelled;
            // Lets the cancelled reconnect come to its end, so that the request meets a link
            // nobody is restoring.
            if (isCancelled)
                m_Game.Wait(0.5);

            std::optional<ErrorCode> result;
            WLClient::Session::Start(CoSpendOnce(1, &result));
            m_Game.WaitUntil("the answer", [&] { return result.has_value(); });
            EXPECT_EQ(*result, ErrorCode::SUCCEED) << frames << (isCancelled ? " frames, cancelled" : " frames");
            m_Game.Wait(1);
        }
    }
}
