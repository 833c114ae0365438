/*
 * Keeps the server's records in memory, loads them from SQLite at the start, and journals their
 * changes so that a transaction can store or undo them. BeforeWrite notes a field's old value
 * ahead of its first change, while Make and Remove mark the record's journal entry. WriteJournal
 * turns the journal into SQL but doesn't empty it, as the commit may still fail. Then either
 * KeepJournal or UndoJournal must follow, and both empty it. Rankings are built on demand and
 * follow the records on either path.
 */
#include "server/store/server_records.h"

#include "base/format.h"
#include "base/log.h"
#include "server/store/database.h"

#include <algorithm>
#include <sstream>
#include <utility>

namespace {

const CoreValue& ValueAt(const CoreObject& record, std::size_t slot)
{
    // Null means that the record has no value of its own, so the schema's default counts.
    const CoreValue* const own = record.Values().At(slot);
    return own ? *own : record.Schema().Default(slot);
}

// In SQLite's own types, so that its tools can read the file. Ids are "CardEntity:-3 CardEntity:-4".
Database::Value ToStored(const CoreValue& value, CoreValue::Type type)
{
    switch (type) {
    case CoreValue::Type::Real:
        return value.ToReal();
    case CoreValue::Type::String:
        return value.ToString();
    case CoreValue::Type::Boolean:
        return std::int64_t{value.ToBoolean()};
    case CoreValue::Type::CoreIDs: {
        std::string text;
        for (const CoreID& id : value.ToCoreIDs())
            text += (text.empty() ? "" : " ") + id.Category + ":" + std::to_string(id.ID);
        return text;
    }
    default:
        return value.ToInt64();
    }
}

CoreValue FromStored(const Database::Value& stored, CoreValue::Type type)
{
    // std::get throws when the column holds another type than the field needs; the constructor
    // turns that into DamagedDatabase.
    switch (type) {
    case CoreValue::Type::Real:
        return std::get<double>(stored);
    case CoreValue::Type::String:
        return std::get<std::string>(stored);
    case CoreValue::Type::CoreIDs: {
        std::vector<CoreID> ids;
        std::istringstream words(std::get<std::string>(stored));
        for (std::string word; words >> word;)
            ids.push_back(CoreID::FromCombined(word));
        return CoreIDs(std::move(ids));
    }
    default:
        return CoreValue(std::get<std::int64_t>(stored)).To(type);
    }
}

} // namespace

CoreIDs WithID(const CoreIDs& list, const CoreID& id)
{
    std::vector<CoreID> ids(list.begin(), list.end());
    ids.push_back(id);
    return ids;
}

CoreIDs WithoutID(const CoreIDs& list, const CoreID& id)
{
    std::vector<CoreID> ids(list.begin(), list.end());
    std::erase(ids, id);
    return ids;
}

ServerRecords::ServerRecords(std::string_view dataSheet, Database& database) : m_Database(database)
{
    if (!loadBinary(dataSheet))
        throw std::runtime_error("the server needs the game's tables");
    observe(*this);
    try {
        Load();
    } catch (const std::exception& error) {
        throw DamagedDatabase(database.File(), error.what());
    }
    // Loading has filled the journal through BeforeWrite. Kept, it would make the first commit
    // write the loaded fields back, and its entries could point to records that LeaveOutBroken has
    // erased.
    m_Journal.clear();
}

// Categories and fields that the tables no longer have stay in the database, unused.
void ServerRecords::Load()
{
    m_Database.Query("SELECT last FROM serials", {},
                     [this](Database::Row row) { m_LastSerial = std::get<std::int64_t>(row[0]); });
    m_Database.Query("SELECT category, serial FROM records", {}, [this](Database::Row row) {
        const std::int64_t serial = std::get<std::int64_t>(row[1]);
        create(std::get<std::string>(row[0]), serial);
        // Serials count downwards, so the lowest is the last one: with -10 stored and a record
        // -12, Make continues at -13.
        m_LastSerial = std::min(m_LastSerial, serial); // The stored one may be damaged.
    });
    // Fields without a row keep the schema's default, as WriteJournal stores only those that have
    // changed.
    m_Database.Query(
        "SELECT category, serial, name, value FROM fields JOIN records USING (serial)", {}, [this](Database::Row row) {
            CoreObject* const record = getCoreObject(std::get<std::string>(row[0]), std::get<std::int64_t>(row[1]));
            const std::string& name = std::get<std::string>(row[2]);
            if (const auto* const field = record ? record->Schema().getElement(name) : nullptr)
                record->setAttribute(name, FromStored(row[3], field->Type));
        });
    LeaveOutBroken();
}

// Needs all fields loaded. Finds the broken records, blanks their ids in the lists, and erases
// them last, because the collected pointers include them. Only memory changes: the constructor
// clears the journal, so their rows stay stored.
void ServerRecords::LeaveOutBroken()
{
    std::vector<CoreObject*> records;
    std::vector<CoreID> broken;
    m_Database.Query("SELECT category, serial FROM records", {}, [&](Database::Row row) {
        CoreObject* const record = getCoreObject(std::get<std::string>(row[0]), std::get<std::int64_t>(row[1]));
        if (!record)
            return;
        records.push_back(record);
        const auto* const field = record->Schema().getElement("Template");
        // Categories without templates, or whose template table has no rows at all, can't be
        // checked and are kept.
        if (!field || getStaticCoreObjects<CoreObject>(field->RefCategory).empty())
            return;
        const std::int64_t origin = record->getAttribute(field->Name).ToInt64();
        if (contains({field->RefCategory, origin}))
            return;
        Log::Error(Format("{0} {1} in the database is left out, as {2} {3} doesn't exist.", record->ID().Category,
                          record->SerialNumber(), field->RefCategory, origin));
        broken.push_back(record->ID());
    });
    if (broken.empty())
        return;
    for (CoreObject* const record : records)
        for (const CoreSchemaElement& field : record->Schema().Elements())
            if (field.Type == CoreValue::Type::CoreIDs) {
                const CoreIDs list = record->getAttribute(field.Name).ToCoreIDs();
                std::vector<CoreID> ids(list.begin(), list.end());
                // An empty id takes the place of a broken one, so that the others keep their
                // positions: A B C without B becomes A, empty, C. AllIn skips such slots.
                for (CoreID& id : ids)
                    if (std::ranges::count(broken, id) > 0)
                        id = {};
                if (!std::ranges::equal(ids, list))
                    record->setAttribute(field.Name, CoreIDs(std::move(ids)));
            }
    std::ranges::for_each(broken, [this](const CoreID& id) { erase(id); });
}

std::vector<std::int64_t> ServerRecords::StoredSerials(std::string_view category) const
{
    std::vector<std::int64_t> serials;
    // The first record has the highest serial, so descending order gives the oldest first: -1, -2,
    // -3.
    m_Database.Query("SELECT serial FROM records WHERE category = ? ORDER BY serial DESC", {std::string(category)},
                     [&](Database::Row row) { serials.push_back(std::get<std::int64_t>(row[0])); });
    return serials;
}

const RecordRanking& ServerRecords::Ranking(std::string_view category, std::string_view field)
{
    const std::pair key{std::string(category), std::string(field)};
    auto ranking = m_Rankings.find(key);
    if (ranking == m_Rankings.end()) {
        std::vector<RecordRanking::Place> places;
        for (const std::int64_t serial : StoredSerials(category))
            places.emplace_back(getCoreObject(category, serial)->getAttribute(field).ToInt64(), serial);
        ranking = m_Rankings.emplace(key, std::move(places)).first;
    }
    // Runs on each call, since new records aren't in the database before WriteJournal and changed
    // ones would stand in their old places. Repeating it does no harm: Update moves a record to
    // its current place.
    for (const auto& [serial, entry] : m_Journal) // What the open transaction has changed so far.
        UpdateRankings(entry.Record->ID(), entry.IsRemoved ? nullptr : entry.Record);
    return ranking->second;
}

void ServerRecords::UpdateRankings(const CoreID& id, const CoreObject* record)
{
    for (auto& [key, ranking] : m_Rankings)
        if (key.first == id.Category)
            ranking.Update(id.ID, record ? std::optional(record->getAttribute(key.second).ToInt64()) : std::nullopt);
}

CoreObject& ServerRecords::Make(std::string_view category)
{
    // The serial is spent even if the transaction rolls back, as UndoJournal doesn't restore the
    // counter.
    CoreObject* const record = create(category, --m_LastSerial);
    if (!record)
        throw std::logic_error("the tables have no category " + std::string(category));
    EntryOf(*record).IsNew = true;
    return *record;
}

void ServerRecords::Remove(const CoreObject& record)
{
    if (record.isStatic())
        throw std::logic_error("a row of the tables can't be removed");
    // Only a mark: the object can still be looked up until KeepJournal erases it, and a rollback
    // just drops the mark.
    EntryOf(*getCoreObject(record.ID())).IsRemoved = true;
}

ServerRecords::JournalEntry& ServerRecords::EntryOf(CoreObject& record)
{
    JournalEntry& entry = m_Journal[record.SerialNumber()];
    entry.Record = &record;
    return entry;
}

void ServerRecords::BeforeWrite(CoreObject& record, std::size_t slot)
{
    // try_emplace keeps the first old value: for 5, then 7, then 9, it stays 5, which a rollback
    // must restore and WriteJournal compares with.
    EntryOf(record).OldValues.try_emplace(slot, ValueAt(record, slot));
}

std::vector<ServerRecords::Change> ServerRecords::WriteJournal()
{
    std::vector<Change> changes;
    bool madeRecords = false;
    for (const auto& [serial, entry] : m_Journal) {
        const CoreObject& record = *entry.Record;
        // Counts even if the record was removed again, so that its serial isn't given out after a
        // restart.
        madeRecords |= entry.IsNew;
        if (entry.IsRemoved) {
            m_Database.Write("DELETE FROM fields WHERE serial = ?", {serial});
            m_Database.Write("DELETE FROM records WHERE serial = ?", {serial});
            continue;
        }
        if (entry.IsNew)
            m_Database.Write("INSERT INTO records VALUES (?, ?)", {serial, record.ID().Category});
        const CoreSchema& schema = record.Schema();
        for (std::size_t i = 0; i < schema.Elements().size(); ++i) {
            const auto old = entry.OldValues.find(schema.SlotOfElement(i));
            if (old == entry.OldValues.end())
                continue;
            const CoreSchemaElement& field = schema.Elements()[i];
            // Compared in stored form with the value before the transaction: 5 to 7 and back to 5
            // writes nothing and reports no change. A new record's untouched fields aren't written
            // either.
            const Database::Value value = ToStored(ValueAt(record, old->first), field.Type);
            if (value == ToStored(old->second, field.Type))
                continue;
            m_Database.Write("INSERT INTO fields VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET value = excluded.value",
                             {serial, field.Name, value});
            changes.push_back({record.ID(), i});
        }
    }
    if (madeRecords)
        m_Database.Write("UPDATE serials SET last = ?", {m_LastSerial});
    return changes;
}

void ServerRecords::KeepJournal()
{
    // The journal is emptied first, and the loop works on the moved-out entries. Rankings are
    // updated before erase, because they need the record that it takes away.
    for (const auto& [serial, entry] : std::exchange(m_Journal, {})) {
        UpdateRankings(entry.Record->ID(), entry.IsRemoved ? nullptr : entry.Record);
        if (entry.IsRemoved)
            erase(entry.Record->ID());
    }
}

// Puts the memory back to where the transaction began: new records disappear, and changed ones get
// their old values in one sync, after which the rankings can read them.
void ServerRecords::UndoJournal()
{
    for (const auto& [serial, entry] : std::exchange(m_Journal, {})) {
        if (entry.IsNew) {
            UpdateRankings(entry.Record->ID(), nullptr);
            erase(entry.Record->ID());
            continue;
        }
        auto values = entry.Record->Values();
        for (const auto& [slot, value] : entry.OldValues)
            values.Set(slot, value);
        sync(entry.Record->ID(), entry.Record->baseID(), std::move(values));
        UpdateRankings(entry.Record->ID(), entry.Record);
    }
}
