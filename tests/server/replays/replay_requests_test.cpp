#include "coreobjects/records/player/guilds.h"
#include "server/matches/match_players.h"
#include "server/matches/stored_matches.h"
#include "tests/server/served_test.h"

using namespace WLClient;

namespace {

struct GameRecords : ServedTest
{
    static constexpr int Version = 1;

    CoreObjects::GameRecord& Begin()
    {
        const MatchType type = MatchType::NormalGame;
        return StoredMatches::Create(Player().Server, type, MakeMatchPlayers({&Player(), nullptr}, type));
    }
    CoreObjects::GameRecord& Finished(int arena, int brilliantScore)
    {
        CoreObjects::GameRecord& record = Begin();
        StoredMatches::Finish(Player().Server, record, arena, brilliantScore);
        return record;
    }
    std::vector<CoreID> List(GameRecordListType type, int arena = 0)
    {
        return Client.Ask(NetGetGameRecordList{type, arena, Version}).GameRecords();
    }
};

TEST_F(GameRecords, ListsHoldOnlyTheirOwnRecordsOfTheSameDataVersion)
{
    const CoreID plain = Finished(1, 0).ID(), good = Finished(1, 40).ID(), inSeasonArena = Finished(6, 50).ID();
    Finished(1, 60).ABVersion(Version + 1);
    Begin();

    // The first answer would also bring the changes of the account.
    EXPECT_EQ(List(GameRecordListType::Brilliant, 1), std::vector{good});
    EXPECT_EQ(List(GameRecordListType::Brilliant, 5), std::vector{inSeasonArena});
    EXPECT_EQ(List(GameRecordListType::User), (std::vector{inSeasonArena, good, plain}));
}

TEST_F(GameRecords, OnlyFinishedMatchesOfTheseTablesAreReplayed)
{
    CoreObjects::GameRecord &finished = Finished(1, 0), &outdated = Finished(1, 0), &running = Begin();
    outdated.ABVersion(Version + 1);
    EXPECT_EQ(CodeOf(NetGetGameRecord{finished.SerialNumber()}), ErrorCode::SUCCEED);
    for (const std::int64_t serial : {outdated.SerialNumber(), running.SerialNumber(), Client.ID})
        EXPECT_EQ(CodeOf(NetGetGameRecord{serial}), ErrorCode::ERROR_DATA_NOT_FOUND);

    EXPECT_EQ(CodeOf(NetSyncGameRecords{{running.SerialNumber()}}), ErrorCode::SUCCEED);
    EXPECT_EQ(Client.Records.getCoreObject<CoreObjects::GameRecord>(running.ID())->PlayerCount(), 2);
    EXPECT_EQ(CodeOf(NetSyncGameRecords{{Client.ID}}), ErrorCode::ERROR_DATA_NOT_FOUND);
}

TEST_F(GameRecords, ARecordIsSharedOnceWithAGuild)
{
    const NetGuildShare share{Finished(1, 0).SerialNumber()};
    EXPECT_EQ(CodeOf(share), ErrorCode::ERROR_GUILD_NOT_FOUND);
    Player().Account.BelongGuild({Server->Records.Make<CoreObjects::Guild>().ID()});
    EXPECT_EQ(CodeOf(share), ErrorCode::SUCCEED);
    Restart();
    EXPECT_EQ(CodeOf(share), ErrorCode::ERROR_GUILD_SHARE_ALREADY_EXIST);
}

} // namespace
