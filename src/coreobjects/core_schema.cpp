/*
 * Gives each field name a slot, where records keep the value, and an element, which describes the
 * field. A name may have a slot without an element, as after WithoutElements(); SetElement() then
 * adds the element and leaves the slot alone.
 */
#include "coreobjects/core_schema.h"

namespace KESTOVA::CoreObjects {

CoreValue CoreSchemaElement::read(ByteReader& reader) const
{
    if (Type != CoreValue::Type::CoreIDs)
        return CoreValue::readWithType(reader, Type);

    std::vector<CoreID> ids = CoreIDs::read(reader);
    for (CoreID& id : ids) {
        // Completes ids that were stored without a category, so readers of the value needn't know
        // the schema.
        if (id.Category.empty())
            id.Category = RefCategory;
    }
    return CoreIDs(std::move(ids));
}

const CoreSchema::Field* CoreSchema::Find(std::string_view name) const
{
    const auto found = m_Fields.find(name);
    return found == m_Fields.end() ? nullptr : &found->second;
}

const CoreSchemaElement* CoreSchema::getElement(std::string_view name) const
{
    const std::size_t index = ElementIndex(name);
    return index == None ? nullptr : &m_Elements[index];
}

std::size_t CoreSchema::ElementIndex(std::string_view name) const
{
    const Field* const field = Find(name);
    return field ? field->Element : None;
}

std::size_t CoreSchema::Slot(std::string_view name) const
{
    const Field* const field = Find(name);
    return field ? field->Slot : None;
}

bool CoreSchema::SetElement(CoreSchemaElement element)
{
    Field& field = m_Fields[element.Name];
    // A new name takes the next free slot: after slots 0 to 2 it gets 3. A known name keeps its
    // own.
    if (field.Slot == None) {
        field.Slot = m_Defaults.size();
        m_Defaults.emplace_back();
    }
    m_Defaults[field.Slot] = element.DefaultValue;
    if (field.Element != None) {
        m_Elements[field.Element] = std::move(element);
        return false;
    }
    field.Element = m_Elements.size();
    m_Elements.push_back(std::move(element));
    m_SlotOfElement.push_back(field.Slot);
    return true;
}

CoreSchema CoreSchema::WithoutElements() const
{
    CoreSchema schema;
    schema.Category = Category;
    schema.m_Fields = m_Fields;
    for (auto& [name, field] : schema.m_Fields)
        field.Element = None;
    // SetElement() numbers new slots by the size of this list, so it must cover the slots already
    // taken.
    schema.m_Defaults.resize(m_Defaults.size());
    return schema;
}

} // namespace KESTOVA::CoreObjects
