// Replays. The records themselves go into the store.
#pragma once

#include "coreobjects/records/player/matches.h"
#include "net/client/login.h"
#include "net/client/requests_in_turn.h"
#include "net/protocol/messages/game_records.h"

namespace WLClient {

// The answer's GameRecords() are the list.
inline auto GetGameRecordList(GameRecordListType listType, std::int32_t arena)
{
    return AskInTurn(NetGetGameRecordList{listType, arena, ABVersion()});
}

// The server resends the match's turns, as if it were live.
inline NetAsyncOperation GetGameRecord(const CoreObjects::GameRecord& record)
{
    return Ask(NetGetGameRecord{record.SerialNumber()});
}

inline NetAsyncOperation SyncGameRecords(std::vector<std::int64_t> ids)
{
    return Ask(NetSyncGameRecords{std::move(ids)});
}

} // namespace WLClient
