// Replicates a player's records to one client. The client gets the account and every record reachable from it: in full
// at first, then as deltas of the dirty fields.
#pragma once

#include "coreobjects/multi_core_object_sync.h"
#include "server/store/server_records.h"

#include <set>
#include <unordered_set>

class RecordUpdates
{
public:
    explicit RecordUpdates(ServerRecords& records) : m_Records(records) {}

    // Ignored for records that the client doesn't know.
    void MarkChanged(const ServerRecords::Change& change);

    // The next Collect() sends every record in full.
    void Reset();

    // Adds what the client lacks, and marks it as known.
    void Collect(const CoreObject& account, MultiCoreObjectSync& updates);

private:
    void AddWhole(const CoreObject& record, MultiCoreObjectSync& updates);
    void AddReferencedBy(const CoreValue& value, MultiCoreObjectSync& updates);

    ServerRecords& m_Records;
    std::unordered_set<std::int64_t> m_Known;          // Serials.
    std::map<CoreID, std::set<std::size_t>> m_Changed; // Elements of the schema.
};
