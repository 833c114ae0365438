// The chest that a guild fills from Friday to Saturday.
#include "datacenters/chests/guild_chest.h"
#include "server/guilds/guild_chests.h"
#include "tests/server/guilds/guild_test.h"

namespace {

using namespace WLClient;

struct GuildChestPeriods : GuildTest
{
    GuildChestPeriods() { CreateGuild({&Ann, &Ben}); } // 2026 begins on a Thursday.

    void Win(const TestClient& player, int crowns)
    {
        Server->Transactions.Run([&] { GuildChests::AddCrowns(On(player), crowns); });
    }
    // Once the guild has been asked about.
    bool HasReward(TestClient& player)
    {
        player.Ask(NetGuildChat{});
        return KSGuildChestDataCenter::HasReward(On(player).Account);
    }
};

TEST_F(GuildChestPeriods, CrownsOfAPeriodGiveEveryContributorOneReward)
{
    Win(Ann, 10); // A day too early.
    EXPECT_EQ(GuildOf(Client)->ChestCount(), 0);
    PassTime(Day);
    Win(Ann, 30);
    Win(Client, 45);
    const CoreObjects::Guild& guild = *GuildOf(Client);
    EXPECT_EQ(std::pair(guild.ChestLevel(), guild.ChestCount()), std::pair(1, 25));
    EXPECT_FALSE(HasReward(Client));
    EXPECT_EQ(CodeOf(NetGuildChestReceive{}), ErrorCode::ERROR_GUILD_CHEST_REWARD);

    PassTime(2 * Day);
    EXPECT_TRUE(HasReward(Client));
    EXPECT_FALSE(HasReward(Ben));
    Win(Client, 500); // Too late.
    EXPECT_EQ(CodeOf(NetGuildChestReceive{}), ErrorCode::SUCCEED);
    EXPECT_EQ(Client.Rewards.size(), 1u);
    EXPECT_EQ(CodeOf(NetGuildChestReceive{}), ErrorCode::ERROR_GUILD_CHEST_REWARD);

    PassTime(5 * Day); // The next period; Ann still has her reward of the last one.
    EXPECT_TRUE(HasReward(Ann));
    EXPECT_EQ(std::pair(guild.ChestLevel(), guild.ChestCount()), std::pair(0, 0));
    Win(Ann, 1000);
    EXPECT_EQ(Code(Ann, NetGuildChestReceive{}), ErrorCode::SUCCEED);
    EXPECT_TRUE(HasReward(Ann)); // That of this period.
    EXPECT_EQ(Code(Ann, NetGuildChestReceive{}), ErrorCode::SUCCEED);
    EXPECT_FALSE(HasReward(Ann));
}

TEST_F(GuildChestPeriods, AFullChestEndsThePeriodAndItsRewardGoesAlong)
{
    PassTime(Day);
    Win(Ann, 1000);
    const CoreObjects::Guild& guild = *GuildOf(Client);
    EXPECT_EQ(std::tuple(guild.ChestLevel(), guild.ChestCount(), guild.ChestFinished()), std::tuple(2, 200, true));
    EXPECT_TRUE(HasReward(Ann));

    Code(Ann, Drop(Ann));
    EXPECT_EQ(Code(Ann, Settings("Meteors")), ErrorCode::SUCCEED);
    EXPECT_EQ(Code(Ann, NetGuildChestReceive{}), ErrorCode::SUCCEED);
    Win(Ann, 1000); // A second reward in one period.
    EXPECT_EQ(Code(Ann, NetGuildChestReceive{}), ErrorCode::ERROR_GUILD_CHEST_REWARD);
}

} // namespace
