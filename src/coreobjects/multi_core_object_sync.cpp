/*
 * Converts update blocks between bytes and two lists, whole records and single-field changes, and
 * applies those lists to a store. Parsing only builds the lists, so a corrupt block throws before
 * any record is changed. Whole records are decoded with the schema of their category, while field
 * changes carry a type with each value. Pack writes the layout that Unpack reads, so the two must
 * change together.
 */
#include "coreobjects/multi_core_object_sync.h"

#include "coreobjects/server_string.h"

#include <algorithm>
#include <stdexcept>
#include <unordered_map>

namespace KESTOVA::CoreObjects {

namespace {

// An unknown category can't just be skipped: without the schema's types, the end of the record's
// values can't be found, nor anything after them.
const CoreSchema& SchemaOf(const CoreID& id, const CoreObjectManager& store)
{
    const CoreSchema* const schema = store.getSchema(id.Category);
    if (!schema)
        throw std::runtime_error("an update names the unknown category " + id.Category);
    return *schema;
}

MultiCoreObjectSync::WholeRecord ReadRecord(ByteReader& reader, const CoreObjectManager& store)
{
    MultiCoreObjectSync::WholeRecord record;
    record.ID = CoreID::read(reader);
    const CoreSchema& schema = SchemaOf(record.ID, store);
    record.BaseID = reader.Int64();
    const std::size_t count = reader.Count(reader.Int32(), 2);
    record.Values = FieldValues::read(reader, schema, count);
    return record;
}

CoreObjectSync ReadFields(ByteReader& reader)
{
    CoreObjectSync update;
    update.ID = CoreID::read(reader);
    update.Fields.resize(reader.Count(reader.Int32(), 6));
    for (auto& [name, value] : update.Fields) {
        name = CoreObjectExtensions::ReadServerString(reader);
        value = CoreValue::read(reader);
    }
    return update;
}

} // namespace

// The reference points into Fields or to the shared null value, so it must not be kept across
// changes to Fields. If a name is repeated, the first entry wins.
const CoreValue& CoreObjectSync::getAttribute(std::string_view name) const
{
    const auto found = std::ranges::find(Fields, name, &std::pair<std::string, CoreValue>::first);
    return found == Fields.end() ? CoreValue::Null : found->second;
}

MultiCoreObjectSync MultiCoreObjectSync::Unpack(ByteReader& reader, const CoreObjectManager& store)
{
    MultiCoreObjectSync block;
    // Maps an ID to its index in UpdateList. For records A, B, A the second A inserts nothing and
    // gets index 0 back, so it replaces the first A entirely; the values of the two are not
    // merged.
    std::unordered_map<CoreID, std::size_t> places;
    for (std::size_t count = reader.Count(reader.Int32(), 1); count > 0; --count) {
        const bool missing = reader.Bool();
        // A missing entry consists of the flag alone, so there is nothing more to read for it.
        if (missing)
            continue;
        WholeRecord record = ReadRecord(reader, store);
        // A duplicate record keeps its first position and its last values.
        const auto [place, isNew] = places.emplace(record.ID, block.UpdateList.size());
        if (isNew)
            block.UpdateList.push_back(std::move(record));
        else
            block.UpdateList[place->second] = std::move(record);
    }
    // Repeated IDs are kept here, as each update may name different fields.
    for (std::size_t count = reader.Count(reader.Int32(), 14); count > 0; --count)
        block.SyncList.push_back(ReadFields(reader));
    return block;
}

void MultiCoreObjectSync::ApplySync(CoreObjectManager& store) const
{
    // Whole records go first, so that field changes in the same block are made on top of them and
    // not overwritten.
    for (const WholeRecord& record : UpdateList)
        store.sync(record.ID, record.BaseID, record.Values);
    for (const CoreObjectSync& update : SyncList) {
        CoreObject* const record = store.getCoreObject(update.ID);
        // A field change has no base ID to create a record from, so it is dropped if the store
        // lacks the record.
        if (!record)
            continue;
        for (const auto& [name, value] : update.Fields)
            record->setAttribute(name, value);
    }
}

// An ID that is in both lists, or repeated in SyncList, is returned repeatedly.
std::vector<CoreID> MultiCoreObjectSync::updateCoreIDs() const
{
    std::vector<CoreID> ids;
    for (const WholeRecord& record : UpdateList)
        ids.push_back(record.ID);
    for (const CoreObjectSync& update : SyncList)
        ids.push_back(update.ID);
    return ids;
}

// Takes a copy of the values, so later changes to the record don't reach the block.
void MultiCoreObjectSync::Add(const CoreObject& record)
{
    UpdateList.push_back({record.ID(), record.baseID(), record.Values()});
}

void MultiCoreObjectSync::Pack(ByteWriter& writer, const CoreObjectManager& store) const
{
    writer.Int32(static_cast<std::int32_t>(UpdateList.size()));
    for (const WholeRecord& record : UpdateList) {
        writer.Bool(false); // not missing
        CoreID::write(writer, record.ID);
        writer.Int64(record.BaseID);
        // Throws if the store lacks the category, by which time part of the block is already in
        // the writer.
        record.Values.write(writer, SchemaOf(record.ID, store));
    }
    writer.Int32(static_cast<std::int32_t>(SyncList.size()));
    for (const CoreObjectSync& update : SyncList) {
        CoreID::write(writer, update.ID);
        writer.Int32(static_cast<std::int32_t>(update.Fields.size()));
        for (const auto& [name, value] : update.Fields) {
            CoreObjectExtensions::WriteServerString(writer, name);
            value.write(writer);
        }
    }
}

} // namespace KESTOVA::CoreObjects
