/*
 * Stores matches directly on the server, finished or still running, and asks for them as a client
 * would: in lists, one at a time, or to share with a guild. A finished match can be replayed only
 * while the current tables still lead to the same end. To check that, one case edits the data
 * sheet and restarts the server for each change.
 */
#include "coreobjects/records/player/guilds.h"
#include "server/matches/match_players.h"
#include "tests/server/finished_match.h"
#include "tests/server/served_test.h"

using namespace WLClient;

namespace {

struct GameRecords : ServedTest
{
    static constexpr MatchType Type = MatchType::NormalGame;

    // The second side has no player on the server, but the match still counts two players.
    std::vector<WLNetPlayerData> Players() { return MakeMatchPlayers({&Player(), nullptr}, Type); }
    CoreObjects::GameRecord& Begin() { return StoredMatches::Create(*Server, Type, Players()); }
    CoreObjects::GameRecord& Finished(int arena, int brilliantScore)
    {
        return AddFinishedMatch(*Server, Type, Players(), arena, brilliantScore);
    }
    std::vector<CoreID> List(GameRecordListType type, int arena = 0)
    {
        return Client.Ask(NetGetGameRecordList{type, arena, Client.Version()}).GameRecords();
    }
};

TEST_F(GameRecords, ListsHoldOnlyTheirOwnRecords)
{
    // Scores of 0, 40 and 50, the last in arena 6. The first is too low for the brilliant lists,
    // and the match of arena 6 is listed when arena 5 is asked for. The player's own list has all
    // three, newest first.
    const CoreID plain = Finished(1, 0).ID(), good = Finished(1, 40).ID(), inSeasonArena = Finished(6, 50).ID();
    Begin();

    // The first answer would also bring the changes of the account.
    EXPECT_EQ(List(GameRecordListType::Brilliant, 1), std::vector{good});
    EXPECT_EQ(List(GameRecordListType::Brilliant, 5), std::vector{inSeasonArena});
    EXPECT_EQ(List(GameRecordListType::User), (std::vector{inSeasonArena, good, plain}));
}

TEST_F(GameRecords, OnlyFinishedMatchesAreReplayed)
{
    CoreObjects::GameRecord &finished = Finished(1, 0), &running = Begin();
    EXPECT_EQ(CodeOf(NetGetGameRecord{finished.SerialNumber()}), ErrorCode::SUCCEED);
    // The second number is the id of an account, not of a match, and gets the same refusal as a
    // match that is still running.
    for (const std::int64_t serial : {running.SerialNumber(), Client.ID})
        EXPECT_EQ(CodeOf(NetGetGameRecord{serial}), ErrorCode::ERROR_DATA_NOT_FOUND);

    // Unlike a replay, syncing the record works during the match.
    EXPECT_EQ(CodeOf(NetSyncGameRecords{{running.SerialNumber()}}), ErrorCode::SUCCEED);
    EXPECT_EQ(Client.Records.getCoreObject<CoreObjects::GameRecord>(running.ID())->PlayerCount(), 2);
    EXPECT_EQ(CodeOf(NetSyncGameRecords{{Client.ID}}), ErrorCode::ERROR_DATA_NOT_FOUND);
}

TEST_F(GameRecords, AReplayIsRefusedOnceItsBattleWouldEndOtherwise)
{
    const std::int64_t match = Finished(1, 60).SerialNumber(), withoutHash = Finished(1, 40).SerialNumber();
    StoredMatch old = Server->State.Find<StoredMatch>(withoutHash).value();
    // Without a hash of the end, only the result is left to compare, so this match outlives
    // changes that rule out the other one.
    old.EndHash = 0;
    Server->State.Put(withoutHash, old);

    const std::string tables = Server.Options().DataSheet;
    const struct
    {
        const char *Category, *Field;
        int Added;
        std::vector<std::int64_t> Replayed;
    } updates[] = {
        {"ActionPoint", "MaximumActionPoint", 1, {match, withoutHash}},
        {"Unit", "MinHP", 1, {withoutHash}}, // The same team wins by as many goals.
        {"Unit", "MinHP", 5000, {}},
    };
    for (const auto& update : updates) {
        // Starts from the saved tables each time, so the changes don't add up: the last round
        // raises MinHP by 5000, not by 5001.
        DataSheet sheet = DataSheet::Read(tables);
        for (DataSheet::Section& section : sheet.Sections)
            for (DataSheet::Row& row : section.Rows)
                if (const CoreValue* value = row.Values.Find(section.Schema, update.Field);
                    value && section.Schema.Category == update.Category)
                    row.Values.Set(section.Schema, update.Field, value->ToInt32() + update.Added);
        // The edited tables take effect with the restart that follows.
        Server.Options().DataSheet = sheet.Write();
        Restart();
        std::vector<std::int64_t> replayed, listed;
        for (const std::int64_t serial : {match, withoutHash})
            if (CodeOf(NetGetGameRecord{serial}) == ErrorCode::SUCCEED)
                replayed.push_back(serial);
        for (const CoreID& id : List(GameRecordListType::Brilliant, 1))
            listed.push_back(id.ID);
        EXPECT_EQ(replayed, update.Replayed) << update.Field << update.Added;
        EXPECT_EQ(listed, update.Replayed) << update.Field << update.Added;
        // A match that can't be replayed any more disappears from the brilliant list but stays in
        // the player's own.
        EXPECT_EQ(List(GameRecordListType::User).size(), 2u);
    }
}

TEST_F(GameRecords, ARecordIsSharedOnceWithAGuild)
{
    const NetGuildShare share{Finished(1, 0).SerialNumber()};
    EXPECT_EQ(CodeOf(share), ErrorCode::ERROR_GUILD_NOT_FOUND);
    Player().Account.BelongGuild({Server->Records.Make<CoreObjects::Guild>().ID()});
    EXPECT_EQ(CodeOf(share), ErrorCode::SUCCEED);
    // The refusal after the restart shows that the share is stored, not just remembered by the
    // running server.
    Restart();
    EXPECT_EQ(CodeOf(share), ErrorCode::ERROR_GUILD_SHARE_ALREADY_EXIST);
}

} // namespace
