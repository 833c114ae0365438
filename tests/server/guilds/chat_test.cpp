// What members say to each other.
#include "server/guilds/guild_chat_log.h"
#include "tests/server/guilds/guild_test.h"

namespace {

using namespace WLClient;
using KSGuildChatCenter::CGuildChatMsg;

struct GuildTalk : GuildTest
{
};

TEST_F(GuildTalk, LinesArriveAsTypedUnderTheTrueName)
{
    CreateGuild({&Ann});
    const std::string typed = "<color=red>{0} \"مرحبا\" 日本 🚀\\";
    EXPECT_EQ(Code(Ann, Say(typed)), ErrorCode::SUCCEED);
    const auto lines = All<CGuildChatMsg>(Client);
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_EQ(lines[0].Msg, typed);
    EXPECT_EQ(lines[0].Name, "Ann");
    EXPECT_EQ(lines[0].AccID, Ann.ID);
    EXPECT_EQ(lines[0].Identity, CoreObjects::EGuildIdentity::Trainee);
    EXPECT_EQ(Ann.Ask(NetGuildChat{}).online, 2);
}

TEST_F(GuildTalk, EmptyLongAndHastyLinesAreRefused)
{
    CreateGuild();
    for (const std::string& text : {std::string(" "), std::string(201, 'a')})
        EXPECT_EQ(CodeOf(Say(text)), ErrorCode::ERROR_GUILD_CHAT_FORMAT);
    for (const char* const json : {"", "[", R"({"T":0,"M":"a system line"})", R"({"T":1,"M":5})"})
        EXPECT_EQ(CodeOf(NetGuildChat{0, EGuildChatOperation::Say, json}), ErrorCode::ERROR_GUILD_CHAT_FORMAT);
    EXPECT_EQ(CodeOf(Say("one")), ErrorCode::SUCCEED);
    EXPECT_EQ(CodeOf(Say("two")), ErrorCode::ERROR_WAIT_FOR_MORE);
    PassTime(1);
    EXPECT_EQ(CodeOf(Say("two")), ErrorCode::SUCCEED);
}

TEST_F(GuildTalk, NewAccountsDontTakeAllPlacesForRequestsToJoin)
{
    CoreObjects::Guild& guild = CreateGuild();
    guild.AllowWay(CoreObjects::EGuildAllowWay::ManualAllow);
    EXPECT_EQ(Code(Ann, Join(guild)), ErrorCode::ERROR_GULID_SENDREQUESTSUCCEED);
    PassTime(2 * Day);
    for (int i = 0; i < 30; ++i) {
        TestClient stranger(Server);
        stranger.LogIn();
        EXPECT_EQ(Code(stranger, Join(guild)),
                  i < 9 ? ErrorCode::ERROR_GULID_SENDREQUESTSUCCEED : ErrorCode::ERROR_WAIT_FOR_MORE);
    }
    Server.Time.Advance(Day - 60);
    EXPECT_EQ(All<KSGuildChatCenter::CGuildRequest>(Client).front().AccID, Ann.ID);
    Server.Time.Advance(60); // Ben's account isn't new any more.
    EXPECT_EQ(Code(Ben, Join(guild)), ErrorCode::ERROR_GULID_SENDREQUESTSUCCEED);
}

TEST_F(GuildTalk, NewsDontCrowdOutWhatMembersSay)
{
    const CoreObjects::Guild& guild = CreateGuild();
    EXPECT_EQ(CodeOf(Say("hello")), ErrorCode::SUCCEED);
    for (int i = 0; i < 60; ++i) {
        EXPECT_EQ(Code(Ann, Join(guild)), ErrorCode::SUCCEED);
        EXPECT_EQ(Code(Ann, Drop(Ann)), ErrorCode::SUCCEED);
    }
    EXPECT_EQ(All<CGuildChatMsg>(Client).size(), 1u);
    EXPECT_EQ(All<KSGuildChatCenter::CGuildSystem>(Client).size(), 3u) << "Founded, joined and left.";
    Server->Transactions.Run([&] {
        for (int i = 0; i < 120; ++i)
            GuildChat::PostNews(*Server, guild, 1, {std::to_string(i)});
    });
    EXPECT_EQ(All<CGuildChatMsg>(Client).size(), 1u);
}

TEST_F(GuildTalk, WhoeverTalksALotPushesOutHisOwnLinesFirst)
{
    CreateGuild({&Ann, &Ben});
    EXPECT_EQ(CodeOf(Say("hello")), ErrorCode::SUCCEED);
    EXPECT_EQ(Code(Ann, Say("hello")), ErrorCode::SUCCEED);
    for (int i = 0; i < 110; ++i) {
        Server.Time.Advance(1);
        EXPECT_EQ(Code(i % 2 == 0 ? Ann : Ben, Say(std::string(200, 'x'))), ErrorCode::SUCCEED);
    }
    const auto lines = All<CGuildChatMsg>(Client);
    EXPECT_GT(lines.size(), 90u);
    EXPECT_EQ(lines.front().AccID, Client.ID);
    EXPECT_EQ(std::ranges::count(lines, "hello", &CGuildChatMsg::Msg), 1) << "New members count as one.";
}

TEST_F(GuildTalk, TheNewestLinesAreKeptWithRisingDatesAndFitIntoOneMessage)
{
    CoreObjects::Guild& guild = CreateGuild();
    guild.AllowWay(CoreObjects::EGuildAllowWay::ManualAllow);
    Code(Ann, Join(guild));
    std::string longest;
    for (int i = 0; i < 196; ++i)
        longest += "🚀";
    for (int i = 0; i < 110; ++i) {
        Server.Time.Advance(1);
        ASSERT_EQ(CodeOf(Say(std::to_string(1000 + i))), ErrorCode::SUCCEED);
    }
    std::vector<Entry> entries = ChatOf(Client);
    EXPECT_EQ(entries.size(), 102u); // With the guild's foundation and the open request, which are older.
    EXPECT_NE(entries[1].As<KSGuildChatCenter::CGuildRequest>(), nullptr);
    EXPECT_EQ(entries.back().As<CGuildChatMsg>()->Msg, "1109");
    for (std::size_t i = 1; i < entries.size(); ++i)
        EXPECT_LT(entries[i - 1].Date, entries[i].Date);

    for (int i = 0; i < 100; ++i) {
        Server.Time.Advance(1);
        ASSERT_EQ(CodeOf(Say(std::to_string(2000 + i) + longest)), ErrorCode::SUCCEED);
    }
    entries = ChatOf(Client);
    EXPECT_GT(entries.size(), 40u);
    EXPECT_TRUE(entries.back().As<CGuildChatMsg>()->Msg.starts_with("2099"));
}

} // namespace
