// What features ask the store for: pages of state, the best records, unique names, and shared records for subscribers.
#include "server/requests.h"
#include "tests/server/served_test.h"

#include <SQLiteCpp/SQLiteCpp.h>

using CoreObjects::Account;
using CoreObjects::Guild;
using WLClient::NetGetPlayerUpdateInfo;

namespace {

// The smallest entry that the paging test can store. Number repeats the number in the key, so a
// result shows which entries were read and in what order.
struct Line
{
    static constexpr std::string_view Kind = "line";
    std::int64_t Number;
};

// This and the next two types serve the migration test, which looks up by their Kind what an old
// database holds.
struct StoredReset
{
    static constexpr std::string_view Kind = "next daily reset";
    std::int32_t Time;
};

struct StoredAnswer
{
    static constexpr std::string_view Kind = "answer to repeat";
    std::vector<std::vector<std::uint8_t>> Frames;
};

// Has no fields because its entries are only counted.
struct StoredMapCell
{
    static constexpr std::string_view Kind = "map cell";
};

std::vector<std::int64_t> Numbers(const std::vector<Line>& lines)
{
    std::vector<std::int64_t> numbers;
    for (const Line& line : lines)
        numbers.push_back(line.Number);
    return numbers;
}

using List = std::vector<std::int64_t>;

struct Queries : ServedTest
{
    // Does the work in a transaction and then throws, so that everything the work changed is
    // undone. The exception has to come out of Run(), and it is caught here so the test can go on
    // to check the restored state.
    template <class Work> void RollBack(Work work)
    {
        EXPECT_THROW(Server->Transactions.Run([&] {
            work();
            throw std::runtime_error("a fault");
        }),
                     std::runtime_error);
    }
    std::vector<std::int64_t> Best(std::size_t count, std::size_t offset = 0)
    {
        std::vector<std::int64_t> trophies;
        for (const Account* const account : Server->Records.Best<Account>("Trophy", count, offset))
            trophies.push_back(account->Trophy());
        return trophies;
    }
};

} // namespace

TEST_F(Queries, StateIsSortedByItsNumbersAndReadInPages)
{
    ServerState& state = Server->State;
    // Mixed signs and lengths tell numeric order from text order, in which 10 would come before 9.
    for (const std::int64_t number : {9, -1, 10, -20, 1'766'000'000, 100})
        state.Put({"chat", number, "text"}, Line{number});
    // A key that merely begins with the same letters; it must not turn up among the entries of
    // "chat".
    state.Put({"chats", 1}, Line{0});
    EXPECT_EQ(Numbers(state.All<Line>("chat")), (List{-20, -1, 9, 10, 100, 1'766'000'000}));
    // Two entries after skipping one: from the front that passes over -20, and from the back,
    // where the highest comes first, over 1'766'000'000.
    EXPECT_EQ(Numbers(state.First<Line>("chat", 2, 1)), (List{-1, 9}));
    EXPECT_EQ(Numbers(state.Last<Line>("chat", 2, 1)), (List{100, 10}));
    EXPECT_EQ(state.Count<Line>("chat"), 6u);

    // The bound itself stays: -20 and -1 go, 9 remains.
    state.EraseBelow<Line>("chat", 9);
    EXPECT_EQ(Numbers(state.All<Line>("chat")), (List{9, 10, 100, 1'766'000'000}));
    state.KeepLast<Line>("chat", 4);
    EXPECT_EQ(state.Count<Line>("chat"), 4u);
    state.KeepLast<Line>("chat", 1);
    // Without a key all entries of the type are read, so the 0 under "chats" shows that trimming
    // "chat" left it alone.
    EXPECT_EQ(Numbers(state.All<Line>()), (List{1'766'000'000, 0}));
}

TEST_F(Queries, TheBestRecordsFollowEveryChangeAndRollback)
{
    // Index 0 is the player with 0 trophies; 1 to 3 are the new accounts with 30, 500 and 30.
    std::vector<Account*> accounts{&Player().Account};
    for (const int trophies : {30, 500, 30}) {
        accounts.push_back(&Server->Accounts.Create("another " + std::to_string(accounts.size())).Account);
        accounts.back()->Trophy(trophies);
    }
    EXPECT_EQ(Best(10), (List{500, 30, 30, 0}));
    // Places count from 0, and only the account with 500 is ahead.
    EXPECT_EQ(Server->Records.PlaceOf(*accounts[1], "Trophy"), 1u); // On a tie the older account comes first.

    accounts[0]->Trophy(400);
    EXPECT_EQ(Best(2, 1), (List{400, 30}));
    // Equal values don't count: 500 and 400 are above 30, the two accounts with 30 are not.
    EXPECT_EQ(Server->Records.CountAbove<Account>("Trophy", 30), 2u);
    RollBack([&] {
        accounts[0]->Trophy(1);
        Server->Records.Remove(*accounts[2]);
        Server->Accounts.Create("in vain").Account.Trophy(1000);
        // Queries see the unfinished changes of their own transaction: the 500 is removed, the
        // player has 1, and the new account leads with 1000.
        EXPECT_EQ(Best(10), (List{1000, 30, 30, 1}));
    });
    EXPECT_EQ(Best(10), (List{500, 400, 30, 30}));
    Restart();
    EXPECT_EQ(Best(10), (List{500, 400, 30, 30}));
}

TEST_F(Queries, ANameHasOneOwnerWhateverItsCase)
{
    UniqueNames& names = Server->Names;
    EXPECT_TRUE(names.Claim("guild", "Die Jäger", -1));
    EXPECT_FALSE(names.Claim("guild", "DIE JÄGER", -2));
    // The owner may claim its own name again, here in another case; only a different owner is
    // refused.
    EXPECT_TRUE(names.Claim("guild", "die Jäger", -1));
    // Names are unique within their group, so a league may have the name of a guild.
    EXPECT_TRUE(names.Claim("league", "Die Jäger", -2));
    RollBack([&] { names.Free("guild", "Die Jäger"); });
    EXPECT_EQ(names.Find("guild", "die jäger"), -1);
    // Part of a name is enough, and the Ä has to match its small form too.
    EXPECT_EQ(names.Search("guild", "JÄG", 5), List{-1});
    names.Free("guild", "DIE JÄGER");
    EXPECT_TRUE(names.Claim("guild", "Die Jäger", -2));
}

// A member, one who was just expelled, and a player who never was one.
TEST_F(Queries, OnlySubscribersGetASharedRecord)
{
    Guild& guild = Server->Records.Make<Guild>();
    const CoreID id = guild.ID();
    Player().Account.BelongGuild({id});
    guild.Leader({Player().Account.ID()});
    SyncClient();
    EXPECT_FALSE(Client.Records.contains(id)); // A reference alone doesn't send it.

    TestClient stranger(Server);
    stranger.LogIn();
    // From here on changes of the guild reach this client, while the stranger, who never
    // subscribes, gets none.
    Player().Subscribe(guild);
    SyncClient();
    guild.Description("for members");
    SyncClient();
    EXPECT_EQ(Client.Records.getCoreObject<Guild>(id)->Description(), "for members");
    Client.Ask(WLClient::NetGetPlayerInfo{}); // Sends everything again.
    EXPECT_TRUE(Client.Records.contains(id));

    // The new description is written before the player unsubscribes, yet it isn't sent: what
    // counts is who subscribes when the transaction is over. The client keeps its last copy, with
    // the old text and 0 trophies.
    Server->Transactions.Run([&] {
        guild.Description("for those who stay");
        Player().Unsubscribe(guild);
    });
    guild.Trophy(7);
    for (TestClient* const client : {&Client, &stranger})
        client->Ask(NetGetPlayerUpdateInfo{});
    EXPECT_EQ(Client.Records.getCoreObject<Guild>(id)->Description(), "for members");
    EXPECT_EQ(Client.Records.getCoreObject<Guild>(id)->Trophy(), 0);
    EXPECT_FALSE(stranger.Records.contains(id));
    EXPECT_FALSE(stranger.Records.contains(Player().Account.ID()));
}

TEST(Migrations, ADatabaseOfTheFirstVersionKeepsItsAccountsAndState)
{
    TestServer server(ReadDataSheet(Content::ShippedFolder()));
    // The first start sets up the data folder. The server must be stopped before its database is
    // replaced with one built from the stored SQL script.
    server.Stop();
    const Files::Path file = server.Options().Data / GameServer::DatabaseName;
    std::filesystem::remove(file);
    SQLite::Database(file.string(), SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE)
        .exec(Files::Read(OLD_DATABASES "1.sql").value());
    server.Restart();
    EXPECT_TRUE(server->State.Find<StoredReset>(-1));
    EXPECT_EQ(server->State.Count<StoredMapCell>(), 0u) << "cells are made anew";
    const auto answer = server->State.Find<StoredAnswer>({-1, 77});
    ASSERT_TRUE(answer);
    EXPECT_EQ(answer->Frames.size(), 1u);
    TestClient client(server);
    // The code belongs to an account in the old database, so the login must find that player and
    // not create a new one.
    client.LogIn("a login code of version 1");
    EXPECT_EQ(client.Account().PlayerName(), "Veteran");
}
