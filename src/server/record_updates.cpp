/*
 * Tracks which records each client holds and gathers what it lacks: whole records first, then
 * changed fields. MarkChanged() finds the holders of a record in the shared index m_BySerial and
 * notes the changed element for each of them; Collect() later turns these notes into deltas and
 * clears them. A serial in a client's m_Known has one entry for that client in the index, so
 * AddWhole() adds to both, and a removal from m_Known must be followed by Forget().
 */
#include "server/record_updates.h"

#include "coreobjects/records/player/account.h"
#include "coreobjects/records/player/matches.h"

#include <utility>

namespace {

// Records of these categories belong to several players, or to another one.
bool IsShared(const CoreID& id)
{
    return id.Category == CoreObjects::Account::Category || id.Category == CoreObjects::Guild::Category ||
           id.Category == CoreObjects::League::Category;
}

} // namespace

void RecordReaders::MarkChanged(const ServerRecords::Change& change)
{
    const auto [begin, end] = m_BySerial.equal_range(change.Record.ID);
    for (auto reader = begin; reader != end; ++reader)
        reader->second->m_Changed[change.Record].insert(change.Element);
}

void RecordUpdates::Unsubscribe(const CoreID& record)
{
    // A record that isn't subscribed may still be known through the account, and then it must stay
    // known.
    if (m_Subscribed.erase(record) == 0)
        return;
    if (m_Known.erase(record.ID) > 0)
        Forget(record.ID);
    m_Changed.erase(record);
}

void RecordUpdates::Resend()
{
    for (const std::int64_t serial : std::exchange(m_Known, {}))
        Forget(serial);
    m_Changed.clear();
}

void RecordUpdates::Reset()
{
    Resend();
    m_Subscribed.clear();
}

void RecordUpdates::Forget(std::int64_t serial)
{
    const auto [begin, end] = m_Readers.m_BySerial.equal_range(serial);
    // The serial must still be registered for this client: without a match, find_if() returns the
    // end of the range, which is no entry to erase.
    m_Readers.m_BySerial.erase(std::find_if(begin, end, [this](const auto& reader) { return reader.second == this; }));
}

void RecordUpdates::Collect(const CoreObject& account, MultiCoreObjectSync& updates)
{
    if (!m_Known.contains(account.SerialNumber()))
        AddWhole(account, updates);
    for (const CoreID& id : m_Subscribed)
        if (const CoreObject* const record = m_Known.contains(id.ID) ? nullptr : m_Records.getCoreObject(id))
            AddWhole(*record, updates);
    for (const auto& [id, elements] : std::exchange(m_Changed, {})) {
        const CoreObject* const record = m_Records.getCoreObject(id);
        if (!record)
            continue; // Removed since.
        CoreObjectSync changes{id, {}};
        for (const std::size_t element : elements) {
            const std::string& name = record->Schema().Elements()[element].Name;
            changes.Fields.emplace_back(name, record->getAttribute(name));
            // A field that now refers to a new record of the player's brings that record in full.
            // Subscribed records don't pull in what they refer to.
            if (!m_Subscribed.contains(id))
                AddReferencedBy(record->getAttribute(name), updates);
        }
        updates.SyncList.push_back(std::move(changes));
    }
}

void RecordUpdates::AddWhole(const CoreObject& record, MultiCoreObjectSync& updates)
{
    // Marked as known before its references are followed, so that two records that refer to each
    // other end the recursion.
    m_Known.insert(record.SerialNumber());
    m_Readers.m_BySerial.emplace(record.SerialNumber(), this);
    updates.Add(record);
    if (m_Subscribed.contains(record.ID()))
        return;
    const CoreSchema& schema = record.Schema();
    for (std::size_t i = 0; i < schema.Elements().size(); ++i)
        if (const CoreValue* const value = record.Values().At(schema.SlotOfElement(i)))
            AddReferencedBy(*value, updates);
}

void RecordUpdates::AddReferencedBy(const CoreValue& value, MultiCoreObjectSync& updates)
{
    if (value.type() != CoreValue::Type::CoreIDs)
        return;
    for (const CoreID& id : value.ToCoreIDs()) {
        if (id.ID >= 0 || IsShared(id) || m_Known.contains(id.ID)) // Every client has the tables.
            continue;
        // A reference may outlive its record, and is skipped then.
        if (const CoreObject* const record = m_Records.getCoreObject(id))
            AddWhole(*record, updates);
    }
}
