// No acknowledged change is ever lost or half applied.
#include "coreobjects/records/player/player_entities.h"
#include "net/transport/memory_network.h"
#include "server/requests.h"
#include "tests/expected_errors.h"
#include "tests/server/test_client.h"

#include <SQLiteCpp/SQLiteCpp.h>
#include <csignal>
#include <sys/wait.h>
#include <unistd.h>

namespace {

using WLClient::ErrorCode;
using WLClient::NetTutorialChest;

// Shares its Kind with the two types below, so a value stored as one of them can be read back as
// another.
struct StoredStamp
{
    static constexpr std::string_view Kind = "stamp";
    std::int64_t Number;
};

struct GrownStamp
{
    static constexpr std::string_view Kind = StoredStamp::Kind;
    std::int64_t Number;
    std::string Added;
};

// Stands in for a cut-off GrownStamp: Number reads well, then a length is found with no text
// behind it.
struct BrokenStamp
{
    static constexpr std::string_view Kind = StoredStamp::Kind;
    std::int64_t Number;
    std::uint16_t LengthOfAdded; // Which doesn't follow.
};

// Both are negative, so they also take the branch in StampEverything that creates one more account
// before failing.
constexpr std::int64_t RefuseAtTheEnd = -1, ThrowAtTheEnd = -2;

// Writes the request's number into every kind of storage: each player, a new record in place of an old one, and state.
WLClient::NetTutorialChestAck StampEverything(ServerPlayer& caller, const NetTutorialChest& request)
{
    GameServer& server = caller.Server;
    const int number = static_cast<int>(request.chestID);
    server.State.Put(1, StoredStamp{number});
    for (auto& [id, player] : server.Accounts.All())
        player.Account.Gold(number);
    // The backpack is left holding only the new item's ID, so the next call finds that item as
    // First() and removes it in turn. Each call therefore covers a removal and an insertion
    // together.
    server.Records.Remove(*server.Records.getCoreObject(caller.Account.ItemBackpack().First()));
    auto& item = server.Records.Make<CoreObjects::ItemEntity>();
    item.Count(number);
    caller.Account.ItemBackpack({item.ID()});
    // Sent before the points of failure, so that a test can see whether a reward from a failed
    // request still gets out.
    caller.Send(WLClient::NetOpenChestAck{});
    if (number < 0)
        server.Accounts.Create("made in vain");
    // Both failures come after all the changes, so that each kind of storage has something to
    // undo.
    RefuseUnless(number != RefuseAtTheEnd, ErrorCode::ERROR_CHEST_NOT_FOUND);
    if (number == ThrowAtTheEnd)
        throw std::runtime_error("a fault");
    return {};
}

struct Storage : testing::Test
{
    // Leaves exactly two accounts and the number 1 everywhere, which the tests expect to find
    // again after a failure. The reward from that first request is dropped so that later ones
    // stand out.
    Storage()
    {
        Client.LogIn();
        Server->Accounts.Create("the other player");
        Client.Ask(NetTutorialChest{1});
        Client.Rewards.clear();
    }

    // The number found everywhere; -1 if the copies differ.
    std::int64_t Stamp()
    {
        const CoreIDs items = Server->Accounts.Find(Client.ID)->Account.ItemBackpack();
        const auto* const item = Server->Records.getCoreObject<CoreObjects::ItemEntity>(items.First());
        // A set of one element means that all copies agree. With 5 everywhere but 1 in one
        // player's gold it holds {1, 5}, and the result is -1. A missing item counts as -1.
        std::set<std::int64_t> numbers{Server->State.Find<StoredStamp>(1)->Number, item ? item->Count() : -1};
        for (auto& [id, player] : Server->Accounts.All())
            numbers.insert(player.Account.Gold());
        // A third account would be the one that StampEverything makes for negative numbers, or one
        // left by a failed NetGetRCode.
        const bool noOthers = Server->Accounts.All().size() == 2;
        return numbers.size() == 1 && noOthers ? *numbers.begin() : -1;
    }
    Files::Path File() { return Server.Options().Data / GameServer::DatabaseName; }

    // Tries to start a second server on the same data folder. Returns the exception's text, or an
    // empty string if it started; that server is gone again on return.
    std::string StartError()
    {
        try {
            const GameServer server({.DataSheet = EmptyTables(), .Data = Server.Options().Data}, Server.Time);
            return "";
        } catch (const std::exception& error) {
            return error.what();
        }
    }

    // Members are made in this order and destroyed in reverse, so the replaced request and the
    // network outlive the server, and the server outlives its client.
    ReplacedRequest<StampEverything, NetTutorialChest> Replaced;
    MemoryNetwork Network; // Without threads, so that the test can fork.
    TestServer Server;
    TestClient Client{Server};
};

} // namespace

TEST_F(Storage, AChangeToAnotherPlayerReachesItsClientAndSurvivesARestart)
{
    TestClient other(Server);
    other.LogIn("the other player");
    Client.Ask(NetTutorialChest{5});
    // The other client never asked for the change; this answer carries it into that client's own
    // records, where Account() reads it.
    other.Ask(WLClient::NetGetPlayerUpdateInfo{});
    EXPECT_EQ(other.Account().Gold(), 5);
    Server.Restart();
    EXPECT_EQ(Stamp(), 5);
}

TEST_F(Storage, ARefusalAnExceptionOrAFailedWriteLeavesNoTrace)
{
    ExpectError("a fault");
    ExpectError("locked");
    EXPECT_EQ(Client.Ask(NetTutorialChest{RefuseAtTheEnd}).errorCode, ErrorCode::ERROR_CHEST_NOT_FOUND);
    EXPECT_EQ(Stamp(), 1);
    EXPECT_EQ(Client.Ask(NetTutorialChest{ThrowAtTheEnd}).errorCode, ErrorCode::ERROR_INTERNAL_FATAL);
    EXPECT_EQ(Stamp(), 1);
    {
        // Closing this connection at the end of the block rolls its transaction back, and the
        // server can write again.
        SQLite::Database blocker(File().string(), SQLite::OPEN_READWRITE);
        blocker.exec("BEGIN IMMEDIATE"); // Makes every server write fail.
        EXPECT_EQ(Client.Ask(NetTutorialChest{7}).errorCode, ErrorCode::ERROR_INTERNAL_FATAL);
        // LogIn uses this request for new players, so Stamp's check for two accounts also covers
        // it.
        EXPECT_EQ(Client.Ask(WLClient::NetGetRCode{}).errorCode, ErrorCode::ERROR_INTERNAL_FATAL);
    }
    EXPECT_EQ(Stamp(), 1);
    // Undone changes must not stay queued for the client either, nor the rewards sent before each
    // failure.
    EXPECT_TRUE(Client.Ask(WLClient::NetGetPlayerUpdateInfo{}).records.updateCoreIDs().empty());
    EXPECT_TRUE(Client.Rewards.empty());

    EXPECT_EQ(Client.Ask(NetTutorialChest{8}).errorCode, ErrorCode::SUCCEED);
    Server.Restart();
    EXPECT_EQ(Stamp(), 8);
}

// A child process runs server and client and reports each acknowledged number through a pipe. The
// parent kills it at a random moment, reopens the data and compares it with the last number
// reported.
TEST_F(Storage, AKilledServerKeepsEveryAnsweredChangeAtomically)
{
    std::mt19937 random(std::random_device{}());
    for (int round = 0; round < 25; ++round) {
        std::int64_t answered = Stamp();
        // Stopped before the fork, because an open SQLite database must not be carried into a
        // child process. The child then opens it by itself.
        Server.Stop();
        int answers[2];
        ASSERT_EQ(pipe(answers), 0);
        const pid_t child = fork();
        ASSERT_NE(child, -1);
        if (child == 0) {
            Server.Restart();
            Client.LogIn(Client.Code);
            // The child counts in its own copy of answered. It writes a number only after the
            // acknowledgement, so the pipe may lag behind the database but never run ahead of it.
            while (Client.Ask(NetTutorialChest{++answered}).errorCode == ErrorCode::SUCCEED &&
                   write(answers[1], &answered, sizeof answered) > 0)
            {
            }
            // Leaves without running destructors or the rest of the tests. An exit here also fails
            // the parent's check for SIGKILL.
            _exit(1);
        }
        // While the parent held this end open, read would never report the end of the pipe after
        // the child's death.
        close(answers[1]);
        const auto readAnswer = [&] { return read(answers[0], &answered, sizeof answered) > 0; };
        if (round % 5 != 0) // Otherwise while it starts.
            readAnswer();
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 30'000));
        kill(child, SIGKILL);
        int status = 0;
        waitpid(child, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL);
        // What the child wrote outlives it in the pipe. At the end read returns 0 and leaves
        // answered at the last number.
        while (readAnswer()) {
        }
        close(answers[0]);

        Server.Restart();
        // The kill can fall between the commit and the report. If 41 was the last number reported,
        // 41 and 42 are right, while 40 is a lost change and -1 a half applied one.
        ASSERT_TRUE(Stamp() == answered || Stamp() == answered + 1) << Stamp() << " after " << answered;
        ASSERT_EQ(Server->Records.StoredSerials("ItemEntity").size(), 4u); // Every replaced one is gone.
    }
}

TEST_F(Storage, ASecondServerOnTheFolderDoesntStart)
{
    EXPECT_TRUE(StartError().starts_with("Another server is already using the data folder")) << StartError();
    Server.Stop();
    EXPECT_EQ(StartError(), "");
}

TEST_F(Storage, ADamagedDatabaseIsReportedAndLeftUntouched)
{
    Server.Stop();
    const std::string good = Files::Read(File()).value();
    std::string overwritten = good;
    // Overwrites bytes 8192 to 12287 and keeps the file's size. The file must have at least 8192
    // bytes, or replace throws.
    overwritten.replace(2 * 4096, 4096, 4096, 'x');
    // The empty file matters because SQLite by itself would take it for a new database.
    for (const std::string& damaged : {good.substr(0, good.size() / 2), std::string(), overwritten, "no" + good}) {
        Files::Write(File(), damaged);
        EXPECT_NE(StartError().find("is damaged"), std::string::npos) << StartError();
        EXPECT_TRUE(Files::Read(File()) == damaged);
    }
    Files::Write(File(), good);
    Server.Restart();
    EXPECT_EQ(Stamp(), 1);
}

TEST_F(Storage, StateIsFoundByKeyAndPrefixAndMayGrow)
{
    ServerState& state = Server->State;
    state.Put({7, "a"}, StoredStamp{1});
    state.Put({7, "b"}, StoredStamp{2});
    // 70 begins with the digit 7 but isn't under the key 7: All(7) must find two entries, not
    // three, and Erase(7) must spare this one.
    state.Put({70, "a"}, StoredStamp{3});
    Server.Restart();
    EXPECT_EQ(Server->State.All<StoredStamp>(7).size(), 2u);
    Server->State.Erase<StoredStamp>(7);
    EXPECT_FALSE(Server->State.Find<StoredStamp>({7, "a"}));
    // Stored without Added, the value is still found, and the field it lacks comes out empty.
    const auto grown = Server->State.Find<GrownStamp>({70, "a"});
    EXPECT_EQ(grown->Number, 3);
    EXPECT_EQ(grown->Added, "");
}

TEST_F(Storage, DamagedStateIsLeftOutAndTheRestRemains)
{
    ExpectError("A stamp in the database is left out");
    ServerState& state = Server->State;
    state.Put({7, "a"}, BrokenStamp{1, 9999});
    state.Put({7, "b"}, GrownStamp{2, "added"});
    EXPECT_FALSE(state.Find<GrownStamp>({7, "a"}));
    const std::vector<GrownStamp> stamps = state.All<GrownStamp>(7);
    ASSERT_EQ(stamps.size(), 1u);
    EXPECT_EQ(stamps[0].Added, "added");
}

// The flooder only sends and never calls Receive, so its answers pile up on the server's side of
// the connection.
TEST(ServerLimits, AClientThatFloodsAndDoesntReadStallsOnlyItself)
{
    TestServer server;
    TestClient flooder(server), other(server);
    flooder.LogIn();
    other.LogIn();
    ServerClient& flooded = *server->Accounts.Find(flooder.ID)->Client;
    for (int i = 0; i < 20'000; ++i)
        flooder.Send(WLClient::NetGetPlayerInfo{});
    constexpr std::size_t Cap = 256 * 1024;
    ASSERT_TRUE(server.ServeUntil([&] { return flooded.Connection->UnsentBytes() >= Cap; }));
    for (int i = 0; i < 100; ++i)
        other.Ask(WLClient::NetPing{});
    // Leaves room for one last answer on top of the cap. The frames still waiting show that the
    // server has stopped taking this client's requests.
    EXPECT_LT(flooded.Connection->UnsentBytes(), Cap + MaxFramePayload);
    EXPECT_TRUE(flooded.Connection->HasFrames());
}
