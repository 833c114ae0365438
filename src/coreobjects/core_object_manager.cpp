/*
 * Holds every record in one table per category: the schema, a default record, the records by
 * serial and the sheet's rows in order. loadBinary() parses a whole image and then merges it
 * section by section, while sync() enters single records into the same tables. Look-ups go through
 * Find() to the table, where a missing negative serial may be created from the default record.
 * Rows point to objects that the tables own, and records point to their table's schema, so these
 * addresses must hold until unload(). A thread-local pointer, switched by RecordScope, selects the
 * store that Current() returns.
 */
#include "coreobjects/core_object_manager.h"

#include "base/log.h"
#include "coreobjects/data_sheet.h"
#include "coreobjects/record_class.h"

#include <stdexcept>
#include <unordered_map>
#include <utility>

namespace KESTOVA::CoreObjects {

// The schema and records of one category.
struct CoreObjectManager::Table
{
    CoreSchema Schema;
    const RecordClass& Class;
    // Made with serial 0 but kept out of Records, so a look-up of serial 0 never finds it.
    std::unique_ptr<CoreObject> Default;
    std::vector<CoreObject*> Rows; // from the data sheet, in its order
    std::unordered_map<std::int64_t, std::unique_ptr<CoreObject>> Records;

    explicit Table(std::string_view category) : Class(RecordClass::Of(category)) {}

    std::unique_ptr<CoreObject> Make(std::int64_t serial) const
    {
        std::unique_ptr<CoreObject> record = Class.Make();
        record->m_ID = {Schema.Category, serial};
        // Points into this table, so a schema that is merged in later reaches existing records
        // too.
        record->m_Schema = &Schema;
        return record;
    }

    // An existing object is reused rather than replaced, so pointers to it stay valid. For a new
    // serial the map first inserts a null pointer, which is filled here.
    CoreObject& Enter(std::int64_t serial)
    {
        std::unique_ptr<CoreObject>& record = Records[serial];
        if (!record)
            record = Make(serial);
        return *record;
    }
};

CoreObjectManager& CoreObjectManager::Instance()
{
    static CoreObjectManager instance;
    return instance;
}

// Null means that no scope is open on this thread and the client's store applies.
static thread_local CoreObjectManager* s_ScopedStore = nullptr;

CoreObjectManager& CoreObjectManager::Current() { return s_ScopedStore ? *s_ScopedStore : Instance(); }

// The previous store is kept for the destructor, so scopes can nest but must end in reverse order.
RecordScope::RecordScope(CoreObjectManager& store) : m_Outer(std::exchange(s_ScopedStore, &store)) {}
RecordScope::~RecordScope() { s_ScopedStore = m_Outer; }

CoreObjectManager::CoreObjectManager() = default;
CoreObjectManager::~CoreObjectManager() = default;

CoreObjectManager::Table* CoreObjectManager::Find(std::string_view category) const
{
    const auto found = m_Tables.find(category);
    return found == m_Tables.end() ? nullptr : found->second.get();
}

CoreObject* CoreObjectManager::FindOrMake(std::string_view category, std::int64_t serial)
{
    Table* const table = Find(category);
    if (!table)
        return nullptr;
    if (const auto found = table->Records.find(serial); found != table->Records.end())
        return found->second.get();
    // In a store without an observer, serial -5 is created here on first access, while a missing
    // serial 5 gives null.
    return serial >= 0 || m_Observer ? nullptr : create(category, serial);
}

// If the serial exists already, its values are reset to the defaults. They are assigned directly,
// so the observer hears only of later writes through WriteField().
CoreObject* CoreObjectManager::create(std::string_view category, std::int64_t serial)
{
    Table* const table = Find(category);
    if (!table)
        return nullptr;
    CoreObject& record = table->Enter(serial);
    record.m_Values = table->Default->m_Values;
    record.m_Observer = m_Observer;
    return &record;
}

// The id is a copy, so a caller may pass the record's own ID(), which is destroyed with it. Rows
// isn't updated, so the id must not be that of a sheet row.
void CoreObjectManager::erase(CoreID id)
{
    if (Table* const table = Find(id.Category))
        table->Records.erase(id.ID);
}

bool CoreObjectManager::contains(const CoreID& id) const
{
    const Table* const table = Find(id.Category);
    return table && table->Records.contains(id.ID);
}

CoreObject* CoreObjectManager::FindDefault(std::string_view category) const
{
    const Table* const table = Find(category);
    return table ? table->Default.get() : nullptr;
}

const std::vector<CoreObject*>* CoreObjectManager::FindRows(std::string_view category) const
{
    const Table* const table = Find(category);
    return table ? &table->Rows : nullptr;
}

const CoreSchema* CoreObjectManager::getSchema(std::string_view category) const
{
    const Table* const table = Find(category);
    return table ? &table->Schema : nullptr;
}

const CoreValue& CoreObjectManager::getDefaultValue(std::string_view category, std::string_view fieldName) const
{
    const CoreSchema* const schema = getSchema(category);
    // An unknown name gives the slot None, which lies beyond every default and so yields null.
    return schema ? schema->Default(schema->Slot(fieldName)) : CoreValue::Null;
}

std::unique_ptr<CoreObject> CoreObjectManager::createProxy(std::string_view category) const
{
    const RecordClass& recordClass = RecordClass::Of(category);
    std::unique_ptr<CoreObject> record = recordClass.Make();
    record->m_Schema = &recordClass.Slots;
    return record;
}

void CoreObjectManager::sync(const CoreID& id, std::int64_t baseID, FieldValues values)
{
    Table* const table = Find(id.Category);
    if (!table)
        return;
    CoreObject& record = table->Enter(id.ID);
    record.m_BaseID = baseID;
    record.m_Values = std::move(values);
}

bool CoreObjectManager::loadBinary(std::string_view image)
{
    // Parse everything before changing anything.
    try {
        // Later sheets are read on top of the current schemas, so known names keep their slots and
        // the values of existing records still fit.
        if (m_Loaded)
            Merge(DataSheet::Read(image, [this](std::string_view category) { return getSchema(category); }));
        else
            Merge(DataSheet::Read(image));
    } catch (const std::exception& error) {
        Log::Error("The data sheet can't be loaded: " + std::string(error.what()));
        return false;
    }
    m_Loaded = true;
    return true;
}

void CoreObjectManager::Merge(DataSheet sheet)
{
    // The indexes were built from the old rows. References obtained from Index() end here.
    m_Indexes.clear();
    for (DataSheet::Section& section : sheet.Sections) {
        std::unique_ptr<Table>& table = m_Tables[section.Schema.Category];
        if (!table)
            table = std::make_unique<Table>(section.Schema.Category);
        // Assigned in place, because the records hold this address. From here on only
        // table->Schema has the category's name.
        table->Schema = std::move(section.Schema);

        if (!table->Default)
            table->Default = table->Make(0);
        FieldValues defaults;
        for (std::size_t i = 0; i < table->Schema.Elements().size(); ++i)
            defaults.Set(table->Schema.SlotOfElement(i), table->Schema.Elements()[i].DefaultValue);
        table->Default->m_Values = std::move(defaults);

        // Only the row list starts anew. If rows 1, 2, 3 are followed by a sheet with 2 and 4, the
        // list holds 2 and 4, but 1 and 3 can still be looked up.
        table->Rows.clear();
        table->Rows.reserve(section.Rows.size());
        table->Records.reserve(section.Rows.size());
        for (DataSheet::Row& row : section.Rows) {
            CoreObject& record = table->Enter(row.Serial);
            record.m_Values = std::move(row.Values);
            table->Rows.push_back(&record);
        }
    }
}

// Destroys all records, so no pointer to a record, row list or schema may be used afterwards.
void CoreObjectManager::unload()
{
    m_Tables.clear();
    m_Loaded = false;
    m_Indexes.clear();
}

CoreObject* Declaration::Resolve(std::string_view category, std::int64_t serial)
{
    return CoreObjectManager::Current().getCoreObject(category, serial);
}

} // namespace KESTOVA::CoreObjects
