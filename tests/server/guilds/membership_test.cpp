// Founding a guild, getting in and out of one, and the rights of its ranks.
#include "datacenters/guilds/guild_texts.h"
#include "tests/server/guilds/guild_test.h"

namespace {

using namespace WLClient;
using CoreObjects::EGuildAllowWay;
using enum CoreObjects::EGuildIdentity;
using KSGuildChatCenter::CGuildRequest;
using KSGuildChatCenter::CGuildSystem;

struct GuildMembership : GuildTest
{
    static NetAllowJoinGuild Allow(const TestClient& applicant, bool isAccepted)
    {
        return {0, {"Account", applicant.ID}, isAccepted};
    }
};

TEST_F(GuildMembership, FoundingTakesTheGoldOnlyForValidSettings)
{
    const auto refused = [&](auto change) {
        NetGuildCreate settings = Settings("Comets");
        change(settings);
        return CodeOf(settings);
    };
    EXPECT_EQ(refused([](auto& with) { with.name = "ab"; }), ErrorCode::ERROR_INVALID_PARAMS);
    EXPECT_EQ(refused([](auto& with) { with.name = std::string(21, 'a'); }), ErrorCode::ERROR_INVALID_PARAMS);
    EXPECT_EQ(refused([](auto& with) { with.icon = "GF_0"; }), ErrorCode::ERROR_INVALID_PARAMS);
    EXPECT_EQ(refused([](auto& with) { with.trophyMin = 250; }), ErrorCode::ERROR_INVALID_PARAMS);
    EXPECT_EQ(refused([](auto& with) { with.locationID = 1; }), ErrorCode::ERROR_INVALID_PARAMS);
    EXPECT_EQ(refused([](auto& with) { with.allowWay = EGuildAllowWay(3); }), ErrorCode::ERROR_INVALID_PARAMS);
    EXPECT_EQ(refused([](auto& with) { with.name = "open sky"; }), ErrorCode::ERROR_GUILD_NAME_REPEAT); // A house one.
    EXPECT_EQ(Player().Account.Gold(), 5000);

    EXPECT_EQ(CodeOf(Settings("Comets")), ErrorCode::SUCCEED);
    EXPECT_EQ(CodeOf(Settings("Meteors")), ErrorCode::ERROR_GUILD_ALREADY_JOINOTHER);
    EXPECT_EQ(Code(Ann, Settings("COMETS")), ErrorCode::ERROR_GUILD_NAME_REPEAT);
    EXPECT_EQ(Client.Account().Gold(), 4000);
    const auto& guild = *Client.Records.getCoreObject<CoreObjects::Guild>(Client.Account().BelongGuild()[0]);
    EXPECT_EQ(guild.Name(), "Comets");
    EXPECT_EQ(Client.Account().GuildIdentity(), Leader);
    On(Ann).Account.Gold(999);
    EXPECT_EQ(Code(Ann, Settings("Meteors")), ErrorCode::ERROR_SHORT_OF_RESOURCE);

    EXPECT_EQ(CodeOf(Drop(Client)), ErrorCode::SUCCEED); // Dissolved, which frees the name.
    EXPECT_EQ(Code(Ben, Settings("Comets")), ErrorCode::SUCCEED);
}

TEST_F(GuildMembership, OnlyTheLeaderChangesTheSettings)
{
    const CoreObjects::Guild& guild = CreateGuild({&Ann});
    On(Ann).Account.GuildIdentity(CoLeader);
    EXPECT_EQ(Code(Ann, NetGuildChangeDesc{0, "Hi"}), ErrorCode::ERROR_GUILD_ACCESS_DENIED);
    EXPECT_EQ(Code(Ben, NetGuildChangeDesc{0, "Hi"}), ErrorCode::ERROR_UNAUTHORIZED);
    EXPECT_EQ(CodeOf(NetGuildChangeDesc{0, "Hi"}), ErrorCode::SUCCEED);
    EXPECT_EQ(CodeOf(NetGuildChangeFlag{0, "GF_7", "GB_8"}), ErrorCode::SUCCEED);
    EXPECT_EQ(CodeOf(NetGuildChangeLocation{0, 40000002}), ErrorCode::SUCCEED);
    EXPECT_EQ(CodeOf(NetGuildChangeTrophyMin{0, 4500}), ErrorCode::ERROR_INVALID_PARAMS);
    EXPECT_EQ(guild.Description() + guild.Icon() + guild.IconBackground(), "HiGF_7GB_8");
    EXPECT_EQ(guild.Location()[0].ID, 40000002);
    EXPECT_EQ(guild.TrophyMin(), 0);
}

TEST_F(GuildMembership, AGuildLetsInWhomItsSettingsAllow)
{
    CoreObjects::Guild& guild = CreateGuild();
    guild.TrophyMin(500);
    EXPECT_EQ(Code(Ann, Join(guild)), ErrorCode::ERROR_NOT_QUALIFIED);
    On(Ann).Account.Trophy(500);
    guild.AllowWay(EGuildAllowWay::DenyAllow);
    EXPECT_EQ(Code(Ann, Join(guild)), ErrorCode::ERROR_GUILD_ACCESS_DENIED);
    guild.AllowWay(EGuildAllowWay::AutoAllow);
    guild.MaxMember(1);
    EXPECT_EQ(Code(Ann, Join(guild)), ErrorCode::ERROR_GUILD_ARRIVE_MAX_MEMBER);
    guild.MaxMember(2);
    EXPECT_EQ(Code(Ann, Join(guild)), ErrorCode::SUCCEED);
    EXPECT_EQ(Code(Ann, Join(guild)), ErrorCode::ERROR_GUILD_ALREADY_JOINOTHER);
    EXPECT_EQ(guild.Trophy(), 500);
    EXPECT_EQ(guild.MemberCount(), 2);
    EXPECT_EQ(Code(Ben, NetGuildJoin{0, {"Guild", -1}}), ErrorCode::ERROR_GUILD_NOT_FOUND);
}

TEST_F(GuildMembership, ARequestStandsInTheChatUntilItIsAnsweredWithdrawnOrOld)
{
    CoreObjects::Guild& guild = CreateGuild();
    guild.AllowWay(EGuildAllowWay::ManualAllow);
    EXPECT_EQ(Code(Ann, Join(guild)), ErrorCode::ERROR_GULID_SENDREQUESTSUCCEED);
    EXPECT_EQ(Code(Ann, Join(guild)), ErrorCode::ERROR_GULID_SENDALREADYSENDREQ);
    EXPECT_EQ(Code(Ben, Allow(Ann, true)), ErrorCode::ERROR_UNAUTHORIZED);
    ASSERT_EQ(All<CGuildRequest>(Client).size(), 1u);
    EXPECT_EQ(CodeOf(Allow(Ann, false)), ErrorCode::SUCCEED);
    EXPECT_EQ(CodeOf(Allow(Ann, true)), ErrorCode::ERROR_INVALID_PARAMS);
    EXPECT_EQ(All<CGuildRequest>(Client).size(), 0u);

    EXPECT_EQ(Code(Ann, Join(guild)), ErrorCode::ERROR_GULID_SENDREQUESTSUCCEED);
    guild.MaxMember(1); // As if the last place had been taken meanwhile.
    EXPECT_EQ(CodeOf(Allow(Ann, true)), ErrorCode::ERROR_GUILD_ARRIVE_MAX_MEMBER);
    guild.MaxMember(20);
    EXPECT_EQ(CodeOf(Allow(Ann, true)), ErrorCode::SUCCEED);
    EXPECT_EQ(Ann.Receive<NetInGameMsgAck>().msg, R"({"A":["Comets"],"S":1501900002,"T":3})");
    EXPECT_EQ(GuildOf(Ann), &guild);

    EXPECT_EQ(Code(Ben, Join(guild)), ErrorCode::ERROR_GULID_SENDREQUESTSUCCEED);
    EXPECT_EQ(Code(Ben, Settings("Meteors")), ErrorCode::SUCCEED);
    EXPECT_EQ(All<CGuildRequest>(Client).size(), 0u);
    EXPECT_EQ(Code(Ben, Drop(Ben)), ErrorCode::SUCCEED);
    EXPECT_EQ(Code(Ben, Join(guild)), ErrorCode::ERROR_GULID_SENDREQUESTSUCCEED);
    PassTime(3 * Day + 60);
    EXPECT_EQ(All<CGuildRequest>(Client).size(), 0u);
    EXPECT_EQ(CodeOf(Allow(Ben, true)), ErrorCode::ERROR_INVALID_PARAMS);
}

TEST_F(GuildMembership, RanksAreLimitedAndNobodyTouchesAnEqualOne)
{
    CreateGuild({&Ann, &Ben});
    EXPECT_EQ(Code(Ann, Rank(Ben, Officer)), ErrorCode::ERROR_GUILD_ACCESS_DENIED);
    EXPECT_EQ(Code(Ann, Drop(Ben)), ErrorCode::ERROR_GUILD_ACCESS_DENIED);
    EXPECT_EQ(CodeOf(Rank(Ann, Leader)), ErrorCode::ERROR_GUILD_ACCESS_DENIED);
    EXPECT_EQ(CodeOf(Rank(Ann, CoLeader)), ErrorCode::SUCCEED);
    EXPECT_EQ(Code(Ann, Rank(Ben, CoLeader)), ErrorCode::ERROR_GUILD_ACCESS_DENIED);
    EXPECT_EQ(Code(Ann, Rank(Ben, Officer)), ErrorCode::SUCCEED);
    EXPECT_EQ(All<CGuildSystem>(Client).back().Args, (std::vector<std::string>{"Ann", "Ben", "3"}));
    EXPECT_EQ(Code(Ben, Drop(Ann)), ErrorCode::ERROR_GUILD_ACCESS_DENIED);

    TestClient third(Server), fourth(Server);
    for (TestClient* const client : {&third, &fourth}) {
        client->LogIn();
        Code(*client, Join(*GuildOf(Client)));
    }
    EXPECT_EQ(CodeOf(Rank(third, CoLeader)), ErrorCode::SUCCEED);
    EXPECT_EQ(CodeOf(Rank(fourth, CoLeader)), ErrorCode::ERROR_GUILD_ARRIVE_MAX_JOBMEM);
    Server->Transactions.Run([&] {
        for (const char* const code : {"fifth", "sixth", "seventh"})
            GuildMembers::Enter(Server->Accounts.Create(code), *GuildOf(Client), Officer);
    });
    EXPECT_EQ(CodeOf(Rank(fourth, Officer)), ErrorCode::ERROR_GUILD_ARRIVE_MAX_JOBMEM);
    EXPECT_EQ(Code(Ann, Drop(Ben)), ErrorCode::SUCCEED);
}

TEST_F(GuildMembership, WhoeverHasLeftOrWasRemovedGetsNoMoreOfTheGuild)
{
    TestClient third(Server);
    third.LogIn();
    const CoreObjects::Guild& guild = CreateGuild({&Ann, &Ben, &third});
    EXPECT_EQ(Code(Ann, Drop(Ann)), ErrorCode::SUCCEED);
    EXPECT_EQ(CodeOf(Drop(Ben)), ErrorCode::SUCCEED);
    EXPECT_EQ(All<CGuildSystem>(Client).back().StringID, GuildTexts::Removed);
    EXPECT_EQ(CodeOf(NetGuildChangeDesc{0, "For members"}), ErrorCode::SUCCEED);
    for (TestClient* const client : {&Ann, &Ben, &third}) {
        const bool isMember = client == &third;
        EXPECT_EQ(Code(*client, NetGuildChat{}), isMember ? ErrorCode::SUCCEED : ErrorCode::ERROR_UNAUTHORIZED);
        client->Ask(NetGetPlayerUpdateInfo{client->ID});
        const auto* const known = client->Records.getCoreObject<CoreObjects::Guild>(guild.ID());
        EXPECT_EQ(known->Description() == "For members", isMember);
    }
}

TEST_F(GuildMembership, ALeaderWhoLeavesHandsOverToTheHighestRankAndLongestMember)
{
    const CoreObjects::Guild& guild = CreateGuild({&Ann});
    PassTime(1);
    EXPECT_EQ(Code(Ben, Join(guild)), ErrorCode::SUCCEED);
    CodeOf(Rank(Ben, Officer));
    CodeOf(Rank(Ann, Officer)); // Later, though Ann is longer in the guild.
    Restart();
    EXPECT_EQ(CodeOf(Drop(Client)), ErrorCode::SUCCEED);
    EXPECT_EQ(On(Ann).Account.GuildIdentity(), Leader);
    EXPECT_EQ(On(Ben).Account.GuildIdentity(), Officer);
    EXPECT_EQ(GuildOf(Client), nullptr);
    EXPECT_EQ(Client.Account().GuildIdentity(), NonGuildMem);
}

} // namespace
