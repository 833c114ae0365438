/*
 * Tests the loaded lobby: how it runs work, repeats requests, reports refusals, shows windows,
 * handles the back key and clears up after itself. The helper routines report through shared
 * pointers, so a test can watch them from outside. Frames only moves the client, while RunUntil
 * also lets the server answer, and this difference serves to hold an answer back.
 */
#include "tests/lobby/lobby.h"

#include "app/platform.h"

using namespace WLClient;

namespace {

// A piece of work that lasts until it is told to end.
struct Work
{
    bool Began = false, MayEnd = false;

    // The routine owns a share of the work, so its flags last as long as the routine does.
    static Routine Do(std::shared_ptr<Work> work)
    {
        work->Began = true;
        while (!work->MayEnd)
            co_await NextFrame();
    }
};

// Counts the answers.
Routine NameInviter(std::shared_ptr<int> answers)
{
    const auto named = co_await Request(ClientErrors::Recommend, RecommendSet, 77, "a text with memory of its own");
    *answers += named.data().errorCode == ErrorCode::SUCCEED;
}

class TextWindow final : public UIGenericWindow
{
public:
    void Show(std::string text) { Text = std::move(text); }
    std::string Text;
};
REGISTER_COMPONENT(TextWindow, "TextWindow");

} // namespace

TEST_F(Lobby, DoesOnePieceOfWorkAtATime)
{
    Enter();
    UILobby& lobby = *UILobby::Instance;
    const auto first = std::make_shared<Work>(), dropped = std::make_shared<Work>(), second = std::make_shared<Work>(),
               third = std::make_shared<Work>();
    lobby.DoWork(Work::Do(first));
    lobby.DoWork(Work::Do(dropped));
    // DoWork drops a piece when one is running, whereas PostWork puts it in a queue, taken in
    // order.
    lobby.PostWork(Work::Do(second));
    lobby.PostWork(Work::Do(third));
    Frame();
    EXPECT_TRUE(first->Began);
    EXPECT_FALSE(second->Began);

    first->MayEnd = true;
    Frames(0.05);
    EXPECT_TRUE(second->Began);
    EXPECT_FALSE(third->Began);
    second->MayEnd = true;
    Frames(0.05);
    EXPECT_TRUE(third->Began);
    EXPECT_FALSE(dropped->Began);
}

TEST_F(Lobby, SendsARequestAgainOnceTheLinkIsRestored)
{
    Enter();
    const auto answers = std::make_shared<int>();
    UILobby::Instance->DoWork(NameInviter(answers));
    Frames(10.1); // The server is silent.
    EXPECT_EQ(*answers, 0);
    // Now the server is served, and the repeated request gets its answer without a new DoWork.
    RunUntil([&] { return *answers > 0; });

    UILobby::Instance->DoWork(NameInviter(answers));
    Disconnect();
    RunUntil([&] { return *answers > 1; });
    EXPECT_EQ(Message(), ""); // The player has noticed nothing.
}

TEST_F(Lobby, ShowsAWindowOnceItIsLoaded)
{
    Enter();
    const MemoryContent content(MemoryContent::Files{{"templates/resource/window/TEXT_WINDOW.yaml", "TextWindow: {}"}});
    // This window has no template. Its failure must free the slot, or the next DoWork would be
    // dropped.
    UILobby::Instance->DoWork(ShowWindow("NO_WINDOW"));
    Frames(0.1);
    // The extra argument goes to TextWindow::Show once the window is there; the text must outlast
    // the temporary it came from.
    UILobby::Instance->DoWork(
        ShowWindow<TextWindow>("TEXT_WINDOW", std::string("A text that needs memory of its own")));
    Frames(0.1);
    const auto* window = UIWindowManager::FindWindow<TextWindow>("TEXT_WINDOW");
    ASSERT_TRUE(window);
    EXPECT_EQ(window->Text, "A text that needs memory of its own");
}

TEST_F(Lobby, TellsOfARefusalAndGoesNoFurther)
{
    Enter();
    const auto answers = std::make_shared<int>();
    m_Server->Refused[NetRecommendSet::Op] = ErrorCode::FAILED;
    UILobby::Instance->DoWork(NameInviter(answers));
    RunUntil([this] { return m_Message.isShown(); });
    // 1025 is the number of ClientErrors::Recommend, which NameInviter gives to its request.
    EXPECT_TRUE(Message().ends_with("(1025)")) << Message();
    EXPECT_EQ(*answers, 0);

    const auto next = std::make_shared<Work>(); // The slot is free while the message shows.
    UILobby::Instance->DoWork(Work::Do(next));
    EXPECT_TRUE(next->Began);
}

TEST_F(Lobby, TheBackKeyLeadsOutStepByStep)
{
    Enter();
    UILobby& lobby = *UILobby::Instance;
    const SceneObject& pages = lobby.PageManager()->Object();
    lobby.GotoPage(*pages.Find("Shop")->Get<RectTransform>());
    lobby.DoWork(ShowWindow("MAIL_WINDOW"));
    Frames(0.5);
    ASSERT_EQ(m_Manager.Count(), 1);

    // Each press undoes one step: first the window, then the page, and on the home page it asks
    // whether to quit.
    PressBack();
    EXPECT_EQ(m_Manager.Count(), 0);
    EXPECT_TRUE(lobby.CheckIsInPage(pages.Find("Shop")->Get<RectTransform>()));
    PressBack();
    EXPECT_TRUE(lobby.CheckIsInPage(pages.Find("Town")->Get<RectTransform>()));
    EXPECT_FALSE(m_Message.isShown());

    int quits = 0;
    // Quit is global and its replacement refers to the local counter, so the old function must be
    // put back at the end.
    const auto quit = std::exchange(Platform::Quit, [&quits] { ++quits; });
    PressBack();
    EXPECT_TRUE(m_Message.isShown());
    // Pressed while the question shows, the key only closes it.
    PressBack();
    EXPECT_FALSE(m_Message.isShown());
    Frame();
    PressBack();
    Press("Second");
    Frame();
    EXPECT_EQ(quits, 0);
    PressBack();
    Press("First");
    EXPECT_EQ(quits, 1);
    Platform::Quit = quit;
}

TEST_F(Lobby, WhatItHasOpenedGoesWithIt)
{
    Enter();
    UILobby::Instance->DoWork(ShowWindow("MAIL_WINDOW"));
    Frames(0.5);
    ASSERT_EQ(m_Manager.Count(), 1);
    Enter();
    EXPECT_EQ(m_Manager.Count(), 0);
    EXPECT_FALSE(UIWindowManager::FindWindow("MAIL_WINDOW"));

    PressBack(); // To the home page.
    PressBack();
    ASSERT_TRUE(m_Message.isShown()); // Whether to quit.
    Enter();
    EXPECT_FALSE(m_Message.isShown());
}

TEST_F(Lobby, TheBusyIconDoesNotFlicker)
{
    Enter();
    UILobby& lobby = *UILobby::Instance;
    const SceneObject& icon = *lobby.Object().Find("Busy");
    lobby.SetLoadingIcon(true);
    lobby.SetLoadingIcon(true);
    // Two requests and one release leave one open, so the icon stays.
    lobby.SetLoadingIcon(false);
    Frames(1.5);
    EXPECT_TRUE(icon.Active());
    lobby.SetLoadingIcon(false);
    Frames(0.5);
    // Asked for again before the delayed hiding, the icon stays; without a new request it is gone
    // after 1.1 seconds.
    lobby.SetLoadingIcon(true);
    Frames(1);
    EXPECT_TRUE(icon.Active());
    lobby.SetLoadingIcon(false);
    Frames(1.1);
    EXPECT_FALSE(icon.Active());
}
