// A value that has changed inside the database, such as an id that names nothing any more, harms only what it is about.
#include "server/leagues/leagues.h"
#include "server/people/mailbox.h"
#include "tests/expected_errors.h"
#include "tests/server/any_request.h"
#include "tests/server/guilds/guild_test.h"

#include <SQLiteCpp/SQLiteCpp.h>

namespace {

using namespace WLClient;

struct ChangedValues : GuildTest
{
    Files::Path File() { return Server.Options().Data / GameServer::DatabaseName; }

    int Draw(int count) { return std::uniform_int_distribution(0, count - 1)(m_Random); }

    // Everything that a database can hold.
    void PlayForADay()
    {
        CreateGuild({&Ann});
        Ben.Ask(NetRecommendSet{Client.ID, "manual"});
        for (TestClient* const client : {&Client, &Ann, &Ben}) {
            On(*client).Account.HighestTrophy(700);
            client->Ask(NetLeagueQuery{});
            client->Ask(NetLeagueJoin{Leagues::Open(*Server, 1).at(0)->SerialNumber(), 0, ""});
            client->Ask(NetQueryRecommendGuilds{});
            client->Ask(Say("Hello"));
            client->Ask(NetMissionRefresh{});
        }
        CodeOf(Join(*Server->Records.Best<CoreObjects::Guild>("Trophy", 1).front()));
        Client.StartProtectedMatch();
        Server.Time.Advance(Day);
        Server->Step();
    }

    void ChangeAValue()
    {
        SQLite::Database database(File().string(), SQLite::OPEN_READWRITE);
        const bool isState = Draw(2) == 0;
        SQLite::Statement rows(database,
                               isState ? "SELECT rowid, value FROM state" : "SELECT rowid, value FROM fields");
        struct Value
        {
            std::int64_t Row;
            std::string Bytes;
            bool IsText;
        };
        std::vector<Value> values;
        while (rows.executeStep())
            values.push_back({rows.getColumn(0).getInt64(), rows.getColumn(1).getString(), rows.getColumn(1).isText()});
        auto [row, value, isText] = values[Draw(static_cast<int>(values.size()))];
        SQLite::Statement change(database, isState ? "UPDATE state SET value = ? WHERE rowid = ?"
                                                   : "UPDATE fields SET value = ? WHERE rowid = ?");
        if (isState && !value.empty()) {
            value[Draw(static_cast<int>(value.size()))] ^= static_cast<char>(1 + Draw(255));
            change.bind(1, value.data(), static_cast<int>(value.size()));
        } else if (isText) {
            change.bind(1, value.substr(0, value.size() / 2));
        } else {
            change.bind(1, std::int64_t{Draw(2) == 0 ? -999'999 : 999'999});
        }
        change.bind(2, row);
        change.exec();
    }

    // The next start reads what the statement has left.
    void Change(const std::string& statement)
    {
        AllowError("");
        Server.Stop();
        EXPECT_GT(SQLite::Database(File().string(), SQLite::OPEN_READWRITE).exec(statement), 0) << statement;
    }

    void VisitEverything(TestClient& client)
    {
        client.Connect(Server->LobbyAddress());
        if (client.LogInToLobby() != ErrorCode::SUCCEED)
            return;
        ForEachRequest([&](const auto& request) { client.Send(request); });
        for (int i = 0; i < 200; ++i)
            m_Any.Draw([&](const auto& request) { client.Send(request); });
        for (int i = 0; i < 100; ++i) {
            Server->Step();
            Server->Wait(0.001);
        }
    }

    std::mt19937 m_Random{7};
    AnyRequest m_Any{m_Random, {"", "7", "Hello", Say("Hello").msg}};
};

TEST_F(ChangedValues, EndNoServer)
{
    AllowError("");
    PlayForADay();
    m_Any.IDs = {{}, On(Client).Account.ID(), On(Ann).Account.ID()};
    for (const auto* const guild : Server->Records.Best<CoreObjects::Guild>("Trophy", 10))
        m_Any.IDs.push_back(guild->ID());
    Server.Stop();
    const std::string original = Files::Read(File()).value();
    for (int i = 0; i < 20; ++i) {
        SCOPED_TRACE(i);
        Files::Write(File(), original);
        for (int changes = 0; changes < 20; ++changes)
            ChangeAValue();
        try {
            Server.Restart();
        } catch (const DamagedDatabase&) { // Which tells how to go on.
            continue;
        }
        for (TestClient* const client : {&Client, &Ann, &Ben})
            VisitEverything(*client);
        Server.Stop();
    }
}

// Under another identity every game would make a new account.
TEST_F(ChangedValues, InTheServersIdentityKeepItFromStarting)
{
    ExpectError("A server identity in the database is left out");
    const std::string id = Server->ID();
    Server.Stop();
    const std::string good = Files::Read(File()).value();
    const std::size_t place = good.find(id);
    ASSERT_NE(place, good.npos);
    for (const std::size_t at : {place - 1, place, place + id.size() - 1}) { // The first is its length.
        std::string damaged = good;
        damaged[at] ^= 1;
        Files::Write(File(), damaged);
        EXPECT_THROW(Server.Restart(), DamagedDatabase);
    }
    Files::Write(File(), good);
    Restart();
    EXPECT_EQ(Server->ID(), id);
}

TEST_F(ChangedValues, InALeaguesTitleDontCloseTheOthers)
{
    Player().Account.HighestTrophy(700);
    Client.Ask(NetLeagueQuery{});
    EXPECT_EQ(CodeOf(NetLeagueJoin{Leagues::Open(*Server, 1).at(0)->SerialNumber(), 0, ""}), ErrorCode::SUCCEED);
    Change("UPDATE fields SET value = 'Open' WHERE name = 'Title'");
    Restart();
    PassTime(8 * Day); // It has ended, and waits for the player to collect his prize.
    Ann.LogIn(Ann.Code);
    EXPECT_EQ(Code(Ann, NetLeagueQuery{}), ErrorCode::SUCCEED);
    EXPECT_EQ(Leagues::Open(*Server, 1).size(), 1u);
}

TEST_F(ChangedValues, InAGuildsNameDontEndASearch)
{
    CreateGuild();
    Change("UPDATE fields SET value = 'Com' WHERE name = 'Name' AND value = 'Comets'");
    Restart();
    EXPECT_EQ(CodeOf(Drop(Client)), ErrorCode::SUCCEED);
    EXPECT_EQ(CodeOf(NetSearchGuild{0, "Comets"}), ErrorCode::SUCCEED);
}

TEST_F(ChangedValues, InAMembersGuildDontCountHimTwice)
{
    CreateGuild({&Ann});
    Change(Format("UPDATE fields SET value = '' WHERE name = 'BelongGuild' AND serial = {0}", Ann.ID));
    Restart();
    Ann.LogIn(Ann.Code);
    EXPECT_EQ(Code(Ann, Join(*GuildOf(Client))), ErrorCode::SUCCEED);
    EXPECT_EQ(GuildOf(Client)->MemberCount(), 2);
}

TEST_F(ChangedValues, InTheNumberOfRecordsDontKeepNewPlayersOut)
{
    Change("UPDATE serials SET last = last + 64");
    Restart();
    TestClient guest(Server);
    guest.LogIn();
    EXPECT_TRUE(Server->Accounts.Find(guest.ID));
}

TEST_F(ChangedValues, OfCardsLeaveThemOut)
{
    Client.Ask(NetQueryRecommendGuilds{}); // The computer's guilds ask for cards.
    Change("UPDATE fields SET value = 0 WHERE name = 'Template'");
    Restart();
    for (const auto* const guild : Server->Records.Best<CoreObjects::Guild>("Trophy", 3))
        EXPECT_EQ(CodeOf(NetQueryGuildInfo{0, guild->ID()}), ErrorCode::SUCCEED);
}

} // namespace
