/*
 * Walks every registered category and collects error lines in one vector, which CheckTables
 * returns; an empty one means that nothing was found. Each category is first searched for
 * references to records that the store lacks, then for records that lead back to themselves. Last,
 * the level tables are compared with the chain of evolution steps. NamedBy turns a field into ids
 * for this, whichever form the field is stored in. The search goes on after an error, so one run
 * reports them all.
 */
#include "coreobjects/records/table_check.h"

#include "base/format.h"
#include "base/strings.h"
#include "coreobjects/links.h"
#include "coreobjects/number_lists.h"
#include "coreobjects/record_class.h"
#include "coreobjects/records/cards.h"
#include "coreobjects/records/game_config.h"
#include "coreobjects/records/missions.h"
#include "coreobjects/records/small_tables.h"

#include <set>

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
        // A colon marks combined ids such as "Skill:12 Skill:15", which carry their own category.
        // Without one, the text is a list of bare serials that need the field's RefCategory.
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
    // A category without a schema is passed over without an error line, and so are the
    // References() of its rows.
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
        // Fields of type CoreIDs need no declared target category, because each id brings its own.
        if (field.RefCategory.empty() && field.Type != CoreValue::Type::CoreIDs)
            continue;
        // The default record is checked as well, since its values can name missing records just as
        // a row's can.
        find(std::string(category) + ":Default", *store.getDefaultCoreObject(category), field);
        for (const CoreObject* const row : store.getStaticCoreObjects<CoreObject>(category))
            find(row->ID().CombinedID(), *row, field);
    }
    for (const CoreObject* const row : store.getStaticCoreObjects<CoreObject>(category)) {
        // References() yields ids without a field name, so these lines name only the row. An id of
        // 0 stands for no reference.
        for (const CoreID& id : row->References()) {
            if (id.ID != 0 && !store.contains(id))
                faults.push_back(row->ID().CombinedID() + ": there is no " + id.CombinedID());
        }
    }
}

void FindLoops(std::string_view category, CoreObjectManager& store, std::vector<std::string>& faults)
{
    // Each row is tried as a starting point.
    for (CoreObject* const record : store.getStaticCoreObjects<CoreObject>(category)) {
        if (IsInLoop(*record, store))
            faults.push_back(record->ID().CombinedID() + " leads back to itself");
    }
}

// Players can reach every level to which a step leads.
void FindMissingLevels(CoreObjectManager& store, std::vector<std::string>& faults)
{
    std::set<int> energy, aliens;
    for (const auto* const row : store.getStaticCoreObjects<CoreObjects::ActionPoint>())
        energy.insert(row->Level());
    for (const auto* const row : store.getStaticCoreObjects<CoreObjects::LevelLinear>())
        aliens.insert(row->PlayerLevel());

    const std::int64_t first = CoreObjects::GameConfig::InForce(0, store).MinEvolutionID();
    const auto leadsOn = [&](int level) {
        // Steps have consecutive serials, starting with the one for level 1: if first is 100, the
        // step from level 3 is 102.
        const auto* const step = store.getCoreObject<CoreObjects::CardEvolution>("CardEvolution", first + level - 1);
        return first > 0 && step && step->Number() > 0;
    };
    // The step at a level leads to the next one, so level + 1 needs the rows. With steps for
    // levels 1 to 3 only, levels 2, 3 and 4 are checked. The first gap in the steps ends the loop.
    for (int level = 1; leadsOn(level); ++level) {
        if (!energy.contains(level + 1))
            faults.push_back(Format("ActionPoint: there is no row for level {0}", level + 1));
        if (!aliens.contains(level + 1))
            faults.push_back(Format("LevelLinear: there is no row for level {0}", level + 1));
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
    FindMissingLevels(store, faults);
    return faults;
}
