// Replays.
#pragma once

#include "coreobjects/multi_core_object_sync.h"
#include "net/protocol/messages/login.h"
#include "net/protocol/messages/records_answer.h"

namespace WLClient {

enum class GameRecordListType
{
    User = 0, // The player's own matches.
    Global = -1,
    Brilliant = -2, // The best ones of an arena.
    Specified = -3
};

struct NetGetGameRecordList
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_GAME_RECORD_LIST;
    using Answer = struct NetGetGameRecordListAck;

    GameRecordListType listType;
    std::int32_t arena;
    std::int32_t abVersion;
};
struct NetGetGameRecordListAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_GAME_RECORD_LIST_ACK;

    MultiCoreObjectSync records;

    // The list is the records that the message carries.
    std::vector<CoreID> GameRecords() const { return records.updateCoreIDs(); }
};

// Requests a match's turns for a replay.
struct NetGetGameRecord
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_GAME_RECORD;
    using Answer = NetUniversalRequestAck;

    std::int64_t record;
    RequestID requestID = RequestID::GetGameRecord;
};

struct NetSyncGameRecords
{
    static constexpr auto Op = WLNetEventID::EVTID_SYNC_GAMERECORDS;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_SYNC_GAMERECORDS_ACK>;

    std::vector<std::int64_t> ids;
};
using NetSyncGameRecordsAck = NetSyncGameRecords::Answer;

} // namespace WLClient
