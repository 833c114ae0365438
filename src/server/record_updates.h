// Keeps one client's copy of its player's records current. The client gets the account and every record that it leads
// to: whole at first, then only the fields that have changed.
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

    // The client gets everything, or one record, whole again.
    void Reset();
    void Resend(const CoreID& record) { m_Resent.insert(record); }

    // Adds what the client lacks, which from then on it is taken to know.
    void Collect(const CoreObject& account, MultiCoreObjectSync& updates);

private:
    void AddWhole(const CoreObject& record, MultiCoreObjectSync& updates);
    void AddNamedBy(const CoreValue& value, MultiCoreObjectSync& updates);

    ServerRecords& m_Records;
    std::unordered_set<std::int64_t> m_Known;          // Serials.
    std::map<CoreID, std::set<std::size_t>> m_Changed; // Elements of the schema.
    std::set<CoreID> m_Resent;
};
