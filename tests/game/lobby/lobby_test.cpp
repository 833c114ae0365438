#include "lobby/lobby.h"

#include "app/content/sprite_manager.h"
#include "app/drawing_pace.h"
#include "app/web/deep_link.h"
#include "map/playable/playable_manager.h"
#include "net/client/all_requests.h"
#include "server/economy/goods.h"
#include "server/matches/trophies.h"
#include "tests/engine/core/memory_content.h"
#include "tests/game/game_test.h"
#include "ui/windows/message_box.h"

namespace {

class Lobby : public GameTest
{
protected:
    Lobby() { m_Game.Reach("lobby"); }

    void LoadAgain()
    {
        WLModuleManager::Instance->LoadModule(WLModuleManager::LOBBY);
        m_Game.Reach("lobby");
    }
    void OpenWindow(const std::string& name = "PLAIN_WINDOW")
    {
        UILobby::Instance->DoWork(ShowWindow(name));
        m_Game.WaitFor(name);
    }

    const MemoryContent m_Windows{{{"templates/resource/window/PLAIN_WINDOW.yaml", "Window: {}"},
                                   {"templates/resource/window/FULL_WINDOW.yaml", "Window: { Style: FullScreen }"},
                                   {"templates/resource/window/TEXT_WINDOW.yaml", "TextWindow: {}"}}};
};

// A task that runs until it is told to finish.
struct Work
{
    bool Began = false, MayEnd = false;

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
    const auto named =
        co_await Request(ClientErrors::Recommend, WLClient::RecommendSet, 77, "a text with memory of its own");
    *answers += named.data().errorCode == WLClient::ErrorCode::SUCCEED;
}

class TextWindow final : public UIGenericWindow
{
public:
    void Show(std::string text) { Text = std::move(text); }
    std::string Text;
};
REGISTER_COMPONENT(TextWindow, "TextWindow");

} // namespace

TEST_F(Lobby, ShowsTrophiesThatOthersHaveTaken)
{
    EditPlayer([](ServerPlayer& player) { player.Account.Trophy(1000); });
    m_Game.WaitForText("Strip/Trophy", "1,000");
    m_Server->Transactions.Run([this] { MoveTrophies(Player(), -76); });
    m_Game.WaitForText("Strip/Trophy", "924");
}

TEST_F(Lobby, ShowsNoGoalAtTheHighestLevel)
{
    const auto reach = [this](int level) {
        EditPlayer([=](ServerPlayer& player) { player.Account.Level(level); });
        m_Game.WaitForText("Strip/Level", std::to_string(level));
        return m_Game.Text("Strip/Experience");
    };
    EXPECT_EQ(reach(29), "0/850");
    EXPECT_EQ(reach(30), "");
}

TEST_F(Lobby, DrawsHalfAsManyPicturesWhileNobodyTouchesIt)
{
    DrawingPace pace;
    const auto drawn = [&](int frames) {
        int count = 0;
        for (int i = 0; i < frames; ++i, m_Game.Frame())
            count += pace.DrawsNext();
        return count;
    };
    EXPECT_EQ(drawn(30), 30);
    drawn(300);
    EXPECT_EQ(drawn(30), 15);
    World::Current().Get<Input>().Add(PointerInput{});
    EXPECT_EQ(drawn(30), 30);
}

TEST_F(Lobby, DoesOnePieceOfWorkAtATime)
{
    UILobby& lobby = *UILobby::Instance;
    const auto first = std::make_shared<Work>(), dropped = std::make_shared<Work>(), second = std::make_shared<Work>(),
               third = std::make_shared<Work>();
    lobby.DoWork(Work::Do(first));
    lobby.DoWork(Work::Do(dropped));
    lobby.PostWork(Work::Do(second));
    lobby.PostWork(Work::Do(third));
    m_Game.Frame();
    EXPECT_TRUE(first->Began);
    EXPECT_FALSE(second->Began);

    first->MayEnd = true;
    m_Game.Wait(0.1);
    EXPECT_TRUE(second->Began);
    EXPECT_FALSE(third->Began);
    second->MayEnd = true;
    m_Game.Wait(0.1);
    EXPECT_TRUE(third->Began);
    EXPECT_FALSE(dropped->Began);
}

TEST_F(Lobby, SendsARequestAgainOnceTheLinkIsRestored)
{
    const auto answers = std::make_shared<int>();
    UILobby::Instance->DoWork(NameInviter(answers));
    m_Server.Time.Advance(10.1); // The server hasn't been stepped, so the request times out.
    m_Game.Frame();
    EXPECT_EQ(*answers, 0);
    m_Game.WaitUntil("the first answer", [&] { return *answers > 0; });

    LoseAnswerTo<WLClient::NetRecommendSet>();
    UILobby::Instance->DoWork(NameInviter(answers));
    m_Game.WaitUntil("the second answer", [&] { return *answers > 1; });
    EXPECT_EQ(TimesSent<WLClient::NetRecommendSet>(), 4);
    EXPECT_EQ(m_Game.Message(), ""); // The player has noticed nothing.
}

TEST_F(Lobby, ShowsAWindowOnceItIsLoaded)
{
    ExpectError("the content has no templates/resource/window/NO_WINDOW.yaml");
    UILobby::Instance->DoWork(ShowWindow("NO_WINDOW"));
    m_Game.Wait(0.1);
    UILobby::Instance->DoWork(
        ShowWindow<TextWindow>("TEXT_WINDOW", std::string("A text that needs memory of its own")));
    m_Game.Wait(0.1);
    const auto* window = UIWindowManager::FindWindow<TextWindow>("TEXT_WINDOW");
    ASSERT_TRUE(window);
    EXPECT_EQ(window->Text, "A text that needs memory of its own");
}

TEST_F(Lobby, ShowsARefusalAndEndsTheTask)
{
    const auto answers = std::make_shared<int>();
    m_Server->Refused[WLClient::NetRecommendSet::Op] = WLClient::ErrorCode::FAILED;
    UILobby::Instance->DoWork(NameInviter(answers));
    EXPECT_TRUE(m_Game.WaitForMessage().ends_with("(1025)")) << m_Game.Message();
    EXPECT_EQ(*answers, 0);

    const auto next = std::make_shared<Work>(); // The slot is free while the message shows.
    UILobby::Instance->DoWork(Work::Do(next));
    EXPECT_TRUE(next->Began);
}

TEST_F(Lobby, TheBackKeyLeadsOutStepByStep)
{
    UILobby& lobby = *UILobby::Instance;
    const RectTransform* const home = lobby.PageManager()->currentPage();
    RectTransform& other = World::Current().Create("Other", home->Object().Parent()).Add<RectTransform>();
    lobby.GotoPage(other);
    OpenWindow();
    UIMessage::Instance->Show2("Change the language?", "Yes", "No");

    m_Game.Back();
    EXPECT_EQ(m_Game.Message(), "");
    UIMessage::Instance->Show("The language has changed.", "OK");
    m_Game.Back();
    EXPECT_EQ(m_Game.Message(), "");
    {
        const WaitNotice notice("Please wait");
        m_Game.Back();
        EXPECT_EQ(m_Game.Message(), "Please wait");
    }
    EXPECT_EQ(UIWindowManager::Instance->Count(), 1);
    m_Game.Back();
    EXPECT_EQ(UIWindowManager::Instance->Count(), 0);
    EXPECT_EQ(lobby.PageManager()->currentPage(), &other);
    m_Game.Back();
    EXPECT_EQ(lobby.PageManager()->currentPage(), home);
    EXPECT_EQ(m_Game.Message(), "");

    m_Game.Back();
    EXPECT_NE(m_Game.Message(), ""); // The quit prompt.
    m_Game.Back();
    EXPECT_EQ(m_Game.Message(), "");
    m_Game.Frame();
    m_Game.Back();
    m_Game.Answer(2);
    m_Game.Frame();
    EXPECT_FALSE(m_Game.HasQuit());
    m_Game.Back();
    m_Game.Answer(1);
    EXPECT_TRUE(m_Game.HasQuit());
}

TEST_F(Lobby, ItsWindowsCloseWhenItUnloads)
{
    OpenWindow();
    LoadAgain();
    EXPECT_EQ(UIWindowManager::Instance->Count(), 0);
    EXPECT_FALSE(UIWindowManager::FindWindow("PLAIN_WINDOW"));

    m_Game.Back();
    m_Game.WaitForMessage(); // The quit prompt.
    LoadAgain();
    EXPECT_EQ(m_Game.Message(), "");
}

TEST_F(Lobby, TheBusyIconDoesNotFlicker)
{
    m_Game.WaitUntilGone("Screen/Busy");
    KSPlayableManager::Instance->LockPlayable = true; // The map would show the icon too.
    UILobby& lobby = *UILobby::Instance;
    const SceneObject& icon = *lobby.Object().Find("Screen/Busy");
    lobby.SetLoadingIcon(true);
    lobby.SetLoadingIcon(true);
    lobby.SetLoadingIcon(false);
    m_Game.Wait(1.5);
    EXPECT_TRUE(icon.Active());
    lobby.SetLoadingIcon(false);
    m_Game.Wait(0.5);
    lobby.SetLoadingIcon(true);
    m_Game.Wait(1);
    EXPECT_TRUE(icon.Active());
    lobby.SetLoadingIcon(false);
    m_Game.Wait(1.1);
    EXPECT_FALSE(icon.Active());
}

TEST_F(Lobby, ItemsGainedHereOrElsewhereFlyToThePortrait)
{
    // How many icons are in flight, once the effect has begun. They must show the item.
    const auto flying = [this](const char* icon) {
        const SceneObject& burst = *UILobby::Instance->UserPanel()->Object().Find("Materials");
        m_Game.WaitUntil("the icons", [&] { return burst.ChildCount() > 1; });
        EXPECT_EQ(burst.Child(1).Get<Image>()->Sprite(), KSSpriteManager::GetSprite(icon));
        return burst.ChildCount() - 1;
    };
    EditPlayer([](ServerPlayer& player) { Grant(player, {.Things = {{{"Item", 141000010}, 3}}}); });
    EXPECT_EQ(flying("items/cells"), 10u);
    UILobby::Instance->UserPanel()->PlaySupply(UIUserPanel::SupplyGlow | UIUserPanel::SupplyIcons);
    m_Game.Wait(0.4);
    EXPECT_TRUE(m_Game.IsShown("Strip/ActionPoints/Glow"));
    m_Game.Shot("gains");

    m_Server->Transactions.Run([&] { Grant(Player(), {.Things = {{{"Item", 141000110}, 100}}}); });
    WLModuleManager::Instance->LoadModule(WLModuleManager::LOBBY);
    m_Game.WaitUntil("the lobby", [] { return WLModuleManager::Instance->IsIn(WLModuleManager::LOBBY); });
    EXPECT_EQ(flying("items/screws"), 70u);
}

TEST_F(Lobby, CountsWhatADialogPaysAtOnceAndTheRestOnceItIsSeen)
{
    const auto pay = [this](int gold) { EditPlayer([=](ServerPlayer& player) { player.Account.Gold(gold); }); };
    OpenWindow();
    pay(1500);
    m_Game.WaitForText("Strip/Gold", "1,500");
    m_Game.Back();

    OpenWindow("FULL_WINDOW");
    pay(2000);
    m_Game.Wait(2);
    EXPECT_EQ(m_Game.Text("Strip/Gold"), "1,500");
    m_Game.Back();
    m_Game.WaitForText("Strip/Gold", "2,000");
}

TEST_F(Lobby, FollowsInAppLinksWhileItIsRegistered)
{
    const auto send = [](const std::string& page) {
        WLDeepLink::linkBehaviour().Next(
            WLDeepLinkData::Parse("brightfall://deeplink.ingame/lobby?cmd=goto&val=" + page));
    };
    UILobby& lobby = *UILobby::Instance;
    send("page-card");
    EXPECT_TRUE(lobby.IsAtHome());
    lobby.RegisterDeepLink();
    EXPECT_FALSE(lobby.IsAtHome());
    send("page-town");
    EXPECT_TRUE(lobby.IsAtHome());
    lobby.UnregisterDeepLink();
    send("page-card");
    EXPECT_TRUE(lobby.IsAtHome());
}

TEST_F(Lobby, FetchesTheServersTimeOnRequest)
{
    const std::int64_t before = WLClient::ServerTimestamp();
    m_Game.Wait(3);
    UILobby::Instance->GetServerTimestamp();
    m_Game.WaitUntil("the time", [&] { return WLClient::ServerTimestamp() >= before + 3; });
}

TEST_F(Lobby, ALongPressOnTheLureButtonOpensNothing)
{
    m_Game.Press(m_Game.PointOf("Town/Lures"));
    m_Game.Wait(1.2);
    m_Game.Release();
    m_Game.Wait(1);
    EXPECT_FALSE(UIWindowManager::Instance->TopWindow());
    m_Game.Tap("Town/Lures");
    m_Game.WaitFor("LURE_BACKPACK_UI");
}
