// What a player who is alone on the server finds in the guilds of the house accounts.
#include "datacenters/cards/held_card.h"
#include "server/pvp/house_accounts.h"
#include "tests/server/guilds/guild_test.h"

namespace {

using namespace WLClient;
using namespace KSGuildChatCenter;
using CoreObjects::EGuildAllowWay;

struct HouseGuildCompany : GuildTest
{
    const CoreObjects::Guild& HouseGuild(EGuildAllowWay allowWay, int trophies)
    {
        for (const KSGuildView& view : Client.Ask(NetQueryRecommendGuilds{}).guildView) {
            const auto& guild = *Server->Records.getCoreObject<CoreObjects::Guild>("Guild", view->GuildID());
            if (guild.AllowWay() == allowWay && guild.TrophyMin() == trophies && view->MemCount() < view->MemLimit())
                return guild;
        }
        throw std::runtime_error("there is no such guild");
    }
};

TEST_F(HouseGuildCompany, ThreeGuildsHaveRoomAndOneApprovesARequest)
{
    const auto& open = HouseGuild(EGuildAllowWay::AutoAllow, 0);
    EXPECT_EQ(CodeOf(Join(HouseGuild(EGuildAllowWay::AutoAllow, 1000))), ErrorCode::ERROR_NOT_QUALIFIED);
    auto& approving = const_cast<CoreObjects::Guild&>(HouseGuild(EGuildAllowWay::ManualAllow, 0));
    EXPECT_EQ(CodeOf(Join(approving)), ErrorCode::ERROR_GULID_SENDREQUESTSUCCEED);
    approving.MaxMember(approving.MemberCount()); // Others have come first.
    Server.Time.Advance(20);
    Server.Step();
    EXPECT_FALSE(GuildOf(Client));
    approving.MaxMember(20);
    Server.Time.Advance(1);
    EXPECT_EQ(Client.Receive<NetInGameMsgAck>().type, EInGameMsgType::AllowJoin);
    EXPECT_EQ(CodeOf(Join(open)), ErrorCode::ERROR_GUILD_ALREADY_JOINOTHER);
}

TEST_F(HouseGuildCompany, AFullOpenGuildIsFollowedByAnother)
{
    const auto& first = HouseGuild(EGuildAllowWay::AutoAllow, 0);
    const_cast<CoreObjects::Guild&>(first).MaxMember(first.MemberCount());
    const auto& second = HouseGuild(EGuildAllowWay::AutoAllow, 0);
    EXPECT_EQ(second.Name(), first.Name() + " 2");
    EXPECT_EQ(CodeOf(Join(second)), ErrorCode::SUCCEED);
    EXPECT_EQ(&HouseGuild(EGuildAllowWay::AutoAllow, 0), &second);
}

TEST_F(HouseGuildCompany, MembersAskForCardsAndGiveSomeButNeverTalk)
{
    constexpr std::int64_t Vega = 202320;
    CodeOf(Join(HouseGuild(EGuildAllowWay::AutoAllow, 0)));
    const auto copies = [&] { return HeldCard(Player().Account, Vega).Copies(); };
    const int before = copies();
    Grant(Player(), {.Things = {{{"Card", Vega}, 3}}});
    const std::int64_t vega = HeldCard(Player().Account, Vega).entityData()->SerialNumber();
    EXPECT_EQ(CodeOf(NetGuildDonateRequest{vega}), ErrorCode::SUCCEED);
    PassTime(5 * 60);
    int received = 0;
    for (const KSGuildDonateInfo& info : Client.Ask(NetGuildDonateReceive{}).donateInfo)
        received += info.Number;
    EXPECT_EQ(received, 12);
    const auto info = Client.Ask(NetQueryGuildInfo{0, GuildOf(Client)->ID()}).guildDetailView;
    EXPECT_EQ(info.DetailView->WeekDonaciones(), 12);
    EXPECT_EQ(std::ssize(info.UsersView), info.DetailView->MemCount());
    EXPECT_EQ(copies(), before + 3 + 12);

    PassTime(9 * Hour);
    const auto requests = All<CGuildChatDonate>(Client);
    const auto wantsVega = std::ranges::find_if(requests, [&](const CGuildChatDonate& request) {
        return request.AccID != Client.ID && request.CardID == Vega;
    });
    ASSERT_NE(wantsVega, requests.end());
    EXPECT_EQ(CodeOf(NetGuildDonate{wantsVega->AccID, vega, 2}), ErrorCode::SUCCEED);
    EXPECT_EQ(copies(), before + 3 + 12 - 2);
    EXPECT_TRUE(All<CGuildChatMsg>(Client).empty());
}

TEST_F(HouseGuildCompany, MembersFillTheChestWhileNobodyLooks)
{
    CodeOf(Join(HouseGuild(EGuildAllowWay::AutoAllow, 0)));
    PassTime(2 * Day);
    Client.Ask(NetGuildChat{});
    const CoreObjects::Guild& guild = *GuildOf(Client);
    const int level = guild.ChestLevel(), due = guild.ChestDueDate();
    EXPECT_GT(level + guild.ChestCount(), 0);
    PassTime(2 * Day); // The period has ended meanwhile.
    Client.Ask(NetGuildChat{});
    EXPECT_EQ(guild.ChestDueDate(), due);
    EXPECT_TRUE(guild.ChestFinished());
    EXPECT_GT(guild.ChestLevel(), level);
    const std::string record = guild.ChestRecord();
    Client.Ask(NetGuildChat{});
    EXPECT_EQ(guild.ChestRecord(), record);
}

TEST_F(HouseGuildCompany, OneOfThemPlaysAFriendlyMatch)
{
    const int version = Client.Version();
    CodeOf(Join(HouseGuild(EGuildAllowWay::AutoAllow, 0)));
    EXPECT_EQ(CodeOf(NetGuildMatchInvite{version, CoreObjects::EGameType::NonMatchGame}), ErrorCode::SUCCEED);
    Server.Time.Advance(8);
    EXPECT_EQ(Client.Receive<NetInGameMsgAck>().msg, R"({"A":["9"],"S":1501900003,"T":4})");
    const WLNetGameServerInfo match = Client.Receive<NetMatchedAck>().info;
    Client.Connect({match.Host, static_cast<std::uint16_t>(match.Port)});
    const NetMatchCheckInAck checkIn = Client.Ask(NetMatchCheckIn{Client.ID, match.MatchID, match.Token});
    ASSERT_EQ(checkIn.Players.size(), 2u);
    EXPECT_EQ(checkIn.Players[1].AccID, 0); // Played by the AI.
    EXPECT_FALSE(checkIn.Players[1].GuildName.empty());
    Client.Ask(NetMatchStart{}); // Which doesn't wait for anybody.
}

TEST_F(HouseGuildCompany, EachPlaysWithOneMemberAtATime)
{
    const int version = Client.Version();
    const auto& guild = HouseGuild(EGuildAllowWay::AutoAllow, 0);
    std::set<std::string> partners;
    for (TestClient* const client : {&Client, &Ann}) {
        Code(*client, Join(guild));
        EXPECT_EQ(Code(*client, NetGuildMatchInvite{version, CoreObjects::EGameType::NonMatchGame}),
                  ErrorCode::SUCCEED);
    }
    Server.Time.Advance(8);
    for (TestClient* const client : {&Client, &Ann}) {
        const WLNetGameServerInfo match = client->Receive<NetMatchedAck>().info;
        client->Connect({match.Host, static_cast<std::uint16_t>(match.Port)});
        partners.insert(client->Ask(NetMatchCheckIn{client->ID, match.MatchID, match.Token}).Players.at(1).Name);
    }
    EXPECT_EQ(partners.size(), 2u);
}

} // namespace
