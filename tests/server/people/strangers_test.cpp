// Anybody can make accounts, so whatever a crowd of them does, the player whom it is about plays on.
#include "datacenters/cards/held_card.h"
#include "server/economy/progress.h"
#include "tests/server/any_request.h"
#include "tests/server/guilds/guild_test.h"

#include <list>

namespace {

using namespace WLClient;
using CoreObjects::EGameType;
using KSGuildChatCenter::CGuildChatMsg;

struct Crowd : GuildTest
{
    int Draw(int count) { return std::uniform_int_distribution(0, count - 1)(m_Random); }

    // An open one of house accounts, who give cards.
    const CoreObjects::Guild& OpenGuild()
    {
        Client.Ask(NetQueryRecommendGuilds{}); // Creates it.
        for (const CoreObjects::Guild* const guild : Server->Records.Best<CoreObjects::Guild>("Trophy", 10))
            if (guild->AllowWay() == CoreObjects::EGuildAllowWay::AutoAllow && guild->TrophyMin() == 0)
                return *guild;
        throw std::runtime_error("there is no such guild");
    }

    void JoinTheCrowd()
    {
        m_Crowd.emplace_back(Server).LogIn();
        if (m_Crowd.size() > 20)
            m_Crowd.pop_front();
    }

    int Windows() { return Client.Received[static_cast<int>(NetMatchInviteNotifyAck::Op)]; }

    void DoSomething(TestClient& stranger, const CoreObjects::Guild& guild)
    {
        switch (Draw(14)) {
        case 0:
            stranger.Send(NetRecommendSet{Client.ID, "manual"});
            CountProgress(On(stranger), Progress::Win); // As clients report it.
            break;
        case 1:
        case 2:
            stranger.Send(Join(guild));
            break;
        case 3:
            stranger.Send(Drop(stranger));
            break;
        case 4:
        case 5:
        case 6:
            stranger.Send(NetMatchInvite{Client.Version(),
                                         Draw(2) == 0 ? EGameType::NonMatchGame : EGameType::NormalGame2v2, Client.ID});
            break;
        case 7:
            stranger.Send(NetMatchInviteCancel{});
            break;
        case 8:
        case 9:
            stranger.Send(Say(std::string(200, 'x')));
            break;
        case 10:
            stranger.Send(NetGuildMatchInvite{Client.Version(), EGameType::NonMatchGame});
            stranger.Send(NetGuildMatchInviteCancel{});
            break;
        default:
            m_Any.IDs = {{}, On(Client).Account.ID(), On(stranger).Account.ID(), guild.ID()};
            m_Any.Draw([&](const auto& request) { stranger.Send(request); });
            break;
        }
        stranger.Ask(NetPing{});
    }

    std::mt19937 m_Random{7};
    AnyRequest m_Any{m_Random, {"", "7", "Hello", "manual", Say("Hello").msg}};
    std::list<TestClient> m_Crowd;
};

TEST_F(Crowd, OfStrangersDoesLittleToAPlayer)
{
    constexpr std::int64_t Vega = 202320;
    const CoreObjects::Guild& guild = OpenGuild();
    for (TestClient* const member : {&Client, &Ann})
        EXPECT_EQ(Code(*member, Join(guild)), ErrorCode::SUCCEED);
    Ben.Ask(NetRecommendSet{Client.ID, "manual"});
    EXPECT_EQ(CodeOf(NetMatchInvite{Client.Version(), EGameType::NonMatchGame, Ben.ID}),
              ErrorCode::SUCCEED); // Welcomes him.
    EXPECT_EQ(CodeOf(NetMatchInviteCancel{}), ErrorCode::SUCCEED);
    PassTime(4 * Day);
    EXPECT_EQ(CodeOf(Say("My last words")), ErrorCode::SUCCEED);
    EXPECT_EQ(Code(Ann, Say("Her last words")), ErrorCode::SUCCEED);

    TestClient newFriend(Server);
    for (int second = 0; second < 60; ++second) {
        for (int i = 0; i < 2; ++i)
            JoinTheCrowd();
        for (int i = 0; i < 40; ++i)
            DoSomething(*std::next(m_Crowd.begin(), Draw(static_cast<int>(m_Crowd.size()))), guild);
        if (second == 30) {
            newFriend.LogIn();
            newFriend.Ask(NetRecommendSet{Client.ID, "manual"});
        }
        Client.Ask(NetMatchInvitedCancel{}); // He closes each at once.
        Server.Time.Advance(1);
    }
    EXPECT_GT(Windows(), 0);
    EXPECT_LE(Windows(), 5);
    EXPECT_LT(Client.Ask(NetMailList{Client.ID, 0, 30, false}).mailContents.Contents.size(), 15u);

    std::vector<std::string> said;
    for (const CGuildChatMsg& line : All<CGuildChatMsg>(Client))
        said.push_back(line.Msg);
    EXPECT_EQ(std::ranges::count(said, "My last words") + std::ranges::count(said, "Her last words"), 2);

    Grant(Player(), {.Things = {{{"Card", Vega}, 3}}});
    EXPECT_EQ(CodeOf(NetGuildDonateRequest{HeldCard(Player().Account, Vega).entityData()->SerialNumber()}),
              ErrorCode::SUCCEED);

    for (TestClient* const known : {&Ann, &Ben}) {
        EXPECT_EQ(Code(*known, NetMatchInvite{Client.Version(), EGameType::NonMatchGame, Client.ID}),
                  ErrorCode::SUCCEED);
        EXPECT_EQ(Client.Ask(NetMatchInviteNotify{}).accID, known->ID);
        EXPECT_EQ(CodeOf(NetMatchInvitedCancel{}), ErrorCode::SUCCEED);
    }

    for (int i = 0; i < 10; ++i)
        CountProgress(On(newFriend), Progress::Win);
    EXPECT_EQ(CodeOf(NetRecommendReceive{newFriend.ID}), ErrorCode::SUCCEED);

    PassTime(6 * 60);
    EXPECT_FALSE(Client.Ask(NetGuildDonateReceive{}).donateInfo.empty());
}

TEST_F(Crowd, ThatHasWaitedInAnOpenGuildOpensFewWindows)
{
    const CoreObjects::Guild& guild = CreateGuild();
    for (int i = 0; i < 8; ++i) {
        JoinTheCrowd();
        EXPECT_EQ(Code(m_Crowd.back(), Join(guild)), ErrorCode::SUCCEED);
    }
    PassTime(4 * Day);
    for (int second = 0; second < 60; ++second, Server.Time.Advance(1)) {
        for (TestClient& member : m_Crowd)
            member.Ask(NetMatchInvite{Client.Version(), EGameType::NonMatchGame, Client.ID});
        Client.Ask(NetMatchInvitedCancel{});
    }
    EXPECT_GT(Windows(), 0);
    EXPECT_LE(Windows(), 5);
}

} // namespace
