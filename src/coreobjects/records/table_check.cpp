#include "coreobjects/records/table_check.h"

#include "base/strings.h"
#include "coreobjects/links.h"
#include "coreobjects/number_lists.h"
#include "coreobjects/record_class.h"

namespace {

// The records that a field refers to. 0 and negative numbers refer to none.
std::vector<CoreID> NamedBy(const CoreObject& record, const CoreSchemaElement& field)
{
    const CoreValue& value = record.getAttribute(field.Name);
    std::vector<CoreID> named;
    if (field.Type == CoreValue::Type::CoreIDs) {
        const CoreIDs ids = value.ToCoreIDs();
        named.assign(ids.begin(), ids.end());
    } else if (field.Type == CoreValue::Type::String) {
        const std::string text = value.ToString();
        if (text.find(':') != text.npos) {
            for (const std::string_view id : Strings::Split(text, ' '))
                named.push_back(CoreID::FromCombined(id));
            return named;
        }
        for (const std::int32_t serial : NumberLists::Serials(text)) {
            if (serial != 0)
                named.push_back({field.RefCategory, serial});
        }
    } else if (value.ToInt64() > 0) {
        named.push_back({field.RefCategory, value.ToInt64()});
    }
    return named;
}

void FindMissing(std::string_view category, CoreObjectManager& store, std::vector<std::string>& faults)
{
    const CoreSchema* const schema = store.getSchema(category);
    if (!schema)
        return;
    const auto find = [&](const std::string& name, const CoreObject& record, const CoreSchemaElement& field) {
        for (const CoreID& id : NamedBy(record, field)) {
            if (!store.contains(id))
                faults.push_back(name + " " + field.Name + ": there is no " + id.CombinedID());
        }
    };
    for (const CoreSchemaElement& field : schema->Elements()) {
        if (field.RefCategory.empty() && field.Type != CoreValue::Type::CoreIDs)
            continue;
        find(std::string(category) + ":Default", *store.getDefaultCoreObject(category), field);
        for (const CoreObject* const row : store.getStaticCoreObjects<CoreObject>(category))
            find(row->ID().CombinedID(), *row, field);
    }
    for (const CoreObject* const row : store.getStaticCoreObjects<CoreObject>(category)) {
        for (const CoreID& id : row->References()) {
            if (id.ID != 0 && !store.contains(id))
                faults.push_back(row->ID().CombinedID() + ": there is no " + id.CombinedID());
        }
    }
}

void FindLoops(std::string_view category, CoreObjectManager& store, std::vector<std::string>& faults)
{
    for (CoreObject* const record : store.getStaticCoreObjects<CoreObject>(category)) {
        if (IsInLoop(*record, store))
            faults.push_back(record->ID().CombinedID() + " leads back to itself");
    }
}

} // namespace

std::vector<std::string> CheckTables(CoreObjectManager& store)
{
    std::vector<std::string> faults;
    for (const std::string_view category : RecordClass::Categories())
        FindMissing(category, store, faults);
    for (const std::string_view category : RecordClass::Categories())
        FindLoops(category, store, faults);
    return faults;
}
