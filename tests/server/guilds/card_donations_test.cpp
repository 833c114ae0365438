// Asking the guild for cards, and giving some.
#include "datacenters/cards/held_card.h"
#include "tests/server/guilds/guild_test.h"

namespace {

using namespace WLClient;
using KSGuildChatCenter::CGuildChatDonate;

constexpr std::int64_t Gob = 201420, Vega = 202320; // Common ones.
constexpr std::int64_t Epic = 202420;

struct CardDonations : GuildTest
{
    std::int64_t Entity(const TestClient& client, std::int64_t card)
    {
        return HeldCard(On(client).Account, card).entityData()->SerialNumber();
    }
    int Copies(const TestClient& client, std::int64_t card) { return HeldCard(On(client).Account, card).Copies(); }
    ErrorCode Donate(TestClient& donor, const TestClient& to, int number, std::int64_t card = Vega)
    {
        return Code(donor, NetGuildDonate{to.ID, Entity(donor, card), number});
    }
};

TEST_F(CardDonations, GivenCopiesReachTheOneWhoAskedExactlyOnce)
{
    CreateGuild({&Ann, &Ben});
    GuildOf(Client)->Exp(495); // Of 500.
    Grant(On(Ann), {.Things = {{{"Card", Vega}, 5}, {{"Card", Gob}, 5}}});
    const int before = Copies(Client, Vega);
    EXPECT_EQ(CodeOf(NetGuildDonateRequest{Entity(Client, Vega)}), ErrorCode::SUCCEED);
    EXPECT_EQ(CodeOf(NetGuildDonateRequest{Entity(Client, Vega)}), ErrorCode::ERROR_NOT_QUALIFIED);

    EXPECT_EQ(Donate(Ann, Client, 2, Gob), ErrorCode::ERROR_GUILD_FAILED_TO_DONATE);
    EXPECT_EQ(Donate(Ann, Ben, 2), ErrorCode::ERROR_GUILD_FAILED_TO_DONATE);
    EXPECT_EQ(Donate(Client, Client, 1), ErrorCode::ERROR_INVALID_PARAMS);
    EXPECT_EQ(Donate(Ann, Client, -1), ErrorCode::ERROR_INVALID_PARAMS);
    EXPECT_EQ(Donate(Ben, Client, 1), ErrorCode::ERROR_GUILD_DONATE_CARD_NOT_ENOUGH);
    EXPECT_EQ(Donate(Ann, Client, 4), ErrorCode::SUCCEED);
    EXPECT_EQ(Donate(Ann, Client, 1), ErrorCode::SUCCEED);
    EXPECT_EQ(Copies(Ann, Vega), 0);
    EXPECT_EQ(On(Ann).Account.Gold(), 5000 + 5 * 5);
    EXPECT_EQ(On(Ann).Account.GuildDonateScore(), 5);
    EXPECT_EQ(On(Ann).Account.GuildWeekDonacionesRefresh(), Server->UtcSeconds() + 4 * Day)
        << "From Thursday to Monday.";
    const CoreObjects::Guild& guild = *GuildOf(Client);
    EXPECT_EQ(std::tuple(guild.Lv(), guild.Exp(), guild.MaxMember()), std::tuple(2, 0, 25));

    const auto requests = All<CGuildChatDonate>(Ben);
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].Number, 5);
    EXPECT_EQ(requests[0].NumberMax, 12);
    EXPECT_EQ(requests[0].Record, (std::map<std::int64_t, int>{{Ann.ID, 5}}));

    CodeOf(Drop(Client)); // The copies still wait for him.
    const auto received = Client.Ask(NetGuildDonateReceive{}).donateInfo;
    ASSERT_EQ(received.size(), 1u);
    EXPECT_EQ(received[0].Name, "Ann");
    EXPECT_EQ(received[0].Number, 5);
    EXPECT_EQ(Copies(Client, Vega), before + 5);
    EXPECT_TRUE(Client.Ask(NetGuildDonateReceive{}).donateInfo.empty());
    EXPECT_TRUE(All<CGuildChatDonate>(Ben).empty());
}

TEST_F(CardDonations, ADonorGivesNoMoreThanIsAskedForAndAllowed)
{
    CreateGuild({&Ann, &Ben});
    for (TestClient* const donor : {&Ann, &Ben})
        Grant(On(*donor), {.Things = {{{"Card", Vega}, 100}}});
    CodeOf(NetGuildDonateRequest{Entity(Client, Vega)});
    EXPECT_EQ(Donate(Ann, Client, 7), ErrorCode::ERROR_GUILD_DONATE_ALREADY_MAX);
    EXPECT_EQ(Donate(Ann, Client, 6), ErrorCode::SUCCEED);
    EXPECT_EQ(Donate(Ann, Client, 1), ErrorCode::ERROR_GUILD_DONATE_ALREADY_MAX);

    On(Ben).Account.Trophy(300); // He may give 8, but only 6 are missing.
    EXPECT_EQ(Donate(Ben, Client, 8), ErrorCode::SUCCEED);
    EXPECT_EQ(Copies(Ben, Vega), 94);
    EXPECT_EQ(Donate(Ben, Client, 1), ErrorCode::ERROR_GUILD_FAILED_TO_DONATE);

    PassTime(8 * Hour);
    CodeOf(NetGuildDonateRequest{Entity(Client, Vega)});
    EXPECT_EQ(All<CGuildChatDonate>(Client).size(), 1u);
    On(Ben).Account.GuildDonateScore(80);
    EXPECT_EQ(Donate(Ben, Client, 1), ErrorCode::ERROR_GUILD_DONATE_SCORE_NOT_ENOUGH);
    PassTime(Day);
    EXPECT_EQ(Donate(Ben, Client, 1), ErrorCode::SUCCEED);
    const auto ofThisWeek = [&] {
        return Client.Ask(NetQueryGuildInfo{0, GuildOf(Client)->ID()}).guildDetailView.DetailView->WeekDonaciones();
    };
    EXPECT_EQ(ofThisWeek(), 6 + 7);
    PassTime(3 * Day); // On Monday.
    EXPECT_EQ(ofThisWeek(), 0);
}

TEST_F(CardDonations, AnEpicCardIsAskedForOnceOnSunday)
{
    CreateGuild();
    Grant(Player(), {.Things = {{{"Card", Epic}, 1}}});
    const NetGuildDonateRequest request{Entity(Client, Epic)};
    EXPECT_EQ(CodeOf(request), ErrorCode::ERROR_NOT_QUALIFIED);
    PassTime(3 * Day);
    EXPECT_EQ(CodeOf(request), ErrorCode::SUCCEED);
    PassTime(8 * Hour); // The pause between two requests.
    EXPECT_EQ(CodeOf(request), ErrorCode::ERROR_NOT_QUALIFIED);
    PassTime(7 * Day);
    EXPECT_EQ(CodeOf(request), ErrorCode::SUCCEED);
}

} // namespace
