#include "app/web/deep_link.h"
#include "app/web/invitation_links.h"
#include "battle/battle_module.h"
#include "coreobjects/records/cards.h"
#include "datacenters/data_center.h"
#include "datacenters/player_progress.h"
#include "driver/stops/battle_stops.h"
#include "engine/core/world.h"
#include "lobby/chest_reveal.h"
#include "net/client/goods/open_chest.h"
#include "server/economy/goods.h"
#include "server/economy/progress.h"
#include "server/people/mailbox.h"
#include "social/people/naming_windows.h"
#include "social/people/player_actions.h"
#include "tests/game/game_test.h"
#include "tests/local_http_server.h"
#include "tests/server/test_client.h"
#include "ui/windows/window_manager.h"

namespace {

using namespace WLClient;

struct SocialControl final : Component
{
    static void Describe(auto& type)
    {
        type.Method("OnToChatBotAction", &SocialControl::OnToChatBotAction);
        type.Method("OnUnbindAction", &SocialControl::OnUnbindAction);
    }
    void OnToChatBotAction() { Asked += "chat "; }
    void OnUnbindAction() { Asked += "unbind "; }

    std::string Asked;
};

class PeopleTest : public GameTest
{
protected:
    // Opens the page's window once the last one is closed.
    void Open(std::string_view button)
    {
        while (UIWindowManager::Instance->TopWindow()) {
            m_Game.Back();
            m_Game.Wait(1);
        }
        m_Game.Tap(button);
    }
};

TEST_F(PeopleTest, ALinkedNetworkHasActionsOfItsOwn)
{
    m_Game.Reach("lobby");
    SceneObject& mail = m_Game.WaitFor("Right/Mail");
    const auto& control = mail.Add<SocialControl>();
    for (const std::string action : {"ToChatBot", "Unbind"}) {
        ShowSocialActionWindow(*RectTransform::Of(mail));
        m_Game.WaitFor("USER_ACTION_WINDOW/" + action);
        EXPECT_FALSE(m_Game.IsShown("USER_ACTION_WINDOW/Info"));
        m_Game.Shot("social-actions");
        m_Game.Tap("USER_ACTION_WINDOW/" + action);
        m_Game.WaitUntilGone("USER_ACTION_WINDOW");
    }
    EXPECT_EQ(control.Asked, "chat unbind ");
}

TEST_F(PeopleTest, TheMenuOfAPlayerDoesNotOutliveItsList)
{
    m_Game.Reach("records");
    DelayAnswers(1);
    m_Game.Tap("REVIEW_WINDOW/Row 0/Left");
    m_Game.Back();
    m_Game.Wait(3);
    EXPECT_FALSE(m_Game.IsShown("USER_ACTION_WINDOW"));
}

TEST_F(PeopleTest, ANameALinkAndAFriend)
{
    m_Game.Reach("rename");
    TestClient guest(m_Server);
    guest.LogIn();
    guest.Ask(NetChangePlayerName{"Vega"});
    m_Server->Accounts.Find(guest.ID)->Account.Gold(5000);
    guest.Ask(NetGuildCreate{0, "Comets", "GF_2", "GB_3", "", CoreObjects::EGuildAllowWay::AutoAllow, 0, 40000001});
    m_Game.TypeKeys("v e"); // The window waits for it. A name has no spaces.
    EXPECT_EQ(m_Game.Text("ModifyName_WINDOW/Input/Text"), "ve");
    m_Game.TapAt({20, 20}); // Beside it.
    m_Game.TypeKeys("!");
    m_Game.PressKey(KeyInput::Key::Enter);
    m_Game.WaitFor("ModifyName_WINDOW/Warning"); // Refused, and the player can type on.
    m_Game.PressKey(KeyInput::Key::Erase);
    m_Game.TypeKeys("ga");
    m_Game.PressKey(KeyInput::Key::Enter);
    m_Game.WaitFor("ModifyName_WINDOW/Warning"); // Taken, but a free one is suggested.
    m_Game.Shot("name-taken");
    m_Game.Tap("ModifyName_WINDOW/Confirm");
    m_Game.WaitUntilGone("ModifyName_WINDOW");
    const std::string name = m_Game.Text("USER_WINDOW/Name");
    EXPECT_TRUE(name.starts_with("vega") && name.size() > 4) << name;
    m_Game.Back();
    m_Game.WaitForText("Strip/Profile/Name", name);

    m_Game.Reach("invite");
    m_Game.Answer();
    const std::string link = World::Current().Get<Input>().ClipBoard();
    const auto invitation = KSDynamicLinksHandler::ParseUrlQueryParameters(WLDeepLinkData::Parse(link).args["link"]);
    ASSERT_EQ(invitation.at("iv"), std::to_string(Player().ID()));
    guest.Ask(NetRecommendSet{Player().ID(), invitation.at("sp")});
    m_Game.WaitForText("Friend 0/Name", "Vega"); // In the window that is still open.

    Open("Right/Mail");
    m_Game.WaitForText("MAIL_WINDOW/Mail 0/Title", "“Vega”");
    m_Game.Tap("Mail 1/Redeem");
    m_Game.Answer();
    m_Game.WaitUntilGone("MAIL_WINDOW/Mail 1");
    m_Game.Tap("Mail 0/Delete");
    m_Game.WaitFor("MAIL_WINDOW/Empty");
    m_Game.WaitUntilGone("Right/Mail/Badge");

    Open("Right/Recommend");
    m_Game.WaitForText("Friend 0/Name", "Vega");
    m_Game.WaitForText("Friend 0/State", "Online");
    EXPECT_TRUE(m_Game.IsShown("Friend 0/Emblem"));
    m_Game.Shot("friend");
    m_Game.Tap("Friend 0");
    m_Game.WaitForText("USER_ACTION_WINDOW/Name", "Vega");
    m_Game.Shot("friend-actions");
    m_Game.Tap("USER_ACTION_WINDOW/Match");
    m_Game.WaitFor("INVITE_WINDOW");
    guest.Ask(NetMatchInvitedCancel{});
    m_Game.WaitUntilGone("INVITE_WINDOW");

    for (int i = 0; i < 10; ++i)
        CountProgress(*m_Server->Accounts.Find(guest.ID), Progress::Win);
    m_Game.Tap("RECOMMEND_WINDOW/Tabs/Invited");
    m_Game.Tap("Invited 0/Ready");
    m_Game.WaitFor("Invited 0/Received");
    m_Game.Shot("invited");
    const int tickets = Player().Account.Tickets();
    EXPECT_GT(tickets, 0);
    m_Game.Tap("RECOMMEND_WINDOW/Foot/Tickets");
    m_Game.Tap("Spin1");
    m_Game.WaitFor("Result/Cells/#0");
    EXPECT_EQ(Player().Account.Tickets(), tickets - 1);
    m_Game.Tap("WheelPanel/Result");
    m_Game.Back();
    m_Game.Wait(1);

    guest.StartProtectedMatch();
    m_Game.Tap("RECOMMEND_WINDOW/Tabs/Friends");
    m_Game.Tap("Friend 0/Watch");
    EXPECT_EQ(BattleStops::WaitUntilRunning(m_Game).Session().Kind, BattleKind::Watched);
}

TEST_F(PeopleTest, TheFirstNameIsAskedForUntilItIsAccepted)
{
    m_Game.Reach("lobby");
    TestClient guest(m_Server);
    guest.LogIn();
    guest.Ask(NetChangePlayerName{"Vega"});
    ShowNamingWindow();
    m_Game.PointOf("NAMING_WINDOW/Input");
    m_Game.TapAt({20, 20});
    m_Game.Back(); // Neither closes the window nor ends the typing.
    m_Game.TapAt({20, 20});
    m_Game.TypeKeys("vega");
    const Vec2 confirm = m_Game.PointOf("NAMING_WINDOW/Confirm");
    m_Game.TapAt(confirm);
    m_Game.Wait(0.2);
    m_Game.TapAt(confirm); // A double-click doesn't accept a name that nobody has read.
    m_Game.Wait(1);
    m_Game.WaitFor("NAMING_WINDOW/Warning");
    m_Game.Back();
    m_Game.Tap("NAMING_WINDOW/Confirm"); // With the name that the server suggests.
    m_Game.WaitUntilGone("NAMING_WINDOW");
    EXPECT_TRUE(Player().Account.PlayerName().starts_with("vega"));
}

TEST_F(PeopleTest, AGameThatAFriendsLinkOpensMakesThemFriends)
{
    ExpectError("Checksum mismatch");
    TestClient host(m_Server);
    host.LogIn();
    m_Game.Launch();
    const std::string link =
        KSDynamicLinksHandler::Instance->GetInvitationUri(host.ID, KSDynamicLinksHandler::InviteMethodType::Manual);
    std::string forged = link;
    forged[forged.find("ts_") + 5] ^= 1;
    m_Game.Close();
    for (const std::string& opened : {forged, std::string("http://starwatch.example/?link=x"), link}) {
        KSDynamicLinksHandler::LaunchLink = opened;
        m_Game.Reach("lobby");
        const int friends = host.Ask(NetQueryFriends{FriendsQueryFilter::Manual, 0, 30}).totalCount;
        EXPECT_EQ(friends, opened == link ? 1 : 0);
        m_Game.Close();
    }
}

TEST_F(PeopleTest, AShortLinkIsFollowedToTheWholeOne)
{
    m_Game.Reach("lobby");
    KSDynamicLinksHandler& links = *KSDynamicLinksHandler::Instance;
    LocalHttpServer service;
    service.Get("/abc", [whole = links.GetInvitationUri(-5, KSDynamicLinksHandler::InviteMethodType::Manual)](
                            const httplib::Request&, httplib::Response& response) { response.set_redirect(whole); });
    service.Start();
    bool hasInvitation = false;
    links.OnInvitationLinkEvent.Add(links, [&] { hasInvitation = true; });
    links.FollowShortLink(service.Url() + "/abc");
    m_Game.WaitUntil("the invitation", [&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return hasInvitation;
    });
}

TEST_F(PeopleTest, AChestForAVisitIsShownWhateverWasRefusedBefore)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) {
        SendMail(player,
                 {.Title = "A page", .Message = "https://example.org", .Gifts = {{{"ChestConfig", 520001001}, 1}}});
    });
    WLClient::mOpenChestInfo() = {.OpenChestType = WLClient::EOpenChestType::SupplyReceive}; // It was refused.
    m_Game.Tap("Right/Mail");
    m_Game.Tap("Mail 0/Redeem");
    m_Game.Answer(2);
    m_Game.Wait(1);
    m_Game.Answer();
    m_Game.WaitFor("OPEN_CHEST_WINDOW");
}

TEST_F(PeopleTest, TappingOnThroughTheChestOfALetterDeletesNoOther)
{
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) {
        SendMail(player, {.Title = "Unread", .Message = ""});
        SendMail(player, {.Title = "A chest", .Message = "", .Gifts = {{{"ChestConfig", 520001001}, 1}}});
    });
    m_Game.Tap("Right/Mail");
    const Vec2 button = m_Game.PointOf("Mail 0/Redeem");
    for (double inReach = 0; inReach < 1; inReach += ChestReveal::IsPending() ? 0 : 0.5) {
        m_Game.TapAt(button);
        m_Game.Wait(0.5);
    }
    EXPECT_EQ(m_Game.Text("Mail 0/Title"), "Unread");
}

TEST_F(PeopleTest, MoreMailArrivesWhenTheFirstPageHasBeenCleared)
{
    constexpr int Count = 33;
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) {
        for (int i = 1; i <= Count; ++i)
            SendMail(player, {.Title = Format("Letter {0}", i), .Message = ""});
    });
    m_Game.Tap("Right/Mail");
    for (int i = Count; i > 0; --i) {
        m_Game.WaitForText("MAIL_WINDOW/Mail 0/Title", Format("Letter {0}", i));
        m_Game.Tap("Mail 0/Delete");
    }
    m_Game.WaitForText("MAIL_WINDOW/Mail 0/Title", "Welcome, agent!");
}

TEST_F(PeopleTest, MailThatIsOpenedAgainWhileItsNextPageLoadsBeginsWithTheNewest)
{
    constexpr int Count = 45;
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) {
        for (int i = 1; i <= Count; ++i)
            SendMail(player, {.Title = Format("Letter {0}", i), .Message = ""});
    });
    m_Game.Tap("Right/Mail");
    m_Game.WaitFor("MAIL_WINDOW/Mail 0");
    DelayAnswers(3);
    while (TimesSent<NetMailList>() < 2)
        m_Game.Drag(Vec2(270, 700), Vec2(270, 100), 0.1);
    Open("Right/Mail");
    m_Game.WaitForText("MAIL_WINDOW/Mail 0/Title", "Letter 45");
}

TEST_F(PeopleTest, NoMailIsSkippedIfAnotherIsDeletedWhileItsPageLoads)
{
    constexpr int Count = 45, Page = 30;
    m_Game.Reach("lobby");
    EditPlayer([](ServerPlayer& player) {
        for (int i = 1; i <= Count; ++i)
            SendMail(player, {.Title = Format("Letter {0}", i), .Message = ""});
    });
    m_Game.Tap("Right/Mail");
    m_Game.PointOf("MAIL_WINDOW/Mail 0/Delete");
    DelayAnswers(2);
    m_Game.Tap("Mail 0/Delete");
    while (TimesSent<NetMailList>() < 2)
        m_Game.Drag(Vec2(270, 700), Vec2(270, 100), 0.1);
    m_Game.Wait(5);
    const std::string next = Format("MAIL_WINDOW/Mail {0}/Title", Page - 1);
    while (!m_Game.IsShown(next))
        m_Game.Drag(Vec2(270, 500), Vec2(270, 400), 0.3);
    EXPECT_EQ(m_Game.Text(next), Format("Letter {0}", Count - Page));
}

TEST_F(PeopleTest, TheLeaderboardChangesWithItsSwitches)
{
    m_Game.Reach("ranking");
    EXPECT_NE(m_Game.Text("LEADERBOARD_WINDOW/Rank 1/Name"), "Recruit");
    m_Game.Tap("LEADERBOARD_WINDOW/Race");
    m_Game.WaitForText("LEADERBOARD_WINDOW/Race", "Human");
    m_Game.Tap("LEADERBOARD_WINDOW/Tabs/Guilds");
    m_Game.WaitForText("LEADERBOARD_WINDOW/Rank 0/Name", "Polar Guard");
    EXPECT_FALSE(m_Game.IsShown("LEADERBOARD_WINDOW/Preview")); // Of players.
    m_Game.Shot("ranking-guilds");
    m_Game.Tap("LEADERBOARD_WINDOW/Local"); // Of the player's own guild, which is missing.
    m_Game.WaitFor("LEADERBOARD_WINDOW/Empty");
    m_Game.Tap("LEADERBOARD_WINDOW/Tabs/Players");
    m_Game.Tap("LEADERBOARD_WINDOW/Local");
    m_Game.WaitForText("LEADERBOARD_WINDOW/Rank 1/Name", "Recruit");
    m_Game.Tap("Season 0/More");
    m_Game.WaitFor("Season 0/Last");
    m_Game.Shot("ranking-last-season");
    m_Game.Tap("LEADERBOARD_WINDOW/Local");
    m_Game.Tap("Season 0/Back");
    m_Game.WaitFor("Season 0/Preview");
    m_Game.WaitForText("LEADERBOARD_WINDOW/Rank 1/Name", "Recruit"); // Still of the player's country.
    m_Game.Tap("LEADERBOARD_WINDOW/World");
    m_Game.WaitForText("LEADERBOARD_WINDOW/Rank 1/Name", "Polaris");
    m_Game.Tap("LEADERBOARD_WINDOW/Rank 1");
    m_Game.WaitFor("USER_WINDOW/Facts");
    EXPECT_FALSE(m_Game.IsShown("USER_WINDOW/Rename"));
    EXPECT_TRUE(m_Game.IsShown("USER_WINDOW/Computer"));
    m_Game.Shot("other-profile");
}

TEST_F(PeopleTest, WhoeverHasJustCollectedFromOneCanCollectFromAllOthers)
{
    m_Game.Reach("lobby");
    for (int i = 0; i < 3; ++i) {
        TestClient guest(m_Server);
        guest.LogIn();
        guest.Ask(NetRecommendSet{Player().ID(), "manual"});
        for (int win = 0; win < 10; ++win)
            CountProgress(*m_Server->Accounts.Find(guest.ID), Progress::Win);
    }
    m_Game.Tap("Right/Recommend");
    m_Game.Tap("RECOMMEND_WINDOW/Tabs/Invited");
    m_Game.PointOf("Invited 0/Ready");
    m_Game.PointOf("RECOMMEND_WINDOW/ReceiveAll");
    DelayAnswers(0.5);
    m_Game.Tap("Invited 0/Ready");
    m_Game.Tap("RECOMMEND_WINDOW/ReceiveAll");
    m_Game.WaitUntil("one reward", [this] { return Player().Account.Tickets() > 0; });
    const int one = Player().Account.Tickets();
    m_Game.Wait(4);
    EXPECT_EQ(Player().Account.Tickets(), 3 * one);
}

TEST_F(PeopleTest, TheGameAsksForARatingOnceADayUntilThePlayerHasGoneToTheStore)
{
    // 12 aliens bring the first question, and 21 the second.
    const auto enterWith = [&](int aliens) {
        EditPlayer([&](ServerPlayer& player) {
            int missing = aliens - KSGameTools::NumberOfAlienObtained(player.Account);
            for (const auto* const card : SheetRows<CoreObjects::Card>())
                if (missing > 0 && card->Type() == 2 &&
                    !player.Server.Records.FindByTemplate<CoreObjects::CardEntity>(player.Account.CardBackpack(),
                                                                                   card->SerialNumber()))
                {
                    Grant(player, {.Things = {{card->ID(), 1}}});
                    --missing;
                }
        });
        m_Game.Close();
        RestartServer();
        m_Game.Reach("welcome"); // The stop "lobby" would close the question, too.
        for (const char* const gifts : {"NEWBIE_LOGIN_REWARD_WINDOW", "MONTHLY_LOGIN_REWARD_WINDOW"}) {
            m_Game.WaitFor(gifts);
            m_Game.Back();
        }
        DelayAnswers(5); // A question that waited for them would cover what the player has begun meanwhile.
        m_Game.Wait(3);
        DelayAnswers(0);
        return m_Game.IsShown("RateGame_WINDOW");
    };
    m_Game.Reach("lobby");
    EXPECT_FALSE(enterWith(11));
    ASSERT_TRUE(enterWith(12));
    m_Game.Shot("rating");
    m_Game.Tap("RateGame_WINDOW/Second");
    m_Game.WaitForText("RateGame_WINDOW/First", "Yes");
    m_Game.Tap("RateGame_WINDOW/First");
    m_Game.WaitUntilGone("RateGame_WINDOW");
    EXPECT_TRUE(m_OpenedPages.back().starts_with("mailto:"));
    EXPECT_FALSE(enterWith(21)) << "On the same day.";
    constexpr double Day = 24 * 60 * 60; // It ends at midnight where the player is, not in UTC.
    m_Game.SkipTime(Day);
    ASSERT_TRUE(enterWith(21));
    m_Game.Tap("RateGame_WINDOW/First");
    m_Game.WaitUntilGone("RateGame_WINDOW");
    EXPECT_TRUE(m_OpenedPages.back().starts_with("http"));
    EXPECT_TRUE(Player().Account.RateGame().ends_with("\"vaule\":-1}"));
    m_Game.SkipTime(Day);
    EXPECT_FALSE(enterWith(21));
}

} // namespace
