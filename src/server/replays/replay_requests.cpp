// Lists of game records, and their turns for a replay.
#include "datacenters/arenas.h"
#include "net/protocol/messages/account.h"
#include "net/protocol/messages/battle.h"
#include "net/protocol/messages/game_records.h"
#include "server/matches/stored_matches.h"
#include "server/replays/replay_check.h"
#include "server/requests.h"

namespace {

using CoreObjects::GameRecord;
using WLClient::ErrorCode;

constexpr std::size_t MaxRecordsInAnswer = 25;
constexpr std::size_t MaxBrilliantChecked = 50; // After an update some of the best may have become unplayable.

GameRecord* FindGameRecord(GameServer& server, std::int64_t serial)
{
    return server.Records.getCoreObject<GameRecord>(GameRecord::Category, serial);
}

// Without its turns, so that a full list fits into one frame.
void AddRecordSummary(MultiCoreObjectSync& records, const GameRecord& record)
{
    records.Add(record);
    // Changes the entry that Add() has just appended, while the record itself keeps its turns.
    records.UpdateList.back().Values.Set(record.Schema(), "TurnData", CoreValue(std::string()));
}

WLClient::NetGetGameRecordListAck ServeGetGameRecordList(ServerPlayer& player,
                                                         const WLClient::NetGetGameRecordList& request)
{
    // Stays empty for any other list type, which gets an answer without records rather than an
    // error.
    std::vector<GameRecord*> listed;
    if (request.listType == WLClient::GameRecordListType::User) {
        listed = player.Server.Records.AllIn<GameRecord>(player.Account.GameRecordList());
        // Puts the end of the account's list first, because the cut at MaxRecordsInAnswer below
        // drops the tail.
        std::ranges::reverse(listed);
    } else if (request.listType == WLClient::GameRecordListType::Brilliant) {
        // Takes more candidates than an answer holds, as the next step removes some. If 15 of 50
        // drop out, 35 are left and the first 25 are sent; if 30 drop out, the answer has 20.
        listed = StoredMatches::BrilliantRecords(player.Server, request.arena, MaxBrilliantChecked);
        // The first check of a record plays its whole match, so the limit above also bounds the
        // work of one request.
        std::erase_if(listed, [&](const GameRecord* record) { return !EndsAsRecorded(player.Server, *record); });
    }

    // Every record in the answer counts as an entry of the list, so the player's own changes are sent before it.
    player.Send(WLClient::NetGetPlayerUpdateInfoAck{});
    WLClient::NetGetGameRecordListAck answer{};
    for (const GameRecord* const record : listed) {
        if (answer.records.UpdateList.size() < MaxRecordsInAnswer)
            AddRecordSummary(answer.records, *record);
    }
    return answer;
}
SERVE(ServeGetGameRecordList);

WLClient::NetUniversalRequestAck ServeGetGameRecord(ServerPlayer& player, const WLClient::NetGetGameRecord& request)
{
    const GameRecord* const record = FindGameRecord(player.Server, request.record);
    // A missing record and one that no longer replays get the same refusal, before any turns are
    // sent.
    RefuseUnless(record && EndsAsRecorded(player.Server, *record), ErrorCode::ERROR_DATA_NOT_FOUND);
    // The turns travel in a message of their own, ahead of the acknowledgement that the function
    // returns.
    player.Send(
        WLClient::NetRecvMultiAction{{static_cast<std::int32_t>(request.record), StoredMatches::TurnsOf(*record)}});
    return {request.requestID, ErrorCode::SUCCEED};
}
SERVE(ServeGetGameRecord);

// Doesn't ask whether the records can still be replayed; ServeGetGameRecord() does so when one is
// requested.
WLClient::NetSyncGameRecordsAck ServeSyncGameRecords(ServerPlayer& player, const WLClient::NetSyncGameRecords& request)
{
    // Refuses a long request instead of cutting it: 25 serials pass, 26 don't.
    RefuseUnless(request.ids.size() <= MaxRecordsInAnswer, ErrorCode::ERROR_INVALID_PARAM);
    WLClient::NetSyncGameRecordsAck answer{};
    for (const std::int64_t serial : request.ids) {
        const GameRecord* const record = FindGameRecord(player.Server, serial);
        // One unknown serial refuses the whole request, so the client never gets a partial list.
        RefuseUnless(record, ErrorCode::ERROR_DATA_NOT_FOUND);
        AddRecordSummary(answer.records, *record);
    }
    return answer;
}
SERVE(ServeSyncGameRecords);

} // namespace
