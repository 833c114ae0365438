/*
 * Keeps each match under one serial as a GameRecord and a StoredMatch in the server state. Create
 * makes both, StoreTurns and TurnsOf pack and unpack the moves, and Finish replaces the
 * StoredMatch, adds the record to its players' lists and, for a positive score, to an index sorted
 * by arena and score. An hourly server step hands expired matches to Delete, which takes them out
 * of all these places. The index and the lists refer to records by serial or ID, so they are
 * cleaned up while the record can still be read.
 */
#include "server/matches/stored_matches.h"

#include "base/digest.h"
#include "datacenters/arenas.h"
#include "datacenters/game_config.h"
#include "server/game_server.h"
#include "server/hooks.h"

using CoreObjects::GameRecord;

namespace {

// A client gets the records of its list at every login.
constexpr std::size_t MaxListedRecords = 25;

// Sorted by the arena and the score.
struct BrilliantMatch
{
    static constexpr std::string_view Kind = "brilliant match";
    static constexpr int Prefix = 1; // Of every key: once it was the tables' version.
    std::int64_t Record;
};

// Arenas above the highest share its list: if that is 10, a match of arena 12 gets {1, 10, score,
// serial}. The serial keeps equal scores apart. Delete computes the key again to find the entry,
// so the StoredMatch must keep the arena and score that it was listed with.
StateKey BrilliantKey(const GameRecord& record, const StoredMatch& match)
{
    const int arena = std::min(match.Arena, KSArenaConfigDataCenter::GetHighestArena());
    return {BrilliantMatch::Prefix, arena, match.BrilliantScore, record.SerialNumber()};
}

GameRecord* FindRecord(GameServer& server, std::int64_t serial)
{
    return server.Records.getCoreObject<GameRecord>(GameRecord::Category, serial);
}

// The players come from the data packed into the record, so it must still exist. Those without an
// account are passed over. The change gets a player's present list and returns the new one.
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
    // 0 makes the first step after a start check at once.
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

    // The oldest first: serials count downwards.
    constexpr std::size_t PageSize = 100;
    const auto isExpired = [&](const StoredMatch& match) {
        // An unfinished match never expires, however old, as it may still be resumed.
        if (!match.IsFinished)
            return false;
        if (const GameRecord* const record = FindRecord(server, match.Record))
            return now - record->StartTime() > KSGameConfigDataCenter::GConfig().GameRecordKeepTime();
        // A damaged entry may name another one, and can't be deleted by that.
        return server.State.Find<StoredMatch>(match.Record).has_value();
    };
    // Deletions move later entries forward, so only the survivors are skipped: after 30 of 100 are
    // deleted, the next page starts at 70. The search ends at a page with nothing expired, or once
    // 100 entries were kept. An entry that counted as expired but stayed would be read again
    // forever.
    for (std::size_t kept = 0; kept < PageSize;) {
        const std::vector<StoredMatch> page = server.State.Last<StoredMatch>({}, PageSize, kept);
        // Counted before the deletions, because isExpired looks up the very records that they
        // remove.
        const auto expired = std::ranges::count_if(page, isExpired);
        for (const StoredMatch& match : page)
            if (isExpired(match))
                StoredMatches::Delete(server, match.Record);
        if (expired == 0)
            break;
        kept += page.size() - static_cast<std::size_t>(expired);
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
    // Packed even without turns, so that TurnsOf can read the record from the start.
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
    // The call to value() throws when the text isn't valid Base64.
    const std::string bytes = Digest::FromBase64(record.TurnData()).value();
    MessageReader reader(bytes);
    return KSMultiLSActionList::UnpackTurnData(reader);
}

void StoredMatches::Finish(GameServer& server, const GameRecord& record, int arena, double brilliantScore,
                           std::uint64_t endHash)
{
    // This replaces the whole entry from Create, so SharedWith starts empty. The score loses its
    // fraction: 0.9 becomes 0 and isn't listed.
    const StoredMatch match{.Record = record.SerialNumber(),
                            .IsFinished = true,
                            .Arena = arena,
                            .BrilliantScore = static_cast<std::int32_t>(brilliantScore),
                            .EndHash = static_cast<std::int64_t>(endHash)};
    server.State.Put(record.SerialNumber(), match);
    ListIfBrilliant(server, record, match);
    // A full list of 25 loses its first and oldest entry before the new one is added. That record
    // itself stays until it expires.
    ChangeRecordLists(server, record, [&](const CoreIDs& list) {
        return WithID(list.size() < MaxListedRecords ? list : WithoutID(list, list[0]), record.ID());
    });
}

// If the record or its StoredMatch is missing, the lists and the index can't be worked out, and
// only the StoredMatch is erased.
void StoredMatches::Delete(GameServer& server, std::int64_t id)
{
    const auto match = server.State.Find<StoredMatch>(id);
    if (const GameRecord* const record = FindRecord(server, id); record && match) {
        ChangeRecordLists(server, *record, [&](const CoreIDs& list) { return WithoutID(list, record->ID()); });
        server.State.Erase<BrilliantMatch>(BrilliantKey(*record, *match));
        // Last of the three, as the steps above still read the player data and the serial from the
        // record.
        server.Records.Remove(*record);
    }
    server.State.Erase<StoredMatch>(id);
}

void StoredMatches::ListIfBrilliant(GameServer& server, const GameRecord& record, const StoredMatch& match)
{
    const StateKey key = BrilliantKey(record, match);
    if (match.BrilliantScore > 0 && !server.State.Find<BrilliantMatch>(key))
        server.State.Put(key, BrilliantMatch{record.SerialNumber()});
}

// Entries whose record is gone are left out, so there can be fewer than count. The arena isn't
// capped here as it is in BrilliantKey.
std::vector<GameRecord*> StoredMatches::BrilliantRecords(GameServer& server, int arena, std::size_t count)
{
    std::vector<GameRecord*> records;
    for (const BrilliantMatch& match : server.State.Last<BrilliantMatch>({BrilliantMatch::Prefix, arena}, count))
        if (GameRecord* const record = FindRecord(server, match.Record))
            records.push_back(record);
    return records;
}
