/*
 * Keeps the registry that maps a category to its record class, and adds declared fields to
 * schemas. Static objects fill it through Register, and lookups then go through Of.
 */
#include "coreobjects/record_class.h"

#include <map>

namespace KESTOVA::CoreObjects {

namespace {

// Filled during static initialization.
std::map<std::string_view, RecordClass>& Classes()
{
    // Built on first use, so registration works in whatever order the source files' statics are
    // initialized. The keys are views, so the category texts must outlive the map.
    static std::map<std::string_view, RecordClass> classes;
    return classes;
}

} // namespace

const RecordClass& RecordClass::Of(std::string_view category)
{
    static const RecordClass plain{{}, {}, [] { return std::make_unique<CoreObject>(); }};
    const auto found = Classes().find(category);
    return found == Classes().end() ? plain : found->second;
}

std::vector<std::string_view> RecordClass::Categories()
{
    std::vector<std::string_view> categories;
    for (const auto& [category, recordClass] : Classes())
        categories.push_back(category);
    return categories;
}

void RecordClass::Register(std::string_view category, CoreSchema declared, std::unique_ptr<CoreObject> (*make)())
{
    declared.Category = category;
    // Must be derived before declared is moved from in the next statement.
    CoreSchema slots = declared.WithoutElements();
    Classes().insert_or_assign(category, RecordClass{std::move(declared), std::move(slots), make});
}

int Declaration::Field(CoreSchema& schema, CoreSchemaElement element)
{
    // Copied because the element is moved away before its slot is looked up.
    const std::string name = element.Name;
    schema.SetElement(std::move(element));
    return static_cast<int>(schema.Slot(name));
}

} // namespace KESTOVA::CoreObjects
