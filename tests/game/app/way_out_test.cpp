// Whatever goes wrong with the server, the player gets a message and has a way out.

#include "engine/audio/audio_source.h"
#include "engine/services/credentials.h"
#include "kit/saved_keys.h"
#include "tests/game/game_test.h"
#include "tests/server/test_client.h"

TEST_F(GameTest, AnUnreachableServerIsReportedAndEnterTriesAgain)
{
    m_Server.Stop();
    // The launch fails, but its message stays open and is answered further down.
    EXPECT_THROW(m_Game.Launch(), Driver::Failure);
    EXPECT_TRUE(m_Game.Message().starts_with("Unable to connect")) << m_Game.Message();
    m_Game.PointOf("Message/First");
    m_Game.Shot("unreachable");
    // The server is back before Enter is pressed, so the new attempt can succeed.
    RestartServer();
    m_Game.PressKey(KeyInput::Key::Enter);
    m_Game.Reach("lobby");
}

TEST_F(GameTest, TheBoxAfterALostServerCanQuit)
{
    m_Game.Reach("lobby");
    m_Server.Stop();
    m_Game.WaitForMessage(120);
    // The server is still gone, so trying again leads to another box, whose second button quits.
    m_Game.Answer(1);
    m_Game.Answer(2);
    EXPECT_TRUE(m_Game.HasQuit());
}

TEST_F(GameTest, ALoginOnAnotherDeviceEndsTheGame)
{
    m_Game.Reach("lobby");
    TestClient other(m_Server);
    // Uses the code this game has saved, so it is the same account.
    other.LogIn(Credentials::Get(KSGlobalDefine::SAVEKEY_MEMBER_RCODE));
    EXPECT_EQ(m_Game.WaitForMessage(), "Your account was opened on another device.");
    m_Game.PointOf("Message/First");
    m_Game.Back(); // Nobody quits by that: the message comes again.
    m_Game.Wait(1);
    EXPECT_FALSE(m_Game.HasQuit());
    m_Game.WaitForMessage();
    m_Game.Answer();
    EXPECT_TRUE(m_Game.HasQuit());
}

TEST_F(GameTest, ButtonsSound)
{
    m_Game.Reach("lobby");
    m_Game.Back();
    // The tap on this button is what has to sound.
    m_Game.Answer(2);
    const std::vector<AudioSource*> playing = m_Game.WaitFor("MASTER/SE").GetInChildren<AudioSource>();
    ASSERT_FALSE(playing.empty());
    // Other sounds may be playing as well, so only the last source is compared.
    EXPECT_EQ(playing.back()->Sound()->Name(), "ui/tap");
}
