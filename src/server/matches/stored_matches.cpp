#include "server/matches/stored_matches.h"

#include "base/digest.h"
#include "datacenters/game_config.h"
#include "server/game_server.h"
#include "server/hooks.h"

using CoreObjects::GameRecord;

namespace {

// A client gets the records of its list at every login.
constexpr std::size_t MaxListedRecords = 25;

template <class Change> void ChangeRecordLists(GameServer& server, const GameRecord& record, Change change)
{
    for (const WLNetPlayerData& data : WLNetPlayerDataPack::ConvertPlayerDataPack(record).PlayerDatas) {
        if (ServerPlayer* const player = server.Accounts.Find(data.AccID))
            player->Account.GameRecordList(change(player->Account.GameRecordList()));
    }
}

struct RecordExpiry
{
    explicit RecordExpiry(GameServer&) {}
    int NextCheck = 0;
};

void DeleteExpiredRecords(GameServer& server)
{
    constexpr int CheckInterval = 3600;
    const int now = server.UtcSeconds();
    int& nextCheck = server.Service<RecordExpiry>().NextCheck;
    if (now < nextCheck)
        return;
    nextCheck = now + CheckInterval;

    for (const StoredMatch& match : server.State.All<StoredMatch>()) {
        const GameRecord* const record = server.Records.getCoreObject<GameRecord>(GameRecord::Category, match.Record);
        if (!record || !match.IsFinished ||
            now - record->StartTime() <= KSGameConfigDataCenter::GConfig().GameRecordKeepTime())
            continue;
        ChangeRecordLists(server, *record, [&](const CoreIDs& list) { return WithoutID(list, record->ID()); });
        server.Records.Remove(*record);
        server.State.Erase<StoredMatch>(match.Record);
    }
}
ON_SERVER_STEP(DeleteExpiredRecords);

} // namespace

GameRecord& StoredMatches::Create(GameServer& server, WLClient::MatchType type, std::vector<WLNetPlayerData> players)
{
    GameRecord& record = server.Records.Make<GameRecord>();
    record.GameType(static_cast<int>(type));
    record.StartTime(server.UtcSeconds());
    record.PlayerCount(static_cast<int>(players.size()));
    record.RandomSeed(static_cast<std::int32_t>(server.Random()));
    record.ABVersion(KSGameConfigDataCenter::GConfig().ABVersion());
    MessageWriter writer;
    writer.Write(WLNetPlayerDataPack{std::move(players)});
    record.PlayerData(Digest::Base64(writer.Data()));
    StoreTurns(record, {});
    server.State.Put(record.SerialNumber(), StoredMatch{record.SerialNumber()});
    return record;
}

void StoredMatches::StoreTurns(GameRecord& record, const std::vector<KSLSActionList>& turns)
{
    MessageWriter writer;
    KSMultiLSActionList::PackTurnData(writer, turns);
    record.TurnData(Digest::Base64(writer.Data()));
}

std::vector<KSLSActionList> StoredMatches::TurnsOf(const GameRecord& record)
{
    const std::string bytes = Digest::FromBase64(record.TurnData()).value();
    MessageReader reader(bytes);
    return KSMultiLSActionList::UnpackTurnData(reader);
}

void StoredMatches::Finish(GameServer& server, const GameRecord& record, int arena, double brilliantScore)
{
    server.State.Put(record.SerialNumber(),
                     StoredMatch{record.SerialNumber(), true, arena, static_cast<std::int32_t>(brilliantScore)});
    ChangeRecordLists(server, record, [&](const CoreIDs& list) {
        return WithID(list.size() < MaxListedRecords ? list : WithoutID(list, list[0]), record.ID());
    });
}
