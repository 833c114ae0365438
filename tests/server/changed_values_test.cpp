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
        SQLite::Statement rows(database, isState ? "SELECT rowid, value FROM state"
                                                 : "SELECT rowid, value FROM fields WHERE typeof(value) != 'text'");
        std::vector<std::pair<std::int64_t, std::string>> values;
        while (rows.executeStep())
            values.emplace_back(rows.getColumn(0).getInt64(), rows.getColumn(1).getString());
        auto [row, value] = values[Draw(static_cast<int>(values.size()))];
        SQLite::Statement change(database, isState ? "UPDATE state SET value = ? WHERE rowid = ?"
                                                   : "UPDATE fields SET value = ? WHERE rowid = ?");
        if (isState && !value.empty()) {
            value[Draw(static_cast<int>(value.size()))] ^= static_cast<char>(1 + Draw(255));
            change.bind(1, value.data(), static_cast<int>(value.size()));
        } else {
            change.bind(1, std::int64_t{Draw(2) == 0 ? -999'999 : 999'999});
        }
        change.bind(2, row);
        change.exec();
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

} // namespace
