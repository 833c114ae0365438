// What players have reached outlasts every update. The same things are checked in a database of today and in those that
// were kept. To keep another one, run this test with KEEP_DATABASE=tests/server/database_vN.gz and name N below.
#include "coreobjects/records/chests.h"
#include "server/guilds/guild_members.h"
#include "server/leagues/leagues.h"
#include "server/matches/match_players.h"
#include "server/matches/server_match.h"
#include "tests/server/finished_match.h"
#include "tests/server/served_test.h"
#include "tests/shell_command.h"

#include <cstdlib>

using namespace WLClient;

namespace {

constexpr const char *Leader = "the leader's login code", *Beginner = "the beginner's login code";

void FillDatabase(TestServer& server)
{
    const RecordScope scope(server->Records);
    ServerPlayer& leader = server->Accounts.Create(Leader);
    server->Accounts.Create(Beginner);
    server->Transactions.Run([&] {
        leader.Account.PlayerName("Vega");
        leader.Account.HighestTrophy(700);
        Grant(leader, {.Gold = 5000, .Stones = 1000});
        const MatchType type = MatchType::NormalGame;
        AddFinishedMatch(*server, type, MakeMatchPlayers({&leader, nullptr}, type), 1, 10);
    });

    TestClient client(server), other(server);
    client.LogIn(Leader);
    other.LogIn(Beginner);
    const NetUnlockChest chest{leader.Account.ChestList().First().ID, EChestUnlockMode::StartCountdown};
    EXPECT_EQ(client.Ask(chest).errorCode, ErrorCode::SUCCEED);
    const NetGuildCreate guild{0, "Comets", "GF_2", "GB_3", "", CoreObjects::EGuildAllowWay::AutoAllow, 0, 40000001};
    EXPECT_EQ(client.Ask(guild).errorCode, ErrorCode::SUCCEED);
    EXPECT_EQ(other.Ask(NetGuildJoin{0, GuildOf(leader)->ID()}).errorCode, ErrorCode::SUCCEED);
    const NetLeagueCreate league{"Comet Cup", "For friends.", R"(["Red","Blue"])", 3600, 0, 0, ""};
    EXPECT_EQ(client.Ask(league).errorCode, ErrorCode::SUCCEED);
    EXPECT_EQ(client.Ask(NetLeagueJoin{Leagues::Of(leader)->SerialNumber(), 0, ""}).errorCode, ErrorCode::SUCCEED);
    const NetSetTutorialSteps steps{.eType = CoreObjects::ETutorialStepsType::Steps, .TutorialSteps = 30};
    EXPECT_EQ(other.Ask(steps).errorCode, ErrorCode::SUCCEED);
    other.StartProtectedMatch();
}

void CheckDatabase(TestServer& server)
{
    TestClient client(server), other(server);
    client.LogIn(Leader);
    other.LogIn(Beginner);
    const ServerPlayer &leader = *server->Accounts.Find(client.ID), &beginner = *server->Accounts.Find(other.ID);
    EXPECT_EQ(client.Account().PlayerName(), "Vega");
    const auto* const chest =
        server->Records.getCoreObject<CoreObjects::ChestEntity>(leader.Account.ChestList().First());
    ASSERT_TRUE(chest);
    EXPECT_GT(chest->UnlockDate(), 0);
    ASSERT_TRUE(GuildOf(beginner));
    EXPECT_EQ(GuildOf(beginner), GuildOf(leader));
    EXPECT_EQ(GuildOf(beginner)->Name(), "Comets");
    ASSERT_TRUE(Leagues::Of(leader));
    EXPECT_EQ(Leagues::Of(leader)->Title(), "Comet Cup");
    EXPECT_EQ(other.Account().Tutorial_Steps(), 30);
    EXPECT_TRUE(server->Matches.FindFor(beginner));

    // Whether it still ends as recorded is up to the battles' tables.
    const auto replays = client.Ask(NetGetGameRecordList{GameRecordListType::User, 0, client.Version()}).GameRecords();
    ASSERT_EQ(replays.size(), 1u);
    client.Ask(NetGetGameRecord{replays[0].ID});
}

} // namespace

TEST(OldDatabases, KeepWhatPlayersHaveReached)
{
    TestServer server(ReadDataSheet(Content::ShippedFolder()));
    const std::string file = Quoted(server.Options().Data / GameServer::DatabaseName);
    const auto run = [](const std::string& command) { ASSERT_EQ(RunCommand(command).Status, 0) << command; };
    FillDatabase(server);
    server.Stop();
    if (const char* const kept = std::getenv("KEEP_DATABASE"))
        run("gzip -9cn " + file + " > " + Quoted(kept));
    server.Restart();
    CheckDatabase(server);

    for (const std::string version : {"4"}) {
        server.Stop();
        run("gunzip -c " + Quoted(OLD_DATABASES + version + ".gz") + " > " + file);
        server.Restart();
        CheckDatabase(server);
    }
}
