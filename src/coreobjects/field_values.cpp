/*
 * Keeps a record's values in a vector indexed by schema slot, plus a side list of name-value pairs
 * for names the schema lacks. The overloads that take a name ask the schema for a slot and use the
 * side list as the fallback. Reading fills slots directly from bytes; writing walks the schema's
 * elements, so entries in the side list are not written.
 */
#include "coreobjects/field_values.h"

#include "coreobjects/server_string.h"

#include <algorithm>
#include <stdexcept>

namespace KESTOVA::CoreObjects {

void FieldValues::Set(std::size_t slot, CoreValue value)
{
    // Slots skipped by the growth stay empty and read as unset: slot 5 in an empty vector makes
    // six entries, of which 0 to 4 are empty.
    if (slot >= m_BySlot.size())
        m_BySlot.resize(slot + 1);
    m_BySlot[slot].emplace(std::move(value));
}

const CoreValue* FieldValues::Find(const CoreSchema& schema, std::string_view name) const
{
    if (const CoreValue* const value = At(schema.Slot(name)))
        return value;
    // Also reached when the name has a slot but no value there.
    const auto found = std::ranges::find(m_Unknown, name, &std::pair<std::string, CoreValue>::first);
    return found == m_Unknown.end() ? nullptr : &found->second;
}

void FieldValues::Set(const CoreSchema& schema, std::string_view name, CoreValue value)
{
    if (const std::size_t slot = schema.Slot(name); slot != CoreSchema::None) {
        Set(slot, std::move(value));
        return;
    }
    const auto found = std::ranges::find(m_Unknown, name, &std::pair<std::string, CoreValue>::first);
    if (found == m_Unknown.end())
        m_Unknown.emplace_back(name, std::move(value));
    else
        found->second = std::move(value);
}

FieldValues FieldValues::read(ByteReader& reader, const CoreSchema& schema, std::size_t count)
{
    FieldValues values;
    // Only a starting size: three fields may include one in slot 7, for which Set grows the
    // vector.
    values.m_BySlot.resize(count);
    std::size_t next = 0;
    for (; count > 0; --count) {
        const std::string_view name = reader.Bytes(reader.UInt16());
        // Fields mostly come in the order of the schema, which saves the search.
        if (next >= schema.Elements().size() || schema.Elements()[next].Name != name) {
            // With elements A, B, C and input A, C, next points at B after A, so C is searched for
            // and found at 2.
            next = schema.ElementIndex(name);
            if (next == CoreSchema::None)
                throw std::runtime_error("missing fileld:" + std::string(name));
        }
        const std::size_t slot = schema.SlotOfElement(next);
        // Must come before Set, which would silently replace the first value.
        if (values.At(slot))
            throw std::runtime_error("a record names the field " + std::string(name) + " twice");
        values.Set(slot, schema.Elements()[next].read(reader));
        ++next;
    }
    return values;
}

void FieldValues::write(ByteWriter& writer, const CoreSchema& schema) const
{
    // The count precedes the fields in the output, so the set ones are collected first.
    std::vector<std::size_t> held;
    for (std::size_t i = 0; i < schema.Elements().size(); ++i) {
        if (At(schema.SlotOfElement(i)))
            held.push_back(i);
    }
    writer.Int32(static_cast<std::int32_t>(held.size()));
    for (const std::size_t i : held) {
        const CoreSchemaElement& element = schema.Elements()[i];
        CoreObjectExtensions::WriteServerString(writer, element.Name);
        At(schema.SlotOfElement(i))->writeWithType(writer, element.Type);
    }
}

} // namespace KESTOVA::CoreObjects
