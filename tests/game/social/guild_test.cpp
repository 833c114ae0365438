// A guild as its members see it. The second one plays message by message.
#include "app/module_manager.h"
#include "base/dates.h"
#include "base/format.h"
#include "base/strings.h"
#include "battle/battle_module.h"
#include "datacenters/guilds/guild_donations.h"
#include "datacenters/guilds/guild_texts.h"
#include "driver/object_query.h"
#include "driver/stops/battle_stops.h"
#include "engine/ui/controls/list_view.h"
#include "engine/ui/text/label.h"
#include "engine/ui/text/text_markup.h"
#include "kit/data_cache.h"
#include "kit/localization.h"
#include "lobby/goods/goods_look.h"
#include "net/client/goods/open_chest.h"
#include "server/economy/goods.h"
#include "server/guilds/card_donations.h"
#include "server/guilds/guild_chat_log.h"
#include "server/guilds/guild_chests.h"
#include "server/guilds/guild_members.h"
#include "server/guilds/join_requests.h"
#include "server/in_game_message.h"
#include "tests/game/game_test.h"
#include "tests/server/test_client.h"

namespace {

using namespace WLClient;
using namespace KSGuildChatCenter;

struct GuildScreens : GameTest
{
    GuildScreens()
    {
        m_Game.Reach("lobby");
        m_Friend.LogIn();
        FriendOnServer().Account.PlayerName("Kim");
        EditPlayer([](ServerPlayer& player) { player.Account.Gold(5000); });
    }

    ServerPlayer& FriendOnServer() { return *m_Server->Accounts.Find(m_Friend.ID); }
    CoreObjects::Guild& Guild() { return *GuildOf(Player()); }

    void CreateGuild(bool isOpen)
    {
        m_Game.Tap("PageBar/Guild");
        m_Game.Tap("GuildPage/CreateTab");
        m_Game.Type("Create/GuildName", "Comets");
        if (!isOpen)
            m_Game.Tap("Create/AllowWay/Next");
        m_Game.Tap("Create/Found");
        m_Game.WaitForText("Chat/Header/GuildName", "Comets");
    }

    void Say(std::string text)
    {
        EXPECT_EQ(m_Friend
                      .Ask(NetGuildChat{0, EGuildChatOperation::Say,
                                        ToJsonString(CGuildChatBase{0, CGuildChatMsg{.Msg = std::move(text)}})})
                      .errorCode,
                  ErrorCode::SUCCEED);
        m_Game.Wait(1);
    }

    static std::string LastLineFor(TestClient& member)
    {
        std::string line;
        for (const CGuildChatBase& entry : ToStructure(member.Ask(NetGuildChat{}).msgs))
            if (const auto* const said = entry.As<CGuildChatMsg>())
                line = said->Msg;
        return line;
    }

    // The card farthest down whose buttons, below it, have to be scrolled into view.
    const SceneObject& LowestCard()
    {
        const SceneObject* lowest = &m_Game.WaitFor("CARD_BACKPACK_WINDOW/Card 1");
        m_Game.PointOf(*lowest);
        for (int i = 2; i < 20; ++i)
            if (const auto* const card = ObjectQuery::Find(Format("CARD_BACKPACK_WINDOW/Card {0}", i));
                card && ObjectQuery::TapTargetOf(*card).Point)
                lowest = card;
        return *lowest;
    }

    // The player asks for a card and gets two copies; then he gives two of his own.
    void AskAndGiveCards()
    {
        EditPlayer([&](ServerPlayer& player) {
            for (const int card : {201020, 201120, 201220, 201420, 202120, 202220, 202320, 203120, 203320, 204420})
                for (ServerPlayer* const one : {&player, &FriendOnServer()})
                    Grant(*one, {.Things = {{{"Card", card}, 1}}});
        });
        m_Game.Tap("Tools/Ask");
        m_Game.Tap(LowestCard());
        m_Game.PointOf("Focus/Request");
        m_Game.Shot("guild-backpack");
        m_Game.Tap("Focus/Request");
        m_Game.WaitFor("Entries/Give");
        const auto requests = [&] {
            std::vector<CGuildChatDonate> found;
            for (const CGuildChatBase& entry : ToStructure(m_Friend.Ask(NetGuildChat{}).msgs))
                if (const auto* const request = entry.As<CGuildChatDonate>())
                    found.push_back(*request);
            return found;
        };
        const std::int64_t card = requests().at(0).CardID;
        const auto copiesOf = [&](ServerPlayer& owner) -> CoreObjects::CardEntity& {
            for (auto* const owned : m_Server->Records.AllIn<CoreObjects::CardEntity>(owner.Account.CardBackpack()))
                if (owned->Template() == card)
                    return *owned;
            throw std::runtime_error("the player doesn't have the card");
        };
        EditPlayer([&](ServerPlayer& player) { copiesOf(player).Count(5); });
        copiesOf(FriendOnServer()).Count(5);
        m_Friend.Ask(NetGuildDonate{Player().ID(), copiesOf(FriendOnServer()).SerialNumber(), 2});
        EXPECT_EQ(m_Game.Text("InGameMessages/Text").find("Kim gave you 2"), 0u);
        m_Game.WaitUntil("the cards", [&] { return OwnCard(card).Copies() == 7; });

        m_Friend.Ask(NetGuildDonateRequest{copiesOf(FriendOnServer()).SerialNumber()});
        m_Game.WaitUntil("the request", [&] { return ObjectQuery::FindAll("Entries/Give").size() == 2; });
        m_Game.Wait(4);
        const int gold = Player().Account.Gold(), sent = TimesSent<NetGuildDonate>();
        const Vec2 give = m_Game.PointOf(GiveButton("Kim"));
        for (int i = 0; i < 2; ++i) { // Faster than TapAt().
            m_Game.Press(give);
            m_Game.Frame();
            m_Game.Release();
            m_Game.Frame();
        }
        m_Game.WaitUntil("the gift", [&] { return OwnCard(card).Copies() == 5; });
        EXPECT_EQ(Player().Account.Gold(), gold + 2 * GuildDonations::DonateBonus(1));
        EXPECT_EQ(TimesSent<NetGuildDonate>(), sent + 1);
        m_Game.TapAt(give); // At once.
        m_Game.WaitUntil("one more", [&] { return OwnCard(card).Copies() == 4; });
    }
    // Of a member's request.
    SceneObject& GiveButton(std::string_view member)
    {
        for (SceneObject* const button : ObjectQuery::FindAll("Entries/Give"))
            if (button->Parent()->Find("Sender")->Get<Label>()->Text() == member)
                return *button;
        m_Game.Fail("there is no such request");
    }

    void InviteMembersToADuel()
    {
        m_Game.Tap("Tools/Friendly");
        m_Game.Tap("GUILD_FRIENDLY_WINDOW/Duel");
        m_Game.WaitFor("GUILD_FRIENDLY_WINDOW/Invite");
        m_Game.Wait(1);
    }
    void PlayAndShareAFriendlyMatch()
    {
        const int version = m_Friend.Version();
        const NetGuildMatchInviteJoin join{version, static_cast<std::int32_t>(Player().ID())};
        InviteMembersToADuel();
        m_Game.Back();
        m_Game.Wait(1);
        EXPECT_EQ(m_Friend.Ask(join).errorCode, ErrorCode::ERROR_GUILD_MATCH_ROOM_NOT_FOUND);
        InviteMembersToADuel();
        m_Friend.Ask(join);
        const WLNetGameServerInfo match = m_Friend.Receive<NetMatchedAck>().info;
        m_Friend.Connect({match.Host, static_cast<std::uint16_t>(match.Port)});
        m_Friend.Ask(NetMatchCheckIn{m_Friend.ID, match.MatchID, match.Token});
        m_Friend.Send(NetMatchStart{});
        BattleStops::WaitUntilRunning(m_Game);
        m_Friend.Disconnect(); // The AI goes on.
        m_Game.WaitFor("BATTLE_RESULT", 600);
        m_Game.Tap("BATTLE_RESULT/Continue");
        m_Game.Reach("lobby");
        EXPECT_EQ(Player().Account.Trophy(), 0);
        m_Friend.LogIn(m_Friend.Code);

        m_Game.Tap("Town/Review");
        m_Game.Tap("REVIEW_WINDOW/Tabs/Own");
        m_Game.Tap("Row 0/Share");
        m_Game.Answer();
        m_Game.Back();
        m_Game.Tap("PageBar/Guild");
        m_Game.Wait(2);
        m_Game.Shot("guild-match");
        DelayAnswers(2);
        m_Game.Tap("Entries/Replay");
        m_Game.Tap("PageBar/Town"); // Instead of waiting for it.
        m_Game.Wait(5);
        EXPECT_FALSE(WLBattle::Instance);
        DelayAnswers(0);
        m_Game.Tap("PageBar/Guild");
        m_Game.Tap("Entries/Replay");
        EXPECT_EQ(BattleStops::WaitUntilRunning(m_Game).Session().MatchID, match.MatchID);
        m_Game.Tap("Playback/Leave");
        m_Game.Reach("lobby");
    }

    // By a button of the member's profile, which the guild's window leads to.
    void UseMemberButton(std::string_view button)
    {
        m_Game.Tap("Members/Member 1");
        m_Game.Tap(Format("USER_WINDOW/{0}", button));
        m_Game.Answer();
        m_Game.WaitUntilGone("USER_WINDOW");
    }
    void ChangeRanks()
    {
        using enum CoreObjects::EGuildIdentity;
        m_Game.Tap("Chat/Header");
        for (const auto& [button, rank] :
             {std::pair("Promote", Officer), std::pair("Promote", CoLeader), std::pair("Demote", Officer)})
        {
            UseMemberButton(button);
            m_Game.WaitUntil("the new rank",
                             [&, rank = rank] { return FriendOnServer().Account.GuildIdentity() == rank; });
        }
        m_Game.Back();
        m_Game.WaitUntilGone("GUILD_ACTIVITY_WINDOW");
    }

    // A refusal leaves the window open, with what has been entered.
    void ChangeSettings()
    {
        using enum CoreObjects::EGuildIdentity;
        m_Game.Tap("Chat/Header");
        m_Game.Tap("GUILD_ACTIVITY_WINDOW/Settings");
        m_Game.Type("Profile/Description", "Go away");
        m_Game.Back(); // Only ends the typing.
        m_Game.Type("Profile/Description", "Good people");
        m_Game.Tap("Profile/Trophies/Next");
        m_Game.Tap("Profile/Emblem");
        m_Game.Tap("GUILD_MARK_WINDOW/GB_3");
        m_Game.Shot("guild-emblem");
        m_Game.Tap("GUILD_MARK_WINDOW/Confirm");
        m_Game.Tap("Profile/Location");
        m_Game.Tap("LOCATION_WINDOW/Location 1");
        m_Game.WaitUntilGone("LOCATION_WINDOW");
        m_Game.Shot("guild-settings");
        EditPlayer([](ServerPlayer& player) { player.Account.GuildIdentity(Officer); });
        m_Game.Tap("GUILD_SETTING_WINDOW/Save");
        EXPECT_EQ(m_Game.WaitForMessage(), "You are not allowed to do that.");
        m_Game.Answer();
        EditPlayer([](ServerPlayer& player) { player.Account.GuildIdentity(Leader); });
        m_Game.Tap("GUILD_SETTING_WINDOW/Save");
        m_Game.WaitUntilGone("GUILD_SETTING_WINDOW");
        EXPECT_EQ(Guild().Description(), "Good people");
        EXPECT_GT(Guild().TrophyMin(), 0);
        EXPECT_EQ(Guild().IconBackground(), "GB_3");
        EXPECT_EQ(Guild().Location().First().ID, 40000002);
        EXPECT_EQ(Guild().AllowWay(), CoreObjects::EGuildAllowWay::ManualAllow) << "It wasn't changed.";
        m_Game.WaitUntilGone("GUILD_ACTIVITY_WINDOW");
    }

    void FillTheChest()
    {
        m_Game.SkipPastMidnight(); // To the Friday on which a period begins.
        m_Game.Tap("PageBar/Guild");
        m_Game.WaitFor("GuildChest/Running");
        for (const auto& [member, crowns] : {std::pair(&Player(), 5), std::pair(&FriendOnServer(), 1000)})
            m_Server->Transactions.Run(
                [&, member = member, crowns = crowns] { GuildChests::AddCrowns(*member, crowns); });
        m_Game.WaitFor("GuildChest/Reward");
        m_Game.Shot("guild-chest");
        WLClient::mOpenChestInfo() = {.OpenChestType = WLClient::EOpenChestType::SupplyReceive}; // It was refused.
        m_Game.Tap("GuildChest/Collect");
        m_Game.WaitFor("OPEN_CHEST_WINDOW");
        for (int taps = 0; taps < 60 && m_Game.IsShown("OPEN_CHEST_WINDOW/Next"); ++taps) {
            m_Game.Tap("OPEN_CHEST_WINDOW/Next");
            m_Game.Wait(0.6);
        }
        EXPECT_FALSE(m_Game.IsShown("GuildChest/Reward"));
    }

    TestClient m_Friend{m_Server};
};

// From its founding until the player leaves. What needs a second player is done by a client of its own.
TEST_F(GuildScreens, AGuildIsFoundedAndLivedIn)
{
    CreateGuild(false);
    EXPECT_EQ(m_Friend.Ask(NetGuildJoin{0, Guild().ID()}).errorCode, ErrorCode::ERROR_GULID_SENDREQUESTSUCCEED);
    m_Game.Tap("Entries/Accept");
    m_Game.WaitUntil("the new member", [&] { return Guild().MemberCount() == 2; });

    Say("Hi!");
    m_Game.Type("Say/Line", "Go away");
    m_Game.Back(); // Only ends the typing.
    m_Game.Type("Say/Line", "Welcome");
    m_Game.Tap("Say/Send");
    m_Game.WaitUntil("the answer", [&] { return LastLineFor(m_Friend) == "Welcome"; });

    AskAndGiveCards();
    ChangeRanks();
    ChangeSettings();
    PlayAndShareAFriendlyMatch();
    FillTheChest();

    m_Game.Tap("Chat/Header");
    m_Game.Tap("GUILD_ACTIVITY_WINDOW/Tabs/Chest");
    m_Game.WaitForText("GUILD_ACTIVITY_WINDOW/Step", "3/3");
    EXPECT_FALSE(m_Game.IsShown("GUILD_ACTIVITY_WINDOW/Timer")) << "Nothing is left to do.";
    m_Game.Shot("guild-stars");
    m_Game.Tap("GUILD_ACTIVITY_WINDOW/Tabs/Members");
    m_Game.Shot("guild-members");
    UseMemberButton("Kick");
    m_Game.WaitUntilGone("Members/Member 1");
    EXPECT_EQ(GuildOf(FriendOnServer()), nullptr);
    m_Game.Tap("GUILD_ACTIVITY_WINDOW/Quit");
    m_Game.Answer();
    m_Game.WaitUntilGone("GUILD_ACTIVITY_WINDOW");
    m_Game.WaitFor("GuildPage/Search");
    EXPECT_EQ(GuildOf(Player()), nullptr);
}

TEST_F(GuildScreens, TheChestIsShownFromItsCountdownUntilItsRewardHoweverLateTheGuildsRecordIs)
{
    CreateGuild(true);
    DelayAnswers(4);
    const auto phasesAroundMidnight = [this] {
        const std::int64_t now = m_Server->UtcSeconds();
        m_Game.SkipTime(static_cast<double>(Dates::NextMidnight(now) - now - 5));
        std::vector<std::string> phases;
        for (int i = 0; i < 60; ++i, m_Game.Wait(0.25)) {
            std::string shown = "none";
            for (const char* const phase : {"ComingSoon", "Running", "Reward"})
                if (m_Game.IsShown(Format("GuildChest/{0}", phase)))
                    shown = phase;
            if (phases.empty() || phases.back() != shown)
                phases.push_back(shown);
        }
        return phases;
    };
    EXPECT_EQ(phasesAroundMidnight(), (std::vector<std::string>{"ComingSoon", "Running"}));
    m_Server->Transactions.Run([&] { GuildChests::AddCrowns(Player(), 60); });
    m_Game.SkipTime(Dates::SecondsPerDay);
    EXPECT_EQ(phasesAroundMidnight(), (std::vector<std::string>{"Running", "Reward"}));
    m_Game.SkipTime(5 * Dates::SecondsPerDay); // In the next period it is still for one level.
    m_Game.WaitForText("GuildChest/Reward/Step", "1/3");
    m_Game.Wait(10);
    EXPECT_EQ(m_Game.Text("GuildChest/Reward/Step"), "1/3");
}

TEST_F(GuildScreens, ANewGuildDoesNotShowTheFormerOnesChest)
{
    CreateGuild(true);
    m_Game.SkipPastMidnight(); // To the Friday on which a period begins.
    m_Game.WaitFor("GuildChest/Running");
    EditPlayer([](ServerPlayer& player) { GuildMembers::Leave(player); });
    m_Game.WaitFor("GuildPage/Search");
    m_Game.SkipTime(3 * Dates::SecondsPerDay);
    CreateGuild(true);
    m_Game.Wait(2);
    EXPECT_FALSE(m_Game.IsShown("GuildChest/Running"));
}

TEST_F(GuildScreens, ARewardThatWaitsIsShownWithItsChestInANewGuildToo)
{
    CreateGuild(true);
    m_Game.SkipPastMidnight();
    m_Server->Transactions.Run([&] { GuildChests::AddCrowns(Player(), 60); });
    m_Game.SkipTime(3 * Dates::SecondsPerDay);
    m_Game.WaitFor("GuildChest/Reward");
    EditPlayer([](ServerPlayer& player) { GuildMembers::Leave(player); });
    m_Game.WaitFor("GuildPage/Search");
    CreateGuild(true); // Which has no chest before Friday.
    m_Game.WaitForText("GuildChest/Reward/Step", "1/3");
    m_Game.Tap("GuildChest/Panel/Chest");
    m_Game.WaitFor("ARENACHESTINFO_POPWINDOW");
}

TEST_F(GuildScreens, OfTwoSearchesTheLastOneCounts)
{
    m_Game.Reach("guild-search");
    DelayAnswers(2);
    for (const char* const name : {"Polar", "Open"}) {
        m_Game.Type("Bar/GuildName", name);
        m_Game.Tap("Bar/Go");
    }
    m_Game.WaitForText("Results/Guild 0/Name", "Open Sky");
}

TEST_F(GuildScreens, EachGuildIsShownFromItsFirstMember)
{
    m_Game.Reach("guild-search");
    for (const char* const guild : {"Results/Guild 0", "Results/Guild 1"}) {
        m_Game.Tap(guild);
        m_Game.PointOf("Members/Member 0");
        m_Game.Drag("Members/Member 4", "Members/Member 1");
        m_Game.Back();
        m_Game.WaitUntilGone("GUILD_ACTIVITY_WINDOW");
    }
}

TEST_F(GuildScreens, ARequestForCardsIsMadeWhileAGiftArrives)
{
    CreateGuild(true);
    EditPlayer([](ServerPlayer& player) { Grant(player, {.Things = {{{"Card", 201020}, 1}}}); });
    m_Game.Tap("Tools/Ask");
    m_Game.Tap("CARD_BACKPACK_WINDOW/Card 1");
    m_Game.PointOf("Focus/Request");
    DelayAnswers(1);
    const int sent = TimesSent<NetGuildDonateReceive>();
    m_Server->Transactions.Run([this] {
        SendInGameMessage(Player(), EInGameMsgType::Donate, GuildTexts::CardsReceived, {"Kim", "201020", "2"});
    });
    m_Game.WaitUntil("the gift", [&] { return TimesSent<NetGuildDonateReceive>() > sent; });
    m_Game.Tap("Focus/Request");
    m_Game.WaitFor("Entries/Give");
}

TEST_F(GuildScreens, GiftsDuringAnAbsenceAreToldEvenIfTheAnswerWasLost)
{
    constexpr std::int64_t Vega = 202320;
    CreateGuild(true);
    EXPECT_EQ(m_Friend.Ask(NetGuildJoin{0, Guild().ID()}).errorCode, ErrorCode::SUCCEED);
    m_Game.Tap("PageBar/Town");
    m_Game.WaitFor("ArenaInfo/GuildMark");
    m_Game.Wait(3);
    m_Game.Shot("town-guild");
    m_Server->Transactions.Run([&] { CardDonations::Ask(Player(), Guild(), Vega, 10, m_Server->UtcSeconds()); });
    const std::int64_t asking = Player().ID();
    m_Game.Close();
    auto& copies =
        *m_Server->Records.FindByTemplate<CoreObjects::CardEntity>(FriendOnServer().Account.CardBackpack(), Vega);
    copies.Count(5);
    EXPECT_EQ(m_Friend.Ask(NetGuildDonate{asking, copies.SerialNumber(), 2}).errorCode, ErrorCode::SUCCEED);

    LoseAnswerTo<NetGuildDonateReceive>();
    m_Game.Launch();
    m_Game.Answer();
    m_Game.Reach("lobby");
    EXPECT_EQ(m_Game.Text("InGameMessages/Text").find("Kim gave you 2"), 0u);
}

TEST_F(GuildScreens, ANoticeBehindAWindowIsShownByTheNextLobbyInItsLanguage)
{
    const auto leaveLobbyBeforeTheNotice = [this] {
        m_Game.Reach("settings");
        m_Server->Transactions.Run(
            [&] { SendInGameMessage(Player(), EInGameMsgType::System, GuildTexts::Expelled, {"Comets"}); });
        m_Game.Wait(1);
        EXPECT_FALSE(m_Game.IsShown("InGameMessages/Text"));
        WLModuleManager::Instance->LoadModule(WLModuleManager::LOBBY);
    };
    leaveLobbyBeforeTheNotice();
    WLLocalization::Locale("de_dd");
    m_Game.WaitForText("InGameMessages/Text", "Du bist nicht mehr bei Comets.");
    m_Game.WaitUntilGone("InGameMessages/Text");
    m_Game.Wait(5);
    EXPECT_FALSE(m_Game.IsShown("InGameMessages/Text")) << "It is shown once.";

    leaveLobbyBeforeTheNotice();
    KSDataCache::Clear(); // Another account logs in.
    m_Game.Reach("lobby");
    m_Game.Wait(5);
    EXPECT_FALSE(m_Game.IsShown("InGameMessages/Text"));
}

TEST_F(GuildScreens, LinesAreKeptWhileEarlierOnesAreOnTheirWay)
{
    CreateGuild(true);
    EXPECT_EQ(m_Friend.Ask(NetGuildJoin{0, Guild().ID()}).errorCode, ErrorCode::SUCCEED);
    DelayAnswers(1.5);
    for (const char* const line : {"First", "Second"}) {
        m_Game.Type("Say/Line", line);
        m_Game.Tap("Say/Send");
    }
    m_Game.Type("Say/Line", "Third");
    m_Game.WaitUntil("both lines", [&] {
        return std::ranges::count_if(GuildChat::All(*m_Server, Guild()),
                                     [](const CGuildChatBase& entry) { return entry.As<CGuildChatMsg>(); }) == 2;
    });
    m_Game.Wait(2);
    EXPECT_EQ(m_Game.Text("Say/Line"), "Third");

    const std::string refused = "Ooo\u0301\u0301\u0301\u0301\u0301h"; // It would cover the lines around it.
    m_Game.Type("Say/Line", refused);
    m_Game.Tap("Say/Send");
    EXPECT_NE(m_Game.Text("Say/Line"), refused);
    m_Game.WaitForMessage();
    EXPECT_EQ(m_Game.Text("Say/Line"), refused);
}

TEST_F(GuildScreens, WhoeverIsRemovedIsToldAndLeavesThePage)
{
    FriendOnServer().Account.Gold(5000);
    EXPECT_EQ(
        m_Friend
            .Ask(NetGuildCreate{0, "Comets", "GF_2", "GB_3", "", CoreObjects::EGuildAllowWay::AutoAllow, 0, 40000001})
            .errorCode,
        ErrorCode::SUCCEED);
    EditPlayer([&](ServerPlayer& player) {
        GuildMembers::Enter(player, *GuildOf(FriendOnServer()), CoreObjects::EGuildIdentity::Trainee);
    });
    m_Game.Tap("PageBar/Guild");
    m_Game.WaitForText("Chat/Header/GuildName", "Comets");

    // A line that is on its way to the server meanwhile isn't lost without a word.
    DelayAnswers(1);
    m_Game.Type("Say/Line", "Hello?");
    m_Friend.Send(NetGuildDrop{0, Player().Account.ID()});
    m_Game.Tap("Say/Send");
    m_Game.WaitForText("InGameMessages/Text", "You are no longer in Comets.");
    EXPECT_EQ(m_Game.WaitForMessage(), "You are not in a guild.");
    m_Game.Answer();
    m_Game.WaitFor("GuildPage/Search");
}

TEST_F(GuildScreens, WhoeverIsRemovedBehindAProfileDoesNotReturnToTheGuildsWindow)
{
    CreateGuild(true);
    EXPECT_EQ(m_Friend.Ask(NetGuildJoin{0, Guild().ID()}).errorCode, ErrorCode::SUCCEED);
    m_Game.Tap("Chat/Header");
    m_Game.Tap("Members/Member 1");
    m_Game.PointOf("USER_WINDOW/Kick");
    EditPlayer([](ServerPlayer& player) { GuildMembers::Leave(player); });
    m_Game.WaitFor("GuildPage/Search");
    m_Game.Back();
    m_Game.WaitUntilGone("USER_WINDOW");
    EXPECT_FALSE(m_Game.IsShown("GUILD_ACTIVITY_WINDOW"));
}

TEST_F(GuildScreens, WhoeverIsRemovedWhileHeLooksAtOtherGuildsCanJoinThem)
{
    CreateGuild(true);
    m_Game.Tap("GuildPage/SearchTab");
    EditPlayer([](ServerPlayer& player) { GuildMembers::Leave(player); });
    m_Game.WaitFor("Search/Tip");
}

// The server shows it in the moment in which the wait ends.
TEST_F(GuildScreens, AnInvitationOutlastsTheEndOfAWaitForMembers)
{
    FriendOnServer().Account.Gold(5000);
    m_Friend.Ask(NetGuildCreate{0, "Comets", "GF_2", "GB_3", "", CoreObjects::EGuildAllowWay::AutoAllow, 0, 40000001});
    EditPlayer([&](ServerPlayer& player) {
        GuildMembers::Enter(player, *GuildOf(FriendOnServer()), CoreObjects::EGuildIdentity::Trainee);
    });
    m_Game.Tap("PageBar/Guild");
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"closed", [&] { m_Game.Back(); }},
        {"nobody has come", [&] { m_Game.Wait(120); }},
        {"offline", [&] { CutLink(); }},
        {"removed",
         [&] {
             m_Friend.Ask(NetGuildDrop{0, Player().Account.ID()});
         }},
    };
    for (const auto& [name, end] : ends) {
        SCOPED_TRACE(name);
        InviteMembersToADuel();
        m_Friend.Ask(NetMatchInvite{m_Friend.Version(), CoreObjects::EGameType::NonMatchGame, Player().ID()});
        m_Game.Wait(1);
        EXPECT_TRUE(m_Game.IsShown("GUILD_FRIENDLY_WINDOW"));
        end();
        m_Game.WaitFor("INVITE_WINDOW", 60);
        m_Game.Wait(2);
        EXPECT_FALSE(m_Game.IsShown("GUILD_FRIENDLY_WINDOW"));
        m_Game.Tap("INVITE_WINDOW/Close");
        m_Game.WaitUntilGone("INVITE_WINDOW");
        EXPECT_FALSE(m_Game.IsShown("GUILD_FRIENDLY_WINDOW"));
    }
}

TEST_F(GuildScreens, AMemberWhoLeavesWhileHisProfileIsOpenIsNoLongerListed)
{
    CreateGuild(true);
    EXPECT_EQ(m_Friend.Ask(NetGuildJoin{0, Guild().ID()}).errorCode, ErrorCode::SUCCEED);
    m_Game.Tap("Chat/Header");
    m_Game.Tap("Members/Member 1");
    m_Game.PointOf("USER_WINDOW/Kick");
    EXPECT_EQ(m_Friend.Ask(NetGuildDrop{0, FriendOnServer().Account.ID()}).errorCode, ErrorCode::SUCCEED);
    m_Game.Tap("USER_WINDOW/Kick");
    m_Game.Answer();
    EXPECT_EQ(m_Game.WaitForMessage(), "That is not possible at the moment.");
    m_Game.Answer();
    m_Game.WaitUntilGone("Members/Member 1");
}

TEST_F(GuildScreens, WhatAnotherMemberDoesFirstIsNoError)
{
    constexpr std::int64_t Vega = 202320;
    CreateGuild(false);
    m_Friend.Ask(NetGuildJoin{0, Guild().ID()});
    const Vec2 accept = m_Game.PointOf("Entries/Accept");
    m_Server->Transactions.Run(
        [&] { JoinRequests::Approve(JoinRequests::Take(*m_Server, Guild(), m_Friend.ID), Guild()); });
    m_Game.TapAt(accept);
    m_Game.WaitUntilGone("Entries/Accept");
    m_Game.Wait(1);
    EXPECT_EQ(TimesSent<NetAllowJoinGuild>(), 1);
    EXPECT_EQ(m_Game.Message(), "");

    EditPlayer([&](ServerPlayer& player) {
        m_Server->Records.FindByTemplate<CoreObjects::CardEntity>(player.Account.CardBackpack(), Vega)->Count(5);
    });
    m_Server->Transactions.Run([&] { CardDonations::Ask(FriendOnServer(), Guild(), Vega, 1, m_Server->UtcSeconds()); });
    const Vec2 give = m_Game.PointOf("Entries/Give");
    m_Server->Transactions.Run([&] {
        auto request = *GuildChat::FindBy<CGuildChatDonate>(*m_Server, Guild(), m_Friend.ID);
        CardDonations::Deliver(FriendOnServer(), Guild(), request, 1);
    });
    m_Game.TapAt(give);
    m_Game.WaitUntilGone("Entries/Give");
    m_Game.Wait(1);
    EXPECT_EQ(TimesSent<NetGuildDonate>(), 1);
    EXPECT_EQ(m_Game.Message(), "");
    EXPECT_EQ(OwnCard(Vega).Copies(), 5);
}

TEST_F(GuildScreens, TappingOnAfterACompleteRequestGivesNothingForTheNext)
{
    constexpr std::int64_t Vega = 202320;
    CreateGuild(true);
    TestClient second(m_Server), third(m_Server);
    for (TestClient* const other : {&second, &third})
        other->LogIn();
    for (TestClient* const member : {&second, &third, &m_Friend})
        EXPECT_EQ(member->Ask(NetGuildJoin{0, Guild().ID()}).errorCode, ErrorCode::SUCCEED);
    EditPlayer([&](ServerPlayer& player) {
        Grant(player, {.Things = {{{"Card", Vega}, 5}}});
        for (const TestClient* const member : {&second, &third, &m_Friend}) // The last one's place is then the third's.
            CardDonations::Ask(*m_Server->Accounts.Find(member->ID), Guild(), Vega, member == &m_Friend ? 1 : 9,
                               m_Server->UtcSeconds());
    });
    m_Game.Wait(4);
    const Vec2 give = m_Game.PointOf(GiveButton("Kim"));
    const int copies = OwnCard(Vega).Copies();
    for (int i = 0; i < 6; ++i) {
        m_Game.TapAt(give);
        m_Game.Wait(0.25);
    }
    m_Game.Wait(1);
    EXPECT_EQ(OwnCard(Vega).Copies(), copies - 1);
    m_Game.TapAt(give);
    m_Game.WaitUntil("a gift for the next", [&] { return OwnCard(Vega).Copies() == copies - 2; });
}

TEST_F(GuildScreens, TappingOnJoinsNoGuildAndWithdrawsNoInvitation)
{
    for (int i = 0; i < 4; ++i) {
        TestClient founder(m_Server);
        founder.LogIn();
        m_Server->Accounts.Find(founder.ID)->Account.Gold(5000);
        founder.Ask(NetGuildCreate{0, Format("Comet {0}", i), "GF_2", "GB_3", "", {}, 0, 40000001});
    }
    const auto tap = [this](std::string_view path, int times) {
        const Vec2 place = m_Game.PointOf(path);
        for (int i = 0; i < times; ++i) {
            m_Game.TapAt(place);
            m_Game.Wait(0.3);
        }
        m_Game.Wait(1);
    };
    m_Game.Reach("guild-search");
    tap("Results/Guild 5", 3); // Where its window has "Join".
    EXPECT_TRUE(m_Game.IsShown("GUILD_ACTIVITY_WINDOW/Join"));
    m_Game.Tap("GUILD_ACTIVITY_WINDOW/Join");
    m_Game.Tap("Tools/Friendly");
    tap("GUILD_FRIENDLY_WINDOW/Teams", 2); // Where the next page has "Cancel".
    EXPECT_TRUE(m_Game.IsShown("GUILD_FRIENDLY_WINDOW/Invite"));
}

TEST_F(GuildScreens, WhatMembersWriteShowsAsTypedAndTheChatKeepsItsPlace)
{
    CreateGuild(true);
    EXPECT_EQ(m_Friend.Ask(NetGuildJoin{0, Guild().ID()}).errorCode, ErrorCode::SUCCEED);
    const std::string odd[] = {"مرحبا بالجميع", "こんにちは", "Well done 👏", "<color=red>stop</color>", "{0} of {1}"};
    for (const std::string& text : odd)
        Say(text);
    m_Game.Wait(4);
    m_Game.Shot("guild-chat");
    const ListView& list = *m_Game.WaitFor("Chat/Entries").Get<ListView>();
    const int last = list.Count() - 1;
    for (int i = 0; i < 5; ++i) {
        const std::string cell = "Talk " + std::to_string(last - 4 + i) + "/Text";
        const Label& label = *m_Game.WaitFor(cell).Get<Label>();
        EXPECT_EQ(Strings::FromCodePoints(ReadMarkup(label.Text()).Characters), odd[i]);
    }

    for (int i = 0; i < 12; ++i)
        Say("Line " + std::to_string(i));
    m_Game.Wait(4);
    EXPECT_TRUE(list.CellOf(list.Count() - 1)); // It follows while its end is in view.
    m_Game.Drag("Chat/Entries", "Chat/Say");
    m_Game.Wait(5);
    const auto firstShown = [&] {
        for (int i = 0;; ++i)
            if (const SceneObject* const cell = list.CellOf(i))
                return std::pair(i, cell->WorldPosition().y);
    };
    ASSERT_FALSE(list.CellOf(list.Count() - 1));
    const auto before = firstShown();
    Say("And one more");
    m_Game.Wait(4);
    EXPECT_EQ(firstShown(), before);
    m_Game.Tap("Chat/ToEnd");
    m_Game.WaitUntil("the last line", [&] { return list.CellOf(list.Count() - 1) != nullptr; });

    m_Game.Tap("PageBar/Town");
    Say("Anybody there?");
    m_Game.Tap("PageBar/Guild");
    m_Game.Wait(1);
    EXPECT_TRUE(m_Game.IsShown(Format("Entries/News {0}", list.Count() - 2))); // Above what is new.

    const auto post = [this](CGuildChatDonate request, int times) {
        m_Server->Transactions.Run([&] {
            for (int i = 0; i < times; ++i)
                GuildChat::Post(*m_Server, Guild(), request);
        });
        m_Game.Wait(4);
    };
    post({.AccID = static_cast<int>(m_Friend.ID), .Name = "Kim", .CardID = 202320, .NumberMax = 10}, 8);
    for (const SceneObject* const body : ObjectQuery::FindAll("Entries/Body"))
        EXPECT_NEAR(RectTransform::Of(*body)->AnchoredPosition().x, 0, 0.1) << ObjectQuery::PathOf(*body);
    m_Game.Tap("PageBar/Town");
    post({.AccID = static_cast<int>(m_Friend.ID), .Name = "Kim", .CardID = 202320, .Number = 1, .NumberMax = 1}, 1);
    m_Game.Tap("PageBar/Guild");
    m_Game.Wait(1);
    EXPECT_FALSE(ObjectQuery::Find("Entries/Items/News")) << "It isn't shown, so nothing is new.";
}

} // namespace
