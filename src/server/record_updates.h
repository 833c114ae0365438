// Replicates records to the clients: in full at first, then as deltas of the dirty fields. A client gets its account
// and what only that account refers to. It gets a record that players share, such as a guild, only while it is
// subscribed.
#pragma once

#include "coreobjects/multi_core_object_sync.h"
#include "server/store/server_records.h"

#include <set>
#include <unordered_map>
#include <unordered_set>

class RecordUpdates;

// Which clients have which record, so that a changed field visits only those.
class RecordReaders
{
public:
    void MarkChanged(const ServerRecords::Change& change);

private:
    friend RecordUpdates;

    std::unordered_multimap<std::int64_t, RecordUpdates*> m_BySerial;
};

// What one client knows.
class RecordUpdates
{
public:
    RecordUpdates(ServerRecords& records, RecordReaders& readers) : m_Records(records), m_Readers(readers) {}
    ~RecordUpdates() { Reset(); }
    RecordUpdates(const RecordUpdates&) = delete;

    // The next Collect() sends the shared record itself, but nothing that it refers to.
    void Subscribe(const CoreID& record) { m_Subscribed.insert(record); }
    // Drops what hasn't been sent yet, too.
    void Unsubscribe(const CoreID& record);

    // The next Collect() sends every record in full.
    void Resend();
    // After a logout: also ends all subscriptions.
    void Reset();

    // Whether a record that the client knows has changed since.
    bool HasChanges() const { return !m_Changed.empty(); }
    // Adds what the client lacks, and marks it as known.
    void Collect(const CoreObject& account, MultiCoreObjectSync& updates);

private:
    friend RecordReaders;

    void AddWhole(const CoreObject& record, MultiCoreObjectSync& updates);
    void AddReferencedBy(const CoreValue& value, MultiCoreObjectSync& updates);
    void Forget(std::int64_t serial);

    ServerRecords& m_Records;
    RecordReaders& m_Readers;
    std::unordered_set<std::int64_t> m_Known; // Serials.
    std::set<CoreID> m_Subscribed;
    std::map<CoreID, std::set<std::size_t>> m_Changed; // Elements of the schema.
};
