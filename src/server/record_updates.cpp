#include "server/record_updates.h"

#include "coreobjects/records/player/account.h"

#include <utility>

void RecordUpdates::MarkChanged(const ServerRecords::Change& change)
{
    if (m_Known.contains(change.Record.ID))
        m_Changed[change.Record].insert(change.Element);
}

void RecordUpdates::Reset()
{
    m_Known.clear();
    m_Changed.clear();
}

void RecordUpdates::Collect(const CoreObject& account, MultiCoreObjectSync& updates)
{
    if (!m_Known.contains(account.SerialNumber()))
        AddWhole(account, updates);
    for (const auto& [id, elements] : std::exchange(m_Changed, {})) {
        const CoreObject* const record = m_Records.getCoreObject(id);
        if (!record)
            continue; // Removed since.
        CoreObjectSync changes{id, {}};
        for (const std::size_t element : elements) {
            const std::string& name = record->Schema().Elements()[element].Name;
            changes.Fields.emplace_back(name, record->getAttribute(name));
            AddReferencedBy(record->getAttribute(name), updates);
        }
        updates.SyncList.push_back(std::move(changes));
    }
}

void RecordUpdates::AddWhole(const CoreObject& record, MultiCoreObjectSync& updates)
{
    m_Known.insert(record.SerialNumber());
    updates.Add(record);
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
        // Every client has the tables, and none gets another player's account.
        if (id.ID >= 0 || id.Category == CoreObjects::Account::Category || m_Known.contains(id.ID))
            continue;
        if (const CoreObject* const record = m_Records.getCoreObject(id))
            AddWhole(*record, updates);
    }
}
